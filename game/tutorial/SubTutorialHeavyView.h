#pragma once
#include "game/masterdata/tutorial/TutorialTextDatabase.h"
#include "game/tutorial/SubTutorialController.h"

namespace game {

// A tutorial that explains the visible controls of a screen one by one. It covers the whole screen, and a tap
// anywhere continues with the next page.
class SubTutorialHeavyView : public engine::Component {
public:
    static constexpr const char* PrefabPath = "UI/Tutorial/Prefab/SubTutorialHeavyViewPrefab";

    // Shows the tutorial. The routine ends when the player has tapped on the last page.
    engine::Routine StartTutorial(TutorialID tutorialID, std::vector<TutorialTextMaster> tutorialTexts,
                                  TutorialMaskController::Anchors anchors);
    void OnTapNextPageButton() { isTapped = true; }

private:
    engine::Ptr<game::SubTutorialController> SubTutorialController;
    engine::Ptr<engine::ClipPlayer> Animation;
    bool isTapped = false;

    BOOST_DESCRIBE_CLASS(SubTutorialHeavyView, (engine::Component), (OnTapNextPageButton), (),
                         (SubTutorialController, Animation))
};

}  // namespace game
