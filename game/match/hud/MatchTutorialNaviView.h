#pragma once
#include "engine/ui/Text.h"
#include "game/masterdata/tutorial/TutorialTextDatabase.h"
#include "game/tutorial/PageTurnDelay.h"

namespace game {

// Pauses the tutorial match and shows an explanation, page by page.
class MatchTutorialNaviView : public engine::Component {
public:
    static constexpr const char* PrefabPath = "Match/Prefab/MatchTutorialWindowPrefab";

    engine::Routine Play(float wait, int tutorialTextGroupID);  // ends when the last page is closed
    void OnClickWindow();

private:
    void ShowPage();

    engine::Ptr<engine::SceneObject> WindowImageObject;
    engine::Ptr<engine::Text> NaviMessageText;

    std::vector<TutorialTextMaster> TextPages;
    std::size_t PageNumber = 0;
    PageTurnDelay turnDelay;

    BOOST_DESCRIBE_CLASS(MatchTutorialNaviView, (engine::Component), (OnClickWindow), (),
                         (WindowImageObject, NaviMessageText))
};

}  // namespace game
