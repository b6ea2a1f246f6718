#pragma once
#include "engine/ui/TextInput.h"
#include "game/match/session/MatchSceneController.h"

namespace game {

// A debug menu on the match screen for testing highlights. Plays either a single highlight with the skills
// that the tester has entered, or all highlights in succession.
class MatchDebugMenuController : public engine::Component {
public:
    using PlayType = MatchSceneController::PlayType;

    void OnClickButtonPlay();
    void OnClickButtonAllPlay();

    void OnFirstFrame() override;
    void OnFrame() override;

private:
    engine::Ptr<MatchSceneController> SceneController;
    engine::Ptr<engine::TextInput> InputHighlightID, InputAttackerSkillID, InputDefenderSkillID,
        InputSpecialSkillID;
    engine::Ptr<engine::Text> Playing;  // displays the current highlight, scene and cell of the pitch

    BOOST_DESCRIBE_CLASS(MatchDebugMenuController, (engine::Component),
                         (OnClickButtonPlay, OnClickButtonAllPlay), (),
                         (InputHighlightID, InputAttackerSkillID, InputDefenderSkillID, InputSpecialSkillID,
                          Playing))
};

}  // namespace game
