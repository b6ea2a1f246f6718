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

// Shared state of the match stage: both line-ups, the current highlight and scene, and scene events. Each
// screen that shows match scenes has its own instance.
class MatchScenePlaybackManager : public Singleton<MatchScenePlaybackManager> {
public:
    enum class MatchStatus { Start, Half, Finish, Playing };
    enum class AudienceAnimatorType { Normal, Skill, Goal };

    static constexpr int StartingFootballerNum = 22, TotalFootballerNum = 36;
    static constexpr int StaringMemberNum = 11, BenchMemberNum = 7;
    using Info = MatchFootballerInfo;
    using Starters = std::array<std::optional<Info>, StaringMemberNum>;  // goalkeeper last
    using Bench = std::array<std::optional<Info>, BenchMemberNum>;

    engine::Ptr<MatchScenePlaybackController> ScenePlaybackController;
    engine::Ptr<MatchPanels> Panels;  // null if the screen has no match panels
    engine::Ptr<engine::SceneObject> StadiumGoal1, StadiumGoal2;
    engine::Ptr<engine::SceneObject> ColliderObject;  // walls that the ball bounces off
    engine::Ptr<MatchArmController> ArmModelController;

    // The line-ups of both clubs. A `footballerID` can be a footballer's ID in the match data, his card ID or
    // his person ID.
    Starters MyTeamStartingMemberDatas, VsTeamStartingMemberDatas;
    Bench MyTeamBenchMemberDatas, VsTeamBenchMemberDatas;
    int MyTeamCaptainID = 0, VsTeamCaptainID = 0;
    void TeamInitialize(const MatchApiReceiveData::MatchCommonData& matchData, bool isMyTeam,
                        int uniformMasterID, int uniformTextureID, int keeperUniformTextureID);
    void TutorialTeamInitialize(int homeUniformMasterID, int awayUniformMasterID, int homeUniformTextureID,
                                int homeKeeperUniformTextureID, int awayUniformTextureID,
                                int awayKeeperUniformTextureID);
    // Returns true if the ID is the footballer's match ID or, if nobody has this match ID, his card or person
    // ID.
    bool HasID(const Info& info, int footballerID) const;
    const Info* FindFootballer(int footballerID) const;         // returns null for 0 and unknown IDs
    std::string GetFootballerNameByID(int footballerID) const;  // short name; empty for unknown IDs
    // Returns the footballers of both sides, in the order of their model indices.
    std::vector<const Info*> LineUp() const;

    // Whether the player's club plays at home, and whether it is attacking.
    bool IsMyTeamHome = true;
    bool IsMyTeamAttack = true;
    bool IsHomeAttack() const { return IsMyTeamAttack == IsMyTeamHome; }
    // Choose between the values of the home side and the away side, such as their scores. MyTeamValue returns
    // the value of the player's club, OpponentValue that of the opponent.
    template <class T>
    const T& MyTeamValue(const T& home, const T& away) const {
        return IsMyTeamHome ? home : away;
    }
    template <class T>
    const T& OpponentValue(const T& home, const T& away) const {
        return IsMyTeamHome ? away : home;
    }

    // Whether the outfield players and the goalkeeper of the away side wear their second kits.
    bool IsFieldPlayerSecondUniform = false, IsGoalKeeperSecondUniform = false;
    bool UseSecondUniform(bool isMyTeam, bool isGoalKeeper) const;

    // The models of the footballers and the ball on the pitch
    void Initialze(std::vector<engine::Ptr<MatchFootballerController>> footballers,
                   engine::Ptr<MatchBallController> ballController,
                   engine::Ptr<MatchBallManager> ballManager);
    std::vector<engine::Ptr<MatchFootballerController>> FootballerControllers;  // in the order of LineUp()
    engine::Ptr<MatchBallController> BallController;  // the first of BallManager's balls
    const engine::Ptr<MatchBallManager>& BallManager() const { return MulitpleBallManager; }
    // Returns the footballer's model. Logs an error and returns null if there is none.
    engine::Ptr<MatchFootballerController> GetFootballerDataByID(int footballerID) const;
    // Return the footballer or the object that a track refers to. For footballers, `bodyType` selects a
    // joint.
    engine::Ptr<MatchFootballerController> GetTargetFootballer(DirectionTargetType targetType) const;
    engine::Ptr<engine::SceneObject> GetTargetTransform(DirectionTargetType targetType,
                                                        BodyTargetType bodyType) const;
    void FootballerVisibleClear();       // hides all footballers
    void SetColliderActive(bool value);  // activates the walls that the ball bounces off
    static engine::Ease GetEasingType(EasingType easingType, bool isExpo);
    static float GetMirrorAngleY(glm::vec3 degrees, bool isHalfTurn) {
        return isHalfTurn ? degrees.y + 180 : 180 - degrees.y;
    }
    static inline bool IsToolMode = false;  // true in the scene editor

    std::shared_ptr<MatchSceneData::HighlightSetData> CurrentHighLightData;
    void SetHighlightData(std::shared_ptr<MatchSceneData::HighlightSetData> data) {
        CurrentHighLightData = std::move(data);
    }
    engine::Ptr<MatchSceneData> CurrentSceneData;
    const MatchTurnData* CurrentTurn() const {
        return CurrentHighLightData ? CurrentHighLightData->ResponseData.get() : nullptr;
    }
    glm::vec3 GridPositionOffset{0};  // from the centre of the pitch to the place of the current scene
    // Half the size of the pitch, in metres. Footballers outside the pitch are hidden.
    glm::vec3 FootballerDrawRange{22.95f, 0, 35.37f};
    std::vector<int> OrderModelIndexs;        // for each role, index into FootballerControllers; -1: none
    std::vector<int> FootballerIndexList;     // indices of the models that have a track in the scene
    bool IsSceneEnd = false;                  // the last camera shot has ended
    bool IsSkillFinishTimingSetting = false;  // the last scene specifies when the skill panels close
    bool IsSkillEffectFinishTimingSetting = false;  // the last scene specifies when the skill effects stop
    bool IsAnimationInitialized = false;  // the first shot of the current scene has opened its panels
    bool IsFoulScene = false;             // the panel for a foul is open
    bool IsTacticsChangeScene = false;    // the panel for a change of tactics is open
    bool IsKeeperChange = false;          // the current scene replaces a goalkeeper; currently not used
    // Whether the current scene shows the duel that decides the turn (key scene), a shot, and the shooter's
    // duel with his opponent.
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
    bool IsSkillPlay() const;  // returns true if somebody uses a skill in the current duel
    // Returns true if the current highlight shows a combination skill.
    bool isCombineSkillPlay() const { return CurrentTurn() && CurrentTurn()->IsCombinationTurn; }
    // Returns the skill that the attacker (`isOffense`) or the defender uses in the current duel, or null if
    // he uses none. If `footballer` is given, also returns null if the skill belongs to somebody else.
    const SkillNormalMaster* GetDuelSkill(bool isOffense, const Info* footballer = nullptr) const;

    // Handlers for the events of a match scene, such as a goal or a substitution
    void SceneStartInitialze();                       // resets the balls for a new scene
    void ExcutedPatternUpdate(bool isCameraPattern);  // a track has ended; the camera track ends the scene
    void CombinationInitialize();  // lets a combination skill start with its first footballer

    // Open and close the panels with the names of the skills in the current duel.
    void SkillPlay();
    void SkillFinishPlay();
    // Open and close the panels with the footballers in the current duel. The last two functions close them
    // after a delay.
    void ParameterPlay();
    void ParameterFinishPlay();
    void ParameterErasePlay();
    void OnNameErasePlay();
    // Each call shows the next footballer of a combination skill, or the next line of commentary on it.
    void CombinationSkillFootballerPlay();
    void CombinationSkillCommentaryPlay();

    void ChangeFootballerPlay();  // opens the panel for a substitution
    void ChangeFinishPlay();      // closes it
    void FoulCardFootballerPlay();
    void TacticsChangePlay();  // opens the panel for a change of tactics
    void OnTactcsErasePlay();  // closes it after a delay
    void GoalPlay();           // increases the score of the attacking side
    void ClockPlay();          // animates the match clock
    void CommentaryPlay(int sceneID);
    void TutorialWindowPlay(int sceneID);  // in the tutorial, shows the explanation for a scene, if any
    void SetAudienceAnimation(bool isHome, AudienceAnimatorType type);
    // Called with the ID of a footballer or item when the gacha animation reveals it.
    engine::Action<int> GachaFootballerUI, GachaItemUI;

    MatchStatus Status = MatchStatus::Start;
    MatchCommentaryData StartCommentaryData, HarfCommentaryData, FinishCommentaryData;
    int HomeScore = 0, AwayScore = 0;  // current score, excluding goals that haven't been shown yet
    int MyTeamScore() const { return MyTeamValue(HomeScore, AwayScore); }
    int OpponentScore() const { return OpponentValue(HomeScore, AwayScore); }
    bool IsTutorial = false;

    // Visual effects and sounds of the match scenes
    engine::Ptr<engine::SceneObject> CreateEffect(const std::string& effectKey);
    void DestroyEffect();  // destroys all effects in EffectPrefabObjects
    // The loaded effect prefabs, by path relative to "Match/Effects/", and the effects created from them.
    std::map<std::string, engine::Ptr<engine::SceneObject>> EffectrPrefabResources;
    std::map<std::string, engine::Ptr<engine::SceneObject>> EffectPrefabObjects;
    std::vector<std::shared_ptr<MatchEffectPlaybackController>> FootballerEffectControllers,
        BallEffectControllers;
    std::vector<std::shared_ptr<MatchSoundController>> SoundControllers;
    int LoopSoundPlayingID = 0;  // the sound that loops until the highlight ends; 0: none
    // True if the gacha animation shows a goalkeeper or an item. Despite the name, the ball's trail
    // can then be hidden; it is always visible for outfield players.
    bool BallEffectAlwaysOn = false;
    // The last child of an object named "player" to which an effect was attached; currently not used.
    engine::Ptr<engine::SceneObject> GachaFlashEffectObject;

    bool IsDebugLogOutput = false;
    void DebugLog(const std::string& log) const;

    void OnCreated() override { m_instance = this; }  // replaces the instance of the previous screen

private:
    const Info* FindDuelist(int footballerID, bool isMyTeam) const;
    const Info* CombinationPartner(std::size_t index) const;

    engine::Ptr<MatchBallManager> MulitpleBallManager;
    // Number of footballers and commentary lines already shown for the current combination skill.
    int CombinationSkillFootballerAnimationCount = 0, CombinationCommentaryAnimationCount = 0;
    int CurrentSceneID = 0;

    BOOST_DESCRIBE_CLASS(MatchScenePlaybackManager, (Singleton<MatchScenePlaybackManager>),
                         (ScenePlaybackController, Panels, StadiumGoal1, StadiumGoal2, ColliderObject,
                          ArmModelController, IsDebugLogOutput),
                         (), ())
};

inline MatchScenePlaybackManager& MatchManager() { return *MatchScenePlaybackManager::Instance(); }

}  // namespace game
