#pragma once
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "game/core/flow/SceneBase.h"
#include "game/match/playback/MatchScenePlaybackController.h"

namespace game {

// The workshop for scenes of the match: plays any of them without a match, again and again, on any cell of
// the pitch and turned round. Loading reads a scene's file anew, as it was written last.
class MatchToolSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

    void OnLoad();          // the scene whose name is typed
    void OnStep(int step);  // to the next scene, or the one before
    void OnMirror();        // the other side attacks
    void OnSpeed();         // slowly, and back
    void SetGridPosition(int gridID);

    void OnFrame() override;
    void OnDestroyed() override;

private:
    void SetTeams();
    engine::Routine PlayAgain(std::string name);
    std::vector<std::string> SceneNames() const;

    engine::Ptr<MatchScenePlaybackController> ScenePlayer;
    engine::Ptr<engine::TextInput> LoadFileName;
    engine::Ptr<engine::Text> Message;
    std::vector<int> TestFootballerIDs;  // eleven of each side, their keepers last

    engine::RoutineHandle playing;
    int grid = 0;  // the scene's own cell
    bool isMirrored = false, isSlow = false;

    BOOST_DESCRIBE_CLASS(MatchToolSceneController, (SceneBase), (OnLoad, OnStep, OnMirror, OnSpeed), (),
                         (ScenePlayer, LoadFileName, Message, TestFootballerIDs))
};

}  // namespace game
