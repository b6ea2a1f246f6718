#pragma once
#include "game/masterdata/tutorial/TutorialTextDatabase.h"
#include "game/tutorial/PageRest.h"
#include "game/tutorial/SubTutorialController.h"

namespace game {

// Explains a screen, control by control, but for those that aren't there. A tap anywhere turns the page and
// touches nothing below.
class SubTutorialHeavyView : public engine::Component {
public:
    static constexpr const char* PrefabPath = "UI/Tutorial/Prefab/SubTutorialHeavyViewPrefab";

    // Until the player has turned the last page.
    engine::Routine StartTutorial(TutorialID tutorialID, std::vector<TutorialTextMaster> tutorialTexts,
                                  TutorialMaskController::Anchors anchors);
    void OnTapNextPageButton() { isTapped = rest.IsOver(); }

private:
    engine::Ptr<game::SubTutorialController> SubTutorialController;
    PageRest rest;
    bool isTapped = false;

    BOOST_DESCRIBE_CLASS(SubTutorialHeavyView, (engine::Component), (OnTapNextPageButton), (),
                         (SubTutorialController))
};

}  // namespace game
