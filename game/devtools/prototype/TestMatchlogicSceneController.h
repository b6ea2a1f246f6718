#pragma once
#include "engine/ui/Text.h"
#include "game/devtools/prototype/TestMatchLogicController.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The debug screen that displays a simulated match as text: the score, the current turn, and the footballers
// in each cell of the pitch.
class TestMatchlogicSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

    void OnClickHomeStartButton() { logic.Start(true); }
    void OnClickAwayStartButton() { logic.Start(false); }
    void OnClickHomeAllSkipButton() { logic.PlayWholeMatch(true); }
    void OnClickAwayAllSkipButton() { logic.PlayWholeMatch(false); }

    void OnFrame() override;

private:
    std::string TextOfCell(const TestGridObject& cell) const;

    TestMatchLogicController logic;  // the simulated match
    // If true, the footballers' abilities come from the line-up table instead of their cards.
    bool ThisUseAlphaFootbalerMaster = false;
    engine::Ptr<engine::Text> ScoreText, TurnNumText, LogText;
    engine::Ptr<engine::SceneObject> GridViews;  // contains a label for each cell of the pitch

    BOOST_DESCRIBE_CLASS(TestMatchlogicSceneController, (SceneBase),
                         (OnClickHomeStartButton, OnClickAwayStartButton, OnClickHomeAllSkipButton,
                          OnClickAwayAllSkipButton),
                         (), (ThisUseAlphaFootbalerMaster, ScoreText, TurnNumText, LogText, GridViews))
};

}  // namespace game
