#pragma once
#include "engine/ui/Text.h"
#include "game/devtools/prototype/TestMatchLogicController.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// Displays a simulated match as text: the score, the turn, and the footballers in each cell.
class TestMatchlogicSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

    void OnClickHomeStartButton() { logic.Start(true); }
    void OnClickAwayStartButton() { logic.Start(false); }
    void OnClickHomeAllSkipButton() { logic.AllSkip(true); }
    void OnClickAwayAllSkipButton() { logic.AllSkip(false); }

    void OnFrame() override;

private:
    std::string TextOfCell(const TestGridObject& cell) const;

    TestMatchLogicController logic;
    bool ThisUseAlphaFootbalerMaster = false;  // use the abilities from the line-up table
    engine::Ptr<engine::Text> ScoreText, TurnNumText, LogText;
    engine::Ptr<engine::SceneObject> GridViews;  // parent of the texts for the cells

    BOOST_DESCRIBE_CLASS(TestMatchlogicSceneController, (SceneBase),
                         (OnClickHomeStartButton, OnClickAwayStartButton, OnClickHomeAllSkipButton,
                          OnClickAwayAllSkipButton),
                         (), (ThisUseAlphaFootbalerMaster, ScoreText, TurnNumText, LogText, GridViews))
};

}  // namespace game
