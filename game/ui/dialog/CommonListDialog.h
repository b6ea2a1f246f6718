#pragma once
#include "engine/ui/Text.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// A list of rows that its caller made, with a close button, or a note that there is nothing.
class CommonListDialog : public ButtonDialog {
public:
    static engine::Ptr<CommonListDialog> GenerateForHistroyList(const std::string& title,
                                                                const std::vector<ObjectPtr>& listObject,
                                                                EndedDelegate onEnded = nullptr,
                                                                SelectedDelegate onSelected = nullptr);
    void AbortProcess();

protected:
    engine::Routine OnRegisted() override;

    ObjectPtr ListView;  // takes the rows
    ObjectPtr Nothing;
    engine::Ptr<engine::Text> Title;
    engine::RoutineHandle
        listRoutine;  // of dialogs that fill their list themselves: it opens when that is done

private:
    BOOST_DESCRIBE_CLASS(CommonListDialog, (ButtonDialog), (), (ListView, Nothing, Title), ())
};

}  // namespace game
