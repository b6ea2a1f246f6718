#pragma once
#include <array>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "engine/anim/Ease.h"
#include "game/core/Singleton.h"
#include "game/match/playback/MatchFootballerInfo.h"
#include "game/match/playback/MatchSceneData.h"
#include "game/match/tracks/TrackTypes.h"
#include "game/net/MatchCommonData.h"

namespace game {

class MatchArmController;
class MatchBallController;
class MatchBallManager;
class MatchEffectPlaybackController;
class MatchFootballerController;
class MatchPanels;
class MatchScenePlaybackController;
class MatchSoundController;

// What everything on the stage of a match knows together: both line-ups, the highlight and the scene that
// play, and what happens in them. One for each screen that shows scenes of a match.
class MatchScenePlaybackManager : public Singleton<MatchScenePlaybackManager> {
public:
    enum class MatchStatus { Start, Half, Finish, Playing };
    enum class AudienceAnimatorType { Normal, Skill, Goal };

    static constexpr int StartingFootballerNum = 22, TotalFootballerNum = 36;
    static constexpr int StaringMemberNum = 11, BenchMemberNum = 7;
    using Info = MatchFootballerInfo;
    using Starters = std::array<std::optional<Info>, StaringMemberNum>;  // the keeper last
    using Bench = std::array<std::optional<Info>, BenchMemberNum>;

    engine::Ptr<MatchScenePlaybackController> ScenePlaybackController;
    engine::Ptr<MatchPanels> Panels;  // none: nothing is written over the pictures
    engine::Ptr<engine::SceneObject> StadiumGoal1, StadiumGoal2;
    engine::Ptr<engine::SceneObject> ColliderObject;  // the walls that a ball bounces off
    engine::Ptr<MatchArmController> ArmModelController;

    // The line-ups. Every id names the same man: of the match, of his card, of his person.
    Starters MyTeamStartingMemberDatas, VsTeamStartingMemberDatas;
    Bench MyTeamBenchMemberDatas, VsTeamBenchMemberDatas;
    int MyTeamCaptainID = 0, VsTeamCaptainID = 0;
    void TeamInitialize(const MatchApiReceiveData::MatchCommonData& matchData, bool isMyTeam,
                        int uniformMasterID, int uniformTextureID, int keeperUniformTextureID);
    void TutorialTeamInitialize(int homeUniformMasterID, int awayUniformMasterID, int homeUniformTextureID,
                                int homeKeeperUniformTextureID, int awayUniformTextureID,
                                int awayKeeperUniformTextureID);
    bool IsMeant(const Info& info, int footballerID) const;     // by any of his ids
    const Info* FindFootballer(int footballerID) const;         // none for 0 and for strangers
    std::string GetFootballerNameByID(int footballerID) const;  // his short name; empty without him
    std::vector<const Info*> LineUp() const;                    // in the order of the models

    // Sides. The player's is left on all panels; home and away are the match's.
    bool IsMyTeamHome = true;
    bool IsMyTeamAttack = true;
    bool IsHomeAttack() const { return IsMyTeamAttack == IsMyTeamHome; }
    // Of what the match tells of its home and its away side: the player's, and the other's.
    template <class T>
    const T& OfMine(const T& home, const T& away) const {
        return IsMyTeamHome ? home : away;
    }
    template <class T>
    const T& OfOthers(const T& home, const T& away) const {
        return IsMyTeamHome ? away : home;
    }

    // Second kits of the away side.
    bool IsFieldPlayerSecondUniform = false, IsGoalKeeperSecondUniform = false;
    bool UseSecondUniform(bool isMyTeam, bool isGoalKeeper) const;

    // What is on the stage.
    void Initialze(std::vector<engine::Ptr<MatchFootballerController>> footballers,
                   engine::Ptr<MatchBallController> ballController,
                   engine::Ptr<MatchBallManager> ballManager);
    std::vector<engine::Ptr<MatchFootballerController>> FootballerControllers;  // in the order of the models
    engine::Ptr<MatchBallController> BallController;                            // the one in use
    const engine::Ptr<MatchBallManager>& BallManager() const { return MulitpleBallManager; }
    engine::Ptr<MatchFootballerController> GetFootballerDataByID(int footballerID) const;
    engine::Ptr<MatchFootballerController> GetTargetFootballer(DirectionTargetType targetType) const;
    engine::Ptr<engine::SceneObject> GetTargetTransform(DirectionTargetType targetType,
                                                        BodyTargetType bodyType) const;
    void FootballerVisibleClear();
    void SetIsCollider(bool value);
    static engine::Ease GetEasingType(EasingType easingType, bool isExpo);
    static float GetMirrorAngleY(glm::vec3 degrees, bool isHalfTurn) {
        return isHalfTurn ? degrees.y + 180 : 180 - degrees.y;
    }
    static inline bool IsToolMode = false;  // the tool that makes scenes

    // The scene that plays.
    std::shared_ptr<MatchSceneData::HighlightSetData> CurrentHighLightData;
    void SetHighlightData(std::shared_ptr<MatchSceneData::HighlightSetData> data) {
        CurrentHighLightData = std::move(data);
    }
    engine::Ptr<MatchSceneData> CurrentSceneData;
    const MatchTurnData* CurrentTurn() const {
        return CurrentHighLightData ? CurrentHighLightData->ResponseData.get() : nullptr;
    }
    glm::vec3 GridPositionOffset{0};
    glm::vec3 FootballerDrawRange{22.95f, 0, 35.37f};
    std::vector<int> OrderModelIndexs;              // the model of each place; -1: nobody
    std::vector<int> FootballerIndexList;           // models that have something to do
    bool IsSceneEnd = false;                        // its last shot is over
    bool IsSkillFinishTimingSetting = false;        // the scenes themselves close the skill's panels
    bool IsSkillEffectFinishTimingSetting = false;  // and its effects
    bool IsAnimationInitialized = false;
    bool IsFoulScene = false, IsTacticsChangeScene = false;  // their panels are open
    bool IsKeeperChange = false;
    bool IsKeyScene() const {
        return CurrentTurn() && CurrentSceneData && CurrentSceneData->IsCurrentKeyScene();
    }
    bool IsShootScene() const {
        return CurrentTurn() && CurrentSceneData && CurrentSceneData->IsCurrentShootScene();
    }
    bool IsShootParameterScene() const {
        return CurrentTurn() && CurrentSceneData && CurrentSceneData->IsCurrentParameterShootScene();
    }
    bool IsParameterScene() const { return IsKeyScene() || IsShootParameterScene(); }
    bool IsSkillPlay() const;
    bool isCombineSkillPlay() const { return IsKeyScene() && CurrentTurn()->IsCombinationTurn; }
    // What the attacker or the defender of this scene's duel uses; nobody else shows it, nor he before or
    // after that. In a highlight that names nobody, as developers play it, everybody may.
    const SkillNormalMaster* SkillShown(bool isOffense, const Info* who = nullptr) const;

    // What happens in it.
    void SceneStartInitialze();
    void ExcutedPatternUpdate(bool isCameraPattern);
    void CombinationInitialize();
    void SkillPlay();
    void SkillFinishPlay();
    void ParameterPlay();
    void ParameterFinishPlay();
    void ParameterErasePlay();
    void OnNameErasePlay();
    void CombinationSkillFootballerPlay();
    void CombinationSkillCommentaryPlay();
    void ChangeFootballerPlay();
    void ChangeFinishPlay();
    void FoulCardFootballerPlay();
    void TacticsChangePlay();
    void OnTactcsErasePlay();
    void GoalPlay();
    void ClockPlay();
    void CommentaryPlay(int sceneID);
    void TutorialWindowPlay(int sceneID);
    void SetAudienceAnimation(bool isHome, AudienceAnimatorType type);
    engine::Action<int> GachaFootballerUI, GachaItemUI;  // told who or what has come

    // The match as a whole.
    MatchStatus Status = MatchStatus::Start;
    MatchCommentaryData StartCommentaryData, HarfCommentaryData, FinishCommentaryData;
    int HomeScore = 0, AwayScore = 0;  // goals shown so far
    bool IsTutorial = false;

    // Effects and sounds of the scene.
    engine::Ptr<engine::SceneObject> CreateEffect(const std::string& effectKey);
    void DestroyEffect();
    std::map<std::string, engine::Ptr<engine::SceneObject>> EffectrPrefabResources;  // originals by key
    std::map<std::string, engine::Ptr<engine::SceneObject>> EffectPrefabObjects;
    std::vector<std::shared_ptr<MatchEffectPlaybackController>> FootballerEffectControllers,
        BallEffectControllers;
    std::vector<std::shared_ptr<MatchSoundController>> SoundControllers;
    int LoopSoundPlayingID = 0;
    bool BallEffectAlwaysOn = false;
    engine::Ptr<engine::SceneObject> GachaFlashEffectObject;

    // For developers who follow what the stage does.
    bool IsDebugLogOutput = false;
    void DebugLog(const std::string& log) const;

    void OnCreated() override { m_instance = this; }  // that of the newest stage

private:
    const Info* CombinationPartner(std::size_t number) const;

    engine::Ptr<MatchBallManager> MulitpleBallManager;
    int CombinationSkillFootballerAnimationCount = 0, CombinationCommentaryAnimationCount = 0;
    int CurrentSceneID = 0;

    BOOST_DESCRIBE_CLASS(MatchScenePlaybackManager, (Singleton<MatchScenePlaybackManager>),
                         (ScenePlaybackController, Panels, StadiumGoal1, StadiumGoal2, ColliderObject,
                          ArmModelController, IsDebugLogOutput),
                         (), ())
};

// The one of the match, or of the recruit presentation, under way.
inline MatchScenePlaybackManager& MatchManager() { return *MatchScenePlaybackManager::Instance(); }

}  // namespace game
