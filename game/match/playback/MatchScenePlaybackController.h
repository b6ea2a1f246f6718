#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Prefab.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SunLight.h"
#include "game/assets/StadiumLoader.h"
#include "game/match/playback/FloodLights.h"
#include "game/match/playback/MatchSceneData.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/playback/StadiumParts.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

class MatchBallManager;
class MatchFootballerController;

// The stage of the match: stadium, balls, footballers and effects, and the scenes that are played with them,
// one after another. Also where somebody is recruited, and in the tool that makes scenes.
//
// Who uses it gives the manager the line-ups, sets it up (all of these may run side by side), waits for
// IsReady, shows the stadium, and for each highlight: SetHighlightData, CreateScenePrefab, RunScene, until
// State isn't Running any more.
class MatchScenePlaybackController : public engine::Component {
public:
    // How the last run stands. One that had nothing to show is empty.
    enum class RunState { Empty, Running, Played, Stopped };
    using Highlight = std::shared_ptr<MatchSceneData::HighlightSetData>;

    static constexpr int FootballerOffenseGoalKeeperIndex = 10, FootballerDefenseGoalKeeperIndex = 21;
    static constexpr const char* EffectPath = "Match/Effects/";
    static constexpr const char* ScenePath = "MatchPatternData/";
    static constexpr float OneFrameMillisec = 0.0333f;

    engine::Ptr<engine::Camera> CameraObject;
    engine::Ptr<MatchBallManager> BallManager;
    engine::Ptr<engine::SunLight> Sun;
    engine::Ptr<game::StadiumLoader> StadiumLoader;  // without one the stadium is the built-in one
    bool IsGachaScene = false;                       // somebody is recruited
    bool IsEditorRun = false;                        // the tool that makes scenes

    // Setting up.
    BodyType MyTeamBodyType = BodyType::FPLong, VsTeamBodyType = BodyType::FPLong;  // of field players
    std::vector<int> GachaFootballerIDs;                                            // cards of who may come
    int GachaUniformMasterID = 1;                                                   // and what they wear
    engine::Routine StadiumInitialize(
        std::string sceneName = "");  // of the row of stadiums; the first without one
    engine::Routine BallInitialize();
    engine::Routine Initialize();
    engine::Routine EffectInitialize(std::vector<std::shared_ptr<MatchTurnData>> turns,
                                     bool isHighlightDebugMode);
    bool IsReady() const;

    engine::Ptr<engine::SceneObject> StatdiumObject;  // hidden until the owner shows it
    StadiumParts Stadium;
    void SetAudience(bool isHome, MatchScenePlaybackManager::AudienceAnimatorType type);

    // Scenes by file name: loaded ones stay, made ones go with DestroyScenePrefab.
    engine::Routine SceneLoad(std::vector<std::string> fileNames);
    engine::Routine CreateScenePrefab(Highlight highlight);
    void DestroyScenePrefab();
    void ForgetScenes();  // their files, too: they are read anew

    // Playing the scenes that were made last.
    void RunScene();
    void Stop();
    RunState State = RunState::Empty;
    bool IsTurnSceneFinish() const { return State == RunState::Played || State == RunState::Empty; }

    int ChangeFootballerOffenseGoalKeeperID =
        FootballerOffenseGoalKeeperIndex;  // keeper of the player's side
    int ChangeFootballerDefenseGoalKeeperID = FootballerDefenseGoalKeeperIndex;  // of the other
    int CurrentGridID = 0;

    void OnCreated() override;
    void OnLateFrame() override;

private:
    using Scene = engine::Ptr<MatchSceneData>;

    bool SceneLoadAdd(const std::string& file);
    static std::string FileOf(const std::string& name, const Highlight& highlight);
    Scene MakeScene(const std::string& name, const Highlight& highlight);

    engine::Routine SceneUpdate();
    void CountUnseenGoal();
    void BeginRun();
    void CleanUp(float soundFade);
    engine::Routine Play(Scene scene);
    bool Start(MatchSceneData& scene);
    void NameForCommentary(const MatchSceneData::HighlightSceneData& use);
    void Place(MatchSceneData& scene, const MatchSceneData::HighlightSceneData* use);
    MatchSceneData& Lent(const std::string& name, MatchSceneData& scene);
    void Cast(MatchSceneData& scene);
    void CastLent(MatchSceneData& scene, MatchSceneData& lender);
    std::vector<int> Models(const std::vector<int>& footballerIDs, bool isMyTeam) const;
    void FootballerStart(MatchSceneData& scene, const engine::Ptr<FootballerScenePlaybackController>& track,
                         int model);
    void BallStart(MatchSceneData& scene);
    void RunTracks(MatchSceneData& scene);
    void EffectUpdate();
    void LightShot();
    void ClosePanels(const MatchSceneData& scene, float left);
    void ClosePanelsAtEnd();
    void FinishScene(MatchSceneData& scene);
    void FootballerChange(const MatchSceneData::HighlightSceneData& change);
    void TimeScaleUpdate();

    std::vector<engine::Ptr<MatchFootballerController>>
        FootballerControllers;                // in the order of the line-ups
    std::array<std::vector<int>, 2> onPitch;  // models without keepers: of the other side, of the player's
    bool areFootballersReady = false;
    engine::Ptr<FootballerModelParentController> models;

    std::map<std::string, engine::Originals> LoadSceneCaches;
    std::map<std::string, Scene> ScenePrefabCaches;  // by file
    std::vector<Scene> MatchSceneDatas;

    engine::RoutineHandle run;
    Scene playing;
    engine::Ptr<CameraScenePlaybackController> camera;
    int litShot = -1;
    FloodLights lights;
    std::vector<engine::Ptr<FootballerScenePlaybackController>> tracks;
    bool isSkillOpen = false, isShootSkillOpen = false;  // panels that close with the scene

    BOOST_DESCRIBE_NESTED_ENUM(RunState, Empty, Running, Played, Stopped)
    BOOST_DESCRIBE_CLASS(MatchScenePlaybackController, (engine::Component),
                         (CameraObject, BallManager, Sun, StadiumLoader, IsGachaScene, IsEditorRun), (), ())
};

}  // namespace game
