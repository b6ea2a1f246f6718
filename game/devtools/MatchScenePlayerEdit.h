#pragma once
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "game/match/playback/MatchScenePlaybackController.h"

namespace game {

// Plays one or more match scenes, for developers who are editing them. Developers can select the cell of the
// pitch, the attacking side, the speed and the frame rate. Loading a scene uses the latest version of its
// source file.
class MatchScenePlayerEdit : public engine::Component {
public:
    engine::Ptr<MatchSceneData> SceneData;  // the scene that is being played

    // The simulated frame rate. If RandamRangeDebugFps isn't 0, the frame rate varies at random: up to
    // RandamRangeDebugFps - 1 is subtracted from DebugFps.
    int DebugFps = 30, RandamRangeDebugFps = 0;
    float RandamRangeInterval = 0.1f;  // seconds between random changes of the frame rate
    float TimeScale = 1;

    void PrefabLoad();      // loads the scenes whose names are in the text field, and plays them
    void StartPlay();       // plays the loaded scenes from the start; also triggered by the A key
    void OnStep(int step);  // 1: plays the next scene in the master table, -1: the previous scene
    void OnSequence();      // plays a complete attack: the scenes in SequenceSceneFileNames
    void OnMirror();        // like StartPlay, but the opponent attacks
    void OnSpeed();         // toggles slow motion
    void OnFrameRate();     // switches between the simulated frame rates of fast and slow devices
    void SetGridPosition(int gridID);

    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void RestartPlayback();
    engine::Routine CombinedSceneLoad();
    engine::Routine DebugUpdate();
    std::vector<std::string> EnteredNames() const;  // returns the scene names in the text field
    void SelectScenes(const std::vector<std::string>& newSceneNames);

    engine::Ptr<engine::TextInput> LoadFileName;
    engine::Ptr<engine::Text> Playing;    // displays the current scene and its cell of the pitch grid
    engine::Ptr<engine::Text> Message;    // displays errors
    engine::Ptr<engine::Text> FrameRate;  // label of the frame rate button
    std::vector<std::string> SequenceSceneFileNames;

    std::vector<std::string> sceneNames;  // the scenes being played
    engine::RoutineHandle playback;
    int selectedCell = 0;  // cell of the pitch where the scene takes place; 0: the one that it specifies
    bool isMirrored = false;

    BOOST_DESCRIBE_CLASS(MatchScenePlayerEdit, (engine::Component),
                         (DebugFps, RandamRangeDebugFps, RandamRangeInterval, TimeScale, PrefabLoad,
                          StartPlay, OnStep, OnSequence, OnMirror, OnSpeed, OnFrameRate),
                         (), (LoadFileName, Playing, Message, FrameRate, SequenceSceneFileNames))
};

}  // namespace game
