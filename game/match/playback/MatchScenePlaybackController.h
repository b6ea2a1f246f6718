#pragma once
#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Prefab.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SunLight.h"
#include "game/assets/StadiumLoader.h"
#include "game/match/playback/FloodLights.h"
#include "game/match/playback/MatchSceneData.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/playback/RoleAssignment.h"
#include "game/match/playback/StadiumParts.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

class MatchBallManager;
class MatchFootballerController;

// Manages the stage of a match: loads the stadium, balls, footballers and effects, and plays the scenes of a
// highlight in sequence. Also used by the gacha animation and the scene editor.
//
// Usage: Pass the line-ups to MatchScenePlaybackManager, run the setup routines (in any order, also
// concurrently), wait for IsReady, and activate the stadium. Then, for each highlight, call SetHighlightData,
// CreateScenePrefab and RunScene, and wait until State is no longer Running.
class MatchScenePlaybackController : public engine::Component {
public:
    // Playback state of the latest highlight. Empty: the highlight has no scenes.
    enum class RunState { Empty, Running, Played, Stopped };
    using Highlight = std::shared_ptr<MatchSceneData::HighlightSetData>;

    static constexpr int FootballerOffenseGoalKeeperIndex = 10, FootballerDefenseGoalKeeperIndex = 21;
    static constexpr const char* EffectPath = "Match/Effects/";
    static constexpr const char* ScenePath = "MatchPatternData/";
    static constexpr float OneFrameMillisec = 0.0333f;  // in seconds, despite its name

    engine::Ptr<engine::Camera> CameraObject;
    engine::Ptr<MatchBallManager> BallManager;
    engine::Ptr<engine::SunLight> Sun;
    engine::Ptr<game::StadiumLoader> StadiumLoader;  // null if there are only built-in stadiums
    bool IsGachaScene = false;  // true in the gacha animation, which reveals the results of a draw
    bool IsEditorRun = false;   // true in the scene editor

    // Body types of the outfield players, for the player's club and for the opponent.
    BodyType MyTeamBodyType = BodyType::FPLong, VsTeamBodyType = BodyType::FPLong;
    // Card IDs and kit ID of the footballers in the gacha animation.
    std::vector<int> GachaFootballerIDs;
    int GachaUniformMasterID = 1;
    // Prepare the stadium, the balls, the footballers and the effects. `sceneName` selects a stadium by its
    // scene name in the stadium table; by default, the stadium with ID 1 is used.
    engine::Routine StadiumInitialize(std::string sceneName = "");
    engine::Routine BallInitialize();
    engine::Routine Initialize();
    engine::Routine EffectInitialize(std::vector<std::shared_ptr<MatchTurnData>> turns,
                                     bool isHighlightDebugMode);
    bool AreFootballersReady() const { return areFootballersReady; }
    bool IsReady() const { return StatdiumObject && areFootballersReady; }

    // The stadium. Inactive until the owner of this component activates it.
    engine::Ptr<engine::SceneObject> StatdiumObject;
    StadiumParts Stadium;
    void SetAudience(bool isHome, MatchScenePlaybackManager::AudienceAnimatorType type);

    // Returns the name of the file that contains a scene of a highlight.
    static std::string FileOf(const std::string& sceneName, const Highlight& highlight);
    // SceneLoad reads scene files into memory. CreateScenePrefab creates the scenes of a highlight from them.
    // DestroyScenePrefab destroys the scenes, but keeps the files in memory.
    engine::Routine SceneLoad(std::vector<std::string> files);
    engine::Routine CreateScenePrefab(Highlight highlight);
    void DestroyScenePrefab();
    void ClearSceneCache();  // destroys the created scenes and clears the file cache

    // Plays the scenes created by the last call to CreateScenePrefab.
    void RunScene();
    void Stop();
    // Updates the line-ups as if these highlights had been played. It doesn't matter if some of them have.
    void SkipHighlights(const std::vector<Highlight>& highlights);
    RunState State = RunState::Empty;
    bool IsTurnSceneFinish() const { return State == RunState::Played || State == RunState::Empty; }

    // Indices into FootballerControllers for the current goalkeepers of the player's club and the opponent.
    int ChangeFootballerOffenseGoalKeeperID = FootballerOffenseGoalKeeperIndex;
    int ChangeFootballerDefenseGoalKeeperID = FootballerDefenseGoalKeeperIndex;
    int CurrentGridID = 0;  // cell of the pitch where the current scene takes place

    void OnCreated() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    using Scene = engine::Ptr<MatchSceneData>;

    std::vector<FootballerAppearance> AppearancesOf(const std::vector<MatchFootballerInfo>& lineUp) const;
    void AddFootballer(const FootballerModelParentController::Model& model, const MatchFootballerInfo& info);
    void PutOnPitch(int modelIndex);
    // The model index of a side's current goalkeeper.
    int& KeeperOf(bool isMyTeam) {
        return isMyTeam ? ChangeFootballerOffenseGoalKeeperID : ChangeFootballerDefenseGoalKeeperID;
    }

    bool SceneLoadAdd(const std::string& file);  // returns false if the file is missing or invalid
    Scene MakeScene(const std::string& name, const Highlight& highlight);

    engine::Routine SceneUpdate();
    void CountUnseenGoal();
    void BeginRun();
    void CleanUp();
    engine::Routine Play(Scene scene);
    bool StartScene(MatchSceneData& scene);
    void LinkToHighlight(MatchSceneData& scene);
    void CheckReferences(const MatchSceneData& scene) const;
    static void CombinedSceneError(const std::string& sceneName);
    void AnnounceScene(const MatchSceneData::HighlightSceneData& entry);
    void SetCommentaryNames(const MatchSceneData::HighlightSceneData& entry);
    void PlaceScene(MatchSceneData& scene, const MatchSceneData::HighlightSceneData* entry);
    void MirrorScene(MatchSceneData& scene, bool isMirrored);
    Scene FindScene(const std::string& name) const;
    MatchSceneData& ReferencedScene(const std::string& name, MatchSceneData& scene);
    void AssignRoles(const MatchSceneData& scene);
    RoleAssignment::Team TeamFor(const MatchSceneData::HighlightSceneData& entry, bool isMyTeam,
                                 const std::vector<int>& mainFootballerIDs);
    void StartTracks(MatchSceneData& scene);
    void AssignReusedTracks(MatchSceneData& scene, MatchSceneData& source);
    std::optional<int> ModelIndexOf(int footballerID, bool isMyTeam) const;
    std::vector<int> ModelIndicesOf(const std::vector<int>& footballerIDs, bool isMyTeam) const;
    void FootballerStart(MatchSceneData& scene, const engine::Ptr<FootballerScenePlaybackController>& track,
                         int model);
    void BallStart(MatchSceneData& scene);
    void RunTracks();
    void EffectUpdate();
    void AimSunlight();
    void ClosePanels(const MatchSceneData& scene, float remainingSeconds);
    void CloseSkillPanels(const MatchSceneData& scene);
    void ClosePanelsAtEnd();
    void FinishScene(MatchSceneData& scene);
    void FootballerChange(const MatchSceneData::HighlightSceneData& substitution);
    void SendOff(const MatchSceneData::HighlightSceneData& sendingOff);
    void TimeScaleUpdate();

    // The footballers of both sides. Their index in this list is called the model index.
    std::vector<engine::Ptr<MatchFootballerController>> FootballerControllers;
    // Model indices of the outfield players on the pitch. [0]: opponent, [1]: player's club.
    std::array<std::vector<int>, 2> modelsOnPitch;
    bool areFootballersReady = false;
    engine::Ptr<FootballerModelParentController> models;

    std::map<std::string, engine::DetachedObjects> LoadSceneCaches;  // loaded scene files, by name
    std::map<std::string, Scene> ScenePrefabCaches;                  // created scenes, by file name
    std::vector<Scene> MatchSceneDatas;                              // scenes of the current highlight

    engine::RoutineHandle playback;
    Scene currentScene;
    engine::Ptr<CameraScenePlaybackController> camera;  // the camera track of the current scene
    int sunlightShotIndex = -1;  // index of the camera shot for which the sunlight was last set
    FloodLights lights;
    std::vector<engine::Ptr<FootballerScenePlaybackController>> tracks;  // the footballers' tracks in use
    bool isSkillOpen = false;       // the panels for a special skill are open
    bool isShootSkillOpen = false;  // the panels for the duel between a shooter and his opponent are open

    BOOST_DESCRIBE_NESTED_ENUM(RunState, Empty, Running, Played, Stopped)
    BOOST_DESCRIBE_CLASS(MatchScenePlaybackController, (engine::Component),
                         (CameraObject, BallManager, Sun, StadiumLoader, IsGachaScene, IsEditorRun), (), ())
};

}  // namespace game
