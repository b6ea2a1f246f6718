// Scene events of MatchScenePlaybackManager, which are forwarded to the panels, the crowd and the commentary.
// The player's club is always on the left of the panels, both at home and away.
#include "engine/core/Time.h"
#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/masterdata/tutorial/TutorialHighlightDatabase.h"
#include "game/match/playback/MatchPanels.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/tracks/MatchArmController.h"
#include "game/match/tracks/MatchBallManager.h"
#include "game/match/tracks/MatchFootballerController.h"

namespace game {

void MatchScenePlaybackManager::SceneStartInitialze() {
    IsSceneEnd = false;
    SetColliderActive(false);
    if (MulitpleBallManager) MulitpleBallManager->SceneStartInitialze();
}

void MatchScenePlaybackManager::ExcutedPatternUpdate(bool isCameraPattern) {
    if (!isCameraPattern) return;
    IsSceneEnd = true;
    if (BallController) BallController->Initialize();
}

void MatchScenePlaybackManager::CombinationInitialize() {
    CombinationSkillFootballerAnimationCount = CombinationCommentaryAnimationCount = 0;
}

bool MatchScenePlaybackManager::IsSkillPlay() const {
    const MatchTurnData* turn = CurrentTurn();
    if (!turn) return false;
    return IsShootParameterScene() ? turn->ShooterSkillID > 0 || turn->BlockerSkillID > 0
                                   : turn->OffenseSkillID > 0 || turn->DefenseSkillID > 0;
}

const SkillNormalMaster* MatchScenePlaybackManager::GetDuelSkill(bool isOffense,
                                                                 const Info* footballer) const {
    if (!IsParameterScene()) return nullptr;
    const MatchTurnData& turn = *CurrentTurn();
    int user = IsShootParameterScene() ? (isOffense ? turn.ShooterFootballerID : turn.BlockerFootballerID)
               : isOffense             ? turn.OffenseFootballerID
                                       : turn.DefenseFootballerID;
    // Return the skill for every footballer if its owner is unknown (0), which can happen in developer mode.
    if (footballer && user != 0 && !HasID(*footballer, user)) return nullptr;
    const auto& skill = IsShootParameterScene()
                            ? (isOffense ? turn.ShooterSkillNormalMaster : turn.BlockerSkillNormalMaster)
                        : isOffense ? turn.OffenseSkillNormalMaster
                                    : turn.DefenseSkillNormalMaster;
    return skill ? &*skill : nullptr;
}

void MatchScenePlaybackManager::SkillPlay() {
    const MatchTurnData* turn = CurrentTurn();
    if (!Panels || !turn || !IsParameterScene()) return;
    bool isShot = IsShootParameterScene();
    int offense = isShot ? turn->ShooterSkillID : turn->OffenseSkillID;
    int defense = isShot ? turn->BlockerSkillID : turn->DefenseSkillID;
    if (offense > 0) Panels->SkillPlay(IsMyTeamAttack, offense, turn->IsSpecialTurn, turn->IsCombinationTurn);
    if (defense > 0)
        Panels->SkillPlay(!IsMyTeamAttack, defense, turn->IsSpecialTurn, turn->IsCombinationTurn);
}

void MatchScenePlaybackManager::SkillFinishPlay() {
    if (Panels) Panels->SkillFinishPlay();
}

// Shows the footballers in the current duel. For combination skills, CombinationSkillFootballerPlay does this
// instead.
void MatchScenePlaybackManager::ParameterPlay() {
    const MatchTurnData* turn = CurrentTurn();
    if (!Panels || !turn || turn->IsCombinationTurn) return;
    bool isShot = IsShootParameterScene(), isSpecial = turn->IsSpecialTurn;
    // If a footballer's ID is unknown, show the first starter of his side instead. This isn't necessary for
    // special skills, which only show the footballer who uses the skill.
    auto find = [&](int id, bool isMine) {
        const Info* footballer = FindFootballer(id);
        if (footballer || isSpecial) return footballer;
        Debug::LogError("ParameterPlay", id, ": highlight = ", turn->HighlightID);
        const auto& first = (isMine ? MyTeamStartingMemberDatas : VsTeamStartingMemberDatas)[0];
        return first ? &*first : nullptr;
    };
    const Info* offense =
        find(isShot ? turn->ShooterFootballerID : turn->OffenseFootballerID, IsMyTeamAttack);
    const Info* defense =
        find(isShot ? turn->BlockerFootballerID : turn->DefenseFootballerID, !IsMyTeamAttack);
    if (isSpecial) {  // show only the footballer who uses the skill
        bool isAttacking = turn->SpecialMaster && turn->SpecialMaster->Type == 1;
        (isAttacking ? defense : offense) = nullptr;
    }
    if (isShot) SkillPlay();
    auto action = isShot ? turn->ShooterActionType : turn->ActionType;
    Panels->ParameterPlay(IsMyTeamAttack ? offense : defense, IsMyTeamAttack ? defense : offense, turn,
                          IsMyTeamAttack, action, false);
    // Hide the ability values for special skills and for the additional attack that decides a tied cup match.
    if (isSpecial || action == HighlightActionType::None) Panels->ParameterOff();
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

const MatchFootballerInfo* MatchScenePlaybackManager::CombinationPartner(std::size_t number) const {
    const MatchTurnData& turn = *CurrentTurn();
    bool isAttacking = turn.SpecialMaster && turn.SpecialMaster->Type == 1;
    const auto& partners = isAttacking ? turn.OffenseMobFootballerIDs : turn.DefenseMobFootballerIDs;
    return number < partners.size() ? FindFootballer(partners[number]) : nullptr;
}

// Each call shows the next footballer of a combination skill. The first call also announces the skill.
void MatchScenePlaybackManager::CombinationSkillFootballerPlay() {
    const MatchTurnData* turn = CurrentTurn();
    if (!Panels || !turn) return;
    const Info* partner = CombinationPartner(CombinationSkillFootballerAnimationCount);
    if (!partner) return;
    if (CombinationSkillFootballerAnimationCount++ == 0) SkillPlay();
    Panels->SetCommentaryVariable(CommentaryVariableType::SpecialSkillName,
                                  GetFootballerNameByID(partner->MatchID()));
    Panels->ParameterPlay(partner->IsMyTeam ? partner : nullptr, partner->IsMyTeam ? nullptr : partner, turn,
                          IsMyTeamAttack, HighlightActionType::None, false);
    Panels->ParameterOff();
}

void MatchScenePlaybackManager::CombinationSkillCommentaryPlay() {
    if (Panels) Panels->CommentaryPlay(CurrentSceneID, CombinationCommentaryAnimationCount);
    ++CombinationCommentaryAnimationCount;
}

void MatchScenePlaybackManager::ChangeFootballerPlay() {
    const auto* scene = CurrentSceneData ? CurrentSceneData->Current() : nullptr;
    if (Panels && scene)
        Panels->ChangePlay(FindFootballer(scene->InFootballerId), FindFootballer(scene->OutFootballerId));
}

void MatchScenePlaybackManager::ChangeFinishPlay() {
    if (Panels) Panels->ChangeFinishPlay();
}

// Shows the footballer who committed a foul. He belongs to the defending side.
void MatchScenePlaybackManager::FoulCardFootballerPlay() {
    const auto* scene = CurrentSceneData ? CurrentSceneData->Current() : nullptr;
    if (!Panels || !scene) return;
    const Info* footballer =
        scene->DefenseFootballerIDs.empty() ? nullptr : FindFootballer(scene->DefenseFootballerIDs[0]);
    Panels->ParameterPlay(IsMyTeamAttack ? nullptr : footballer, IsMyTeamAttack ? footballer : nullptr,
                          CurrentTurn(), false, HighlightActionType::None, true);
    Panels->ParameterOff();
    IsFoulScene = true;
}

void MatchScenePlaybackManager::TacticsChangePlay() {
    const auto* scene = CurrentSceneData ? CurrentSceneData->Current() : nullptr;
    if (!Panels || !scene) return;
    Panels->TacticsChangePlay(scene->FromTacticsId, scene->ToTacticsId, scene->IsHome);
    IsTacticsChangeScene = true;
}

void MatchScenePlaybackManager::OnTactcsErasePlay() {
    if (Panels) Panels->TacticsErasePlay();
}

void MatchScenePlaybackManager::GoalPlay() {
    ++(IsHomeAttack() ? HomeScore : AwayScore);
    if (Panels) Panels->ScorePlay(IsMyTeamAttack);
    SetAudienceAnimation(IsHomeAttack(), AudienceAnimatorType::Goal);
    Debug::Log("Score", HomeScore, ":", AwayScore);
}

void MatchScenePlaybackManager::ClockPlay() {
    if (Panels) Panels->ClockPlay();
}

// Shows the commentary for a scene. For combination skills, CombinationSkillCommentaryPlay does this instead.
void MatchScenePlaybackManager::CommentaryPlay(int sceneID) {
    if (sceneID == 0) return;
    if (Panels && !isCombineSkillPlay()) Panels->CommentaryPlay(sceneID, -1);
    CurrentSceneID = sceneID;
}

void MatchScenePlaybackManager::TutorialWindowPlay(int sceneID) {
    if (!IsTutorial || !Panels) return;
    for (const auto& row : TutorialHighlightDatabase::GetAll()) {
        if (row.NaviSceneId != sceneID || row.TutorialTextGroupId == 0) continue;
        Panels->TutorialShow(row.WaitMsec >= 1 ? static_cast<float>(row.WaitMsec) / 1000 : 0,
                             row.TutorialTextGroupId);
        return;
    }
}

void MatchScenePlaybackManager::SetAudienceAnimation(bool isHome, AudienceAnimatorType type) {
    if (!IsToolMode && ScenePlaybackController) ScenePlaybackController->SetAudience(isHome, type);
}

}  // namespace game
