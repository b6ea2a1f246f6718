#pragma once
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "game/match/playback/MatchScenePlaybackController.h"

namespace game {

// Plays the scene being edited, or a sequence of scenes, in a loop. The cell of the pitch and the attacking
// side can be selected. The latest version of the files is always used.
class MatchScenePlayerEdit : public engine::Component {
public:
    engine::Ptr<MatchSceneData> SceneData;  // data of the current scene

    // Simulated frame rate. If RandamRangeDebugFps isn't 0, a random number between 0 and this value is
    // subtracted from DebugFps. It changes after each interval.
    int DebugFps = 30, RandamRangeDebugFps = 0;
    float RandamRangeInterval = 0.1f;  // in seconds
    float TimeScale = 1;

    void PrefabLoad();      // loads and plays the scenes whose names were entered
    void StartPlay();       // plays from the start; also triggered by the A key
    void OnStep(int step);  // 1: next scene, -1: previous scene
    void OnSequence();      // plays the sequence of scenes for a goal
    void OnMirror();        // switches the attacking side
    void OnSpeed();         // toggles slow motion
    void OnFrameRate();     // switches between the frame rates of fast and slow devices
    void SetGridPosition(int gridID);

    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    engine::Routine CombinedSceneLoad();
    engine::Routine DebugUpdate();
    std::vector<std::string> TypedNames() const;

    engine::Ptr<engine::TextInput> LoadFileName;
    engine::Ptr<engine::Text> Playing, Message;  // current scene and cell; error message
    engine::Ptr<engine::Text> FrameRate;         // label of the frame rate button
    std::vector<std::string> SequenceSceneFileNames;

    std::vector<std::string> names;  // names of the scenes being played
    engine::RoutineHandle playing;
    int grid = 0;  // cell of the pitch; 0 for the scene's own cell
    bool isMirrored = false;

    BOOST_DESCRIBE_CLASS(MatchScenePlayerEdit, (engine::Component),
                         (DebugFps, RandamRangeDebugFps, RandamRangeInterval, TimeScale, PrefabLoad,
                          StartPlay, OnStep, OnSequence, OnMirror, OnSpeed, OnFrameRate),
                         (), (LoadFileName, Playing, Message, FrameRate, SequenceSceneFileNames))
};

}  // namespace game
