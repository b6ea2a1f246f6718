#pragma once
#include "game/masterdata/tutorial/TutorialTextDatabase.h"
#include "game/tutorial/PageTurnDelay.h"
#include "game/tutorial/SubTutorialController.h"

namespace game {

// A tutorial that explains the visible controls of a screen one by one. It covers the whole screen, and a tap
// anywhere continues with the next page.
//
// Players expect a button to work when the coach points to it. So if they end the tutorial with a tap on the
// highlighted control, TutorialManager also clicks the control.
class SubTutorialHeavyView : public engine::Component {
public:
    static constexpr const char* PrefabPath = "UI/Tutorial/Prefab/SubTutorialHeavyViewPrefab";

    // Shows the tutorial. The routine ends when the player has tapped on the last page.
    engine::Routine StartTutorial(TutorialID tutorialID, std::vector<TutorialTextMaster> tutorialTexts,
                                  TutorialMaskController::Anchors anchors);
    void OnTapNextPageButton();

    // Returns the control that the player has just tapped, or null if it wasn't highlighted.
    const engine::Ptr<engine::SceneObject>& TappedControl() const { return tappedControl; }

private:
    engine::Ptr<game::SubTutorialController> SubTutorialController;
    engine::Ptr<engine::ClipPlayer> Animation;
    PageTurnDelay turnDelay;
    bool isTapped = false;
    engine::Ptr<engine::SceneObject> tappedControl;

    BOOST_DESCRIBE_CLASS(SubTutorialHeavyView, (engine::Component), (OnTapNextPageButton), (),
                         (SubTutorialController, Animation))
};

}  // namespace game
