#pragma once
#include "game/devtools/MatchScenePlayerEdit.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The workshop for scenes of the match: sets up a stage without a match, and leaves it to the editor.
class MatchToolSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

private:
    void SetTeams();

    engine::Ptr<MatchScenePlaybackController> ScenePlayer;
    engine::Ptr<MatchScenePlayerEdit> SceneEditor;
    bool IsGacha = false;                // sets the stage as for a recruit's arrival
    std::vector<int> TestFootballerIDs;  // eleven of each side, their keepers last

    BOOST_DESCRIBE_CLASS(MatchToolSceneController, (SceneBase), (), (),
                         (ScenePlayer, SceneEditor, IsGacha, TestFootballerIDs))
};

}  // namespace game
