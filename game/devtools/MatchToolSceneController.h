#pragma once
#include "game/devtools/MatchScenePlayerEdit.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// Editor for match scenes. Sets up the stadium and the teams without starting a match, then starts
// MatchScenePlayerEdit.
class MatchToolSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

private:
    void SetTeams();

    engine::Ptr<MatchScenePlaybackController> ScenePlayer;
    engine::Ptr<MatchScenePlayerEdit> SceneEditor;
    bool IsGacha = false;                // sets up the stage for the recruit presentation
    std::vector<int> TestFootballerIDs;  // eleven per side, goalkeepers last

    BOOST_DESCRIBE_CLASS(MatchToolSceneController, (SceneBase), (), (),
                         (ScenePlayer, SceneEditor, IsGacha, TestFootballerIDs))
};

}  // namespace game
