// Scene events of MatchScenePlaybackManager, which are forwarded to the panels, the crowd and the commentary.
// The player's club is always on the left of the panels, both at home and away.
#include <algorithm>

#include "engine/core/Time.h"
#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/masterdata/tutorial/TutorialHighlightDatabase.h"
#include "game/match/playback/MatchPanels.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/session/MatchTurnConversion.h"
#include "game/match/tracks/MatchArmController.h"
#include "game/match/tracks/MatchBallManager.h"
#include "game/match/tracks/MatchFootballerController.h"

namespace game {
namespace {

// One of the two footballers in a duel. An ID is 0 if there is none.
struct Duelist {
    int footballerID;
    int skillID;
    const std::optional<SkillNormalMaster>& skill;
};

// A turn can contain two duels: the main one and, with `isShot`, the one between the shooter and his
// opponent.
Duelist AttackerOf(const MatchTurnData& turn, bool isShot) {
    if (isShot) return {turn.ShooterFootballerID, turn.ShooterSkillID, turn.ShooterSkillNormalMaster};
    return {turn.OffenseFootballerID, turn.OffenseSkillID, turn.OffenseSkillNormalMaster};
}

Duelist DefenderOf(const MatchTurnData& turn, bool isShot) {
    if (isShot) return {turn.BlockerFootballerID, turn.BlockerSkillID, turn.BlockerSkillNormalMaster};
    return {turn.DefenseFootballerID, turn.DefenseSkillID, turn.DefenseSkillNormalMaster};
}

// Returns true if the special skill of the turn belongs to the attacking side.
bool IsOffenseSpecialSkill(const MatchTurnData& turn) {
    return turn.SpecialMaster && turn.SpecialMaster->Type == MatchTurnConversion::SpecialSkillOffenseType;
}

}  // namespace

void MatchScenePlaybackManager::SceneStartInitialze() {
    IsSceneEnd = false;
    SetColliderActive(false);
    if (MulitpleBallManager) MulitpleBallManager->SceneStartInitialze();
}

// Called when a track has ended. The scene ends with its camera track.
void MatchScenePlaybackManager::ExcutedPatternUpdate(bool isCameraPattern) {
    if (!isCameraPattern) return;
    IsSceneEnd = true;
    if (BallController) BallController->Initialize();
}

void MatchScenePlaybackManager::CombinationInitialize() {
    CombinationSkillFootballerAnimationCount = 0;
    CombinationCommentaryAnimationCount = 0;
}

bool MatchScenePlaybackManager::IsSkillPlay() const {
    const MatchTurnData* turn = CurrentTurn();
    if (!turn) return false;
    const bool isShot = IsShootParameterScene();
    return AttackerOf(*turn, isShot).skillID > 0 || DefenderOf(*turn, isShot).skillID > 0;
}

const SkillNormalMaster* MatchScenePlaybackManager::GetDuelSkill(bool isOffense,
                                                                 const Info* footballer) const {
    if (!IsParameterScene()) return nullptr;
    const bool isShot = IsShootParameterScene();
    const Duelist duelist =
        isOffense ? AttackerOf(*CurrentTurn(), isShot) : DefenderOf(*CurrentTurn(), isShot);
    // Return the skill for every footballer if its owner is unknown, which can happen in developer mode.
    const bool isOwnerKnown = duelist.footballerID != 0;
    if (footballer && isOwnerKnown && !HasID(*footballer, duelist.footballerID)) return nullptr;
    return duelist.skill ? &*duelist.skill : nullptr;
}

// Shows the names of the skills that the attacker and the defender use in the current duel.
void MatchScenePlaybackManager::SkillPlay() {
    const MatchTurnData* turn = CurrentTurn();
    if (!Panels || !turn || !IsParameterScene()) return;
    auto announce = [this, turn](bool isLeft, int skillID) {
        if (skillID > 0) Panels->SkillPlay(isLeft, skillID, turn->IsSpecialTurn, turn->IsCombinationTurn);
    };
    const bool isShot = IsShootParameterScene();
    const bool isAttackerLeft = IsMyTeamAttack;
    announce(isAttackerLeft, AttackerOf(*turn, isShot).skillID);
    announce(!isAttackerLeft, DefenderOf(*turn, isShot).skillID);
}

void MatchScenePlaybackManager::SkillFinishPlay() {
    if (Panels) Panels->SkillFinishPlay();
}

// Shows the footballers in the current duel. For combination skills, CombinationSkillFootballerPlay does this
// instead.
void MatchScenePlaybackManager::ParameterPlay() {
    const MatchTurnData* turn = CurrentTurn();
    if (!Panels || !turn || turn->IsCombinationTurn) return;

    const bool isShot = IsShootParameterScene();
    const Info* offense = FindDuelist(AttackerOf(*turn, isShot).footballerID, IsMyTeamAttack);
    const Info* defense = FindDuelist(DefenderOf(*turn, isShot).footballerID, !IsMyTeamAttack);
    if (turn->IsSpecialTurn) {  // show only the footballer who uses the skill
        if (IsOffenseSpecialSkill(*turn))
            defense = nullptr;
        else
            offense = nullptr;
    }
    if (isShot) SkillPlay();

    const HighlightActionType action = isShot ? turn->ShooterActionType : turn->ActionType;
    const bool isAttackerLeft = IsMyTeamAttack;
    const Info* left = isAttackerLeft ? offense : defense;
    const Info* right = isAttackerLeft ? defense : offense;
    constexpr bool isNameOnly = false;
    Panels->ParameterPlay(left, right, turn, isAttackerLeft, action, isNameOnly);
    // Hide the ability values for special skills and for the additional attack that decides a tied cup match.
    if (turn->IsSpecialTurn || action == HighlightActionType::None) Panels->ParameterOff();
}

// Finds a footballer in the current duel. If his ID is unknown, returns the first starter of his side
// instead. This isn't necessary for special skills, which only show the footballer who uses the skill.
const MatchFootballerInfo* MatchScenePlaybackManager::FindDuelist(int footballerID, bool isMyTeam) const {
    const MatchTurnData& turn = *CurrentTurn();
    const Info* footballer = FindFootballer(footballerID);
    if (footballer || turn.IsSpecialTurn) return footballer;

    Debug::LogError("ParameterPlay", footballerID, ": highlight = ", turn.HighlightID);
    const Starters& starters = isMyTeam ? MyTeamStartingMemberDatas : VsTeamStartingMemberDatas;
    return starters[0] ? &*starters[0] : nullptr;
}

void MatchScenePlaybackManager::ParameterFinishPlay() {
    const MatchTurnData* turn = CurrentTurn();
    if (Panels) Panels->ParameterFinishPlay(turn && turn->IsSpecialorCombinationTurn());
}

void MatchScenePlaybackManager::ParameterErasePlay() {
    if (Panels) Panels->ParameterErasePlay();
}

void MatchScenePlaybackManager::OnNameErasePlay() {
    if (Panels) Panels->NameErasePlay();
}

// Returns one of the footballers who perform the combination skill of the current turn together. Returns null
// after the last one, or if the defending side performs the skill.
const MatchFootballerInfo* MatchScenePlaybackManager::CombinationPartner(std::size_t index) const {
    const MatchTurnData& turn = *CurrentTurn();
    if (turn.IsSpecialHomeTeamPerformed != turn.HomeTurn) return nullptr;
    const auto& partners =
        IsOffenseSpecialSkill(turn) ? turn.OffenseMobFootballerIDs : turn.DefenseMobFootballerIDs;
    return index < partners.size() ? FindFootballer(partners[index]) : nullptr;
}

// Each call shows the next footballer of a combination skill. The first call also announces the skill.
void MatchScenePlaybackManager::CombinationSkillFootballerPlay() {
    const MatchTurnData* turn = CurrentTurn();
    if (!Panels || !turn) return;
    const Info* partner = CombinationPartner(CombinationSkillFootballerAnimationCount);
    if (!partner) return;

    const bool isFirst = CombinationSkillFootballerAnimationCount == 0;
    ++CombinationSkillFootballerAnimationCount;
    if (isFirst) SkillPlay();
    Panels->SetCommentaryVariable(CommentaryVariableType::SpecialSkillName,
                                  GetFootballerNameByID(partner->MatchID()));

    const Info* left = partner->IsMyTeam ? partner : nullptr;
    const Info* right = partner->IsMyTeam ? nullptr : partner;
    constexpr bool isNameOnly = false;
    Panels->ParameterPlay(left, right, turn, IsMyTeamAttack, HighlightActionType::None, isNameOnly);
    Panels->ParameterOff();
}

// Each call shows the next commentary line on a combination skill.
void MatchScenePlaybackManager::CombinationSkillCommentaryPlay() {
    if (Panels) Panels->CommentaryPlay(CurrentSceneID, CombinationCommentaryAnimationCount);
    ++CombinationCommentaryAnimationCount;
}

// Opens the panel for a substitution.
void MatchScenePlaybackManager::ChangeFootballerPlay() {
    const auto* scene = CurrentSceneData ? CurrentSceneData->HighlightEntry() : nullptr;
    if (Panels && scene)
        Panels->ChangePlay(FindFootballer(scene->InFootballerId), FindFootballer(scene->OutFootballerId));
}

void MatchScenePlaybackManager::ChangeFinishPlay() {
    if (Panels) Panels->ChangeFinishPlay();
}

// Shows the footballer who committed a foul. He belongs to the defending side.
void MatchScenePlaybackManager::FoulCardFootballerPlay() {
    const auto* scene = CurrentSceneData ? CurrentSceneData->HighlightEntry() : nullptr;
    if (!Panels || !scene) return;
    const Info* footballer =
        scene->DefenseFootballerIDs.empty() ? nullptr : FindFootballer(scene->DefenseFootballerIDs[0]);
    const bool isOffenderLeft = !IsMyTeamAttack;
    const Info* left = isOffenderLeft ? footballer : nullptr;
    const Info* right = isOffenderLeft ? nullptr : footballer;
    constexpr bool isLeftAttack = false, isNameOnly = true;
    Panels->ParameterPlay(left, right, CurrentTurn(), isLeftAttack, HighlightActionType::None, isNameOnly);
    Panels->ParameterOff();
    IsFoulScene = true;
}

void MatchScenePlaybackManager::TacticsChangePlay() {
    const auto* scene = CurrentSceneData ? CurrentSceneData->HighlightEntry() : nullptr;
    if (!Panels || !scene) return;
    Panels->TacticsChangePlay(scene->FromTacticsId, scene->ToTacticsId, scene->IsHome);
    IsTacticsChangeScene = true;
}

void MatchScenePlaybackManager::OnTactcsErasePlay() {
    if (Panels) Panels->TacticsErasePlay();
}

// Adds a goal to the score of the attacking side, and celebrates it.
void MatchScenePlaybackManager::GoalPlay() {
    int& score = IsHomeAttack() ? HomeScore : AwayScore;
    ++score;
    if (Panels) Panels->ScorePlay(IsMyTeamAttack);
    SetAudienceAnimation(IsHomeAttack(), AudienceAnimatorType::Goal);
    Debug::Log("Score", HomeScore, ":", AwayScore);
}

void MatchScenePlaybackManager::ClockPlay() {
    if (Panels) Panels->ClockPlay();
}

// Shows the commentary for a scene. In highlights of combination skills, CombinationSkillCommentaryPlay does
// this instead.
void MatchScenePlaybackManager::CommentaryPlay(int sceneID) {
    if (sceneID == 0) return;
    if (Panels && !isCombineSkillPlay()) Panels->CommentaryPlay(sceneID, MatchPanels::anyLine);
    CurrentSceneID = sceneID;
}

// In the tutorial match, shows the explanation for a scene, if there is one. Only the first row for a scene
// counts.
void MatchScenePlaybackManager::TutorialWindowPlay(int sceneID) {
    if (!IsTutorial || !Panels || sceneID == 0) return;
    const auto rows = TutorialHighlightDatabase::GetAll();
    const auto row = std::ranges::find(rows, sceneID, &TutorialHighlightMaster::NaviSceneId);
    if (row == rows.end() || row->TutorialTextGroupId == 0) return;

    const float wait = row->WaitMsec >= 1 ? static_cast<float>(row->WaitMsec) / 1000 : 0;
    Panels->TutorialShow(wait, row->TutorialTextGroupId);
}

void MatchScenePlaybackManager::SetAudienceAnimation(bool isHome, AudienceAnimatorType type) {
    if (!IsToolMode && ScenePlaybackController) ScenePlaybackController->SetAudience(isHome, type);
}

}  // namespace game
