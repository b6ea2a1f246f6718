#pragma once
#include "engine/ui/Toggle.h"
#include "game/settings/pages/WebviewDialog.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// Displays the news pages. They open automatically after a login, unless the player has ticked the check box
// to hide them for the rest of the day.
class NewsDialog : public WebviewDialog {
public:
    enum class PageType { First = 100, New = 100 };
    enum class PageCategory { New = 0 };

    static engine::Ptr<NewsDialog> Generate(EndedDelegate onEnded = nullptr);

    void OnCategoryChanged(engine::Ptr<SwitchSet> switchSet);  // loads the news of the selected category
    void CloseTheDialog() override;
    void OnClickCancelButton() override;
    void OnCreated() override;

private:
    engine::Ptr<engine::Toggle> CheckBoxToggle;
    int NowCategory = 0;  // index of the displayed category

    BOOST_DESCRIBE_CLASS(NewsDialog, (WebviewDialog), (OnCategoryChanged), (), (CheckBoxToggle))
};

}  // namespace game
