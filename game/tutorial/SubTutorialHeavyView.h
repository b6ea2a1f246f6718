#pragma once
#include "game/masterdata/tutorial/TutorialTextDatabase.h"
#include "game/tutorial/PageTurnDelay.h"
#include "game/tutorial/SubTutorialController.h"

namespace game {

// Explains the controls of a screen one after another, except those that aren't visible. A tap anywhere turns
// the page and doesn't reach the screen behind it.
class SubTutorialHeavyView : public engine::Component {
public:
    static constexpr const char* PrefabPath = "UI/Tutorial/Prefab/SubTutorialHeavyViewPrefab";

    // Finishes when the player has turned the last page.
    engine::Routine StartTutorial(TutorialID tutorialID, std::vector<TutorialTextMaster> tutorialTexts,
                                  TutorialMaskController::Anchors anchors);
    void OnTapNextPageButton() { isTapped = turnDelay.IsOver(); }

private:
    engine::Ptr<game::SubTutorialController> SubTutorialController;
    PageTurnDelay turnDelay;
    bool isTapped = false;

    BOOST_DESCRIBE_CLASS(SubTutorialHeavyView, (engine::Component), (OnTapNextPageButton), (),
                         (SubTutorialController))
};

}  // namespace game
