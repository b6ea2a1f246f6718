#pragma once
#include "engine/ui/Text.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// A dialog with a list and a Close button. The caller creates the rows. If there are no rows, a message is
// displayed instead.
class CommonListDialog : public ButtonDialog {
public:
    // Creates a dialog with the given rows.
    static engine::Ptr<CommonListDialog> GenerateForHistroyList(const std::string& title,
                                                                const std::vector<ObjectPtr>& listObject,
                                                                EndedDelegate onEnded = nullptr,
                                                                SelectedDelegate onSelected = nullptr);
    void AbortProcess();  // stops filling the list

protected:
    engine::Routine OnRegisted() override;

    ObjectPtr ListView;  // parent of the rows
    ObjectPtr Nothing;   // the message that is displayed if there are no rows
    engine::Ptr<engine::Text> Title;
    // An optional routine that fills the list. The dialog appears when this routine has finished.
    engine::RoutineHandle listRoutine;

private:
    BOOST_DESCRIBE_CLASS(CommonListDialog, (ButtonDialog), (), (ListView, Nothing, Title), ())
};

}  // namespace game
