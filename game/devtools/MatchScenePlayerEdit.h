#pragma once
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "game/match/playback/MatchScenePlaybackController.h"

namespace game {

// What the match tool plays, again and again: the scene that is being written, or several in a row, on any
// cell of the pitch and turned round. Loading reads their files anew, as they were written last.
class MatchScenePlayerEdit : public engine::Component {
public:
    engine::Ptr<MatchSceneData> SceneData;  // the one that plays

    // How fast it plays. With a range, the frames are irregular: up to so many a second are missing.
    int DebugFps = 30, RandamRangeDebugFps = 0;
    float RandamRangeInterval = 0.1f;  // seconds
    float TimeScale = 1;

    void PrefabLoad();      // the scenes whose names are typed, if all are there
    void StartPlay();       // from the beginning; so does the key A
    void OnStep(int step);  // to the next scene, or the one before
    void OnSequence();      // the scenes of one goal
    void OnMirror();        // the other side attacks
    void OnSpeed();         // slowly, and back
    void OnFrameRate();     // as on slower devices, and back
    void SetGridPosition(int gridID);

    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    engine::Routine CombinedSceneLoad();
    engine::Routine DebugUpdate();
    std::vector<std::string> TypedNames() const;

    engine::Ptr<engine::TextInput> LoadFileName;
    engine::Ptr<engine::Text> Playing, Message;  // scene and cell; what is wrong
    engine::Ptr<engine::Text> FrameRate;         // on its button
    std::vector<std::string> SequenceSceneFileNames;

    std::vector<std::string> names;  // of what plays
    engine::RoutineHandle playing;
    int grid = 0;  // the scene's own cell
    bool isMirrored = false;

    BOOST_DESCRIBE_CLASS(MatchScenePlayerEdit, (engine::Component),
                         (DebugFps, RandamRangeDebugFps, RandamRangeInterval, TimeScale, PrefabLoad,
                          StartPlay, OnStep, OnSequence, OnMirror, OnSpeed, OnFrameRate),
                         (), (LoadFileName, Playing, Message, FrameRate, SequenceSceneFileNames))
};

}  // namespace game
