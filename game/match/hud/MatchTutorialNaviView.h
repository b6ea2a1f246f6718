#pragma once
#include "engine/ui/Text.h"
#include "game/masterdata/tutorial/TutorialTextDatabase.h"

namespace game {

// Pauses the tutorial match and shows an explanation, page by page.
class MatchTutorialNaviView : public engine::Component {
public:
    static constexpr const char* PrefabPath = "Match/Prefab/MatchTutorialWindowPrefab";

    // Waits for `wait` seconds, then shows the explanation. Ends when the player closes the last page.
    engine::Routine Play(float wait, int tutorialTextGroupID);
    void OnClickWindow();

private:
    void ShowPage();

    engine::Ptr<engine::SceneObject> WindowImageObject;
    engine::Ptr<engine::Text> NaviMessageText;

    std::vector<TutorialTextMaster> TextPages;
    std::size_t PageNumber = 0;

    BOOST_DESCRIBE_CLASS(MatchTutorialNaviView, (engine::Component), (OnClickWindow), (),
                         (WindowImageObject, NaviMessageText))
};

}  // namespace game
