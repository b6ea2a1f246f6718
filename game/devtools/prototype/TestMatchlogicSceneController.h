#pragma once
#include "engine/ui/Text.h"
#include "game/devtools/prototype/TestMatchLogicController.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// Shows a match on the device as its numbers: score, turn, and who stands where.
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
    bool ThisUseAlphaFootbalerMaster = false;  // abilities of the line-ups' own table
    engine::Ptr<engine::Text> ScoreText, TurnNumText, LogText;
    engine::Ptr<engine::SceneObject> GridViews;  // holds a text for each cell

    BOOST_DESCRIBE_CLASS(TestMatchlogicSceneController, (SceneBase),
                         (OnClickHomeStartButton, OnClickAwayStartButton, OnClickHomeAllSkipButton,
                          OnClickAwayAllSkipButton),
                         (), (ThisUseAlphaFootbalerMaster, ScoreText, TurnNumText, LogText, GridViews))
};

}  // namespace game
