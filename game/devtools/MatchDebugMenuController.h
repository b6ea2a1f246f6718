#pragma once
#include "engine/ui/TextInput.h"
#include "game/match/session/MatchSceneController.h"

namespace game {

// Asks the match for one highlight with the skills of one's choice, or for all, one after the other.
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
    engine::Ptr<engine::Text> Playing;  // highlight, scene and cell

    BOOST_DESCRIBE_CLASS(MatchDebugMenuController, (engine::Component),
                         (OnClickButtonPlay, OnClickButtonAllPlay), (),
                         (InputHighlightID, InputAttackerSkillID, InputDefenderSkillID, InputSpecialSkillID,
                          Playing))
};

}  // namespace game
