#pragma once
#include "game/devtools/MatchScenePlayerEdit.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The screen for editing match scenes. Sets up the stadium and the teams without starting a match, then
// starts MatchScenePlayerEdit.
class MatchToolSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

private:
    void SetTeams();

    engine::Ptr<MatchScenePlaybackController> ScenePlayer;
    engine::Ptr<MatchScenePlayerEdit> SceneEditor;
    // If false, this screen edits match scenes. If true, it edits the animations that reveal recruited
    // footballers.
    bool IsGacha = false;
    std::vector<int> TestFootballerIDs;  // card IDs of both teams: eleven each, goalkeeper last

    BOOST_DESCRIBE_CLASS(MatchToolSceneController, (SceneBase), (), (),
                         (ScenePlayer, SceneEditor, IsGacha, TestFootballerIDs))
};

}  // namespace game
