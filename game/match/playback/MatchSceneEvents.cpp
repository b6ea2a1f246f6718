// What happens in the scenes of a match, and who is told: its panels, the crowd, the commentary. Panels on
// the left are the player's in every match, at home and away.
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
    SetIsCollider(false);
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

const SkillNormalMaster* MatchScenePlaybackManager::SkillShown(bool isOffense, const Info* who) const {
    if (!IsParameterScene()) return nullptr;
    const MatchTurnData& turn = *CurrentTurn();
    int user = IsShootParameterScene() ? (isOffense ? turn.ShooterFootballerID : turn.BlockerFootballerID)
               : isOffense             ? turn.OffenseFootballerID
                                       : turn.DefenseFootballerID;
    if (who && user != 0 && !IsMeant(*who, user)) return nullptr;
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

// The partners of a combination have events of their own.
void MatchScenePlaybackManager::ParameterPlay() {
    const MatchTurnData* turn = CurrentTurn();
    if (!Panels || !turn || turn->IsCombinationTurn) return;
    bool isShot = IsShootParameterScene(), isSpecial = turn->IsSpecialTurn;
    // A duel has two sides, even if the match names nobody for one of them.
    auto find = [&](int id, bool isMine) {
        const Info* who = FindFootballer(id);
        if (who || isSpecial) return who;
        Debug::LogError("ParameterPlay", id, ": highlight = ", turn->HighlightID);
        const auto& first = (isMine ? MyTeamStartingMemberDatas : VsTeamStartingMemberDatas)[0];
        return first ? &*first : nullptr;
    };
    const Info* offense =
        find(isShot ? turn->ShooterFootballerID : turn->OffenseFootballerID, IsMyTeamAttack);
    const Info* defense =
        find(isShot ? turn->BlockerFootballerID : turn->DefenseFootballerID, !IsMyTeamAttack);
    if (isSpecial) {  // who performs it stands alone
        bool isAttacking = turn->SpecialMaster && turn->SpecialMaster->Type == 1;
        (isAttacking ? defense : offense) = nullptr;
    }
    if (isShot) SkillPlay();
    auto action = isShot ? turn->ShooterActionType : turn->ActionType;
    Panels->ParameterPlay(IsMyTeamAttack ? offense : defense, IsMyTeamAttack ? defense : offense, turn,
                          IsMyTeamAttack, action, false);
    // A cup's last attack names who meets, but knows no values.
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

// One partner after the other; the first one brings the skill's name along.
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

// Who fouled belongs to the side that defends.
void MatchScenePlaybackManager::FoulCardFootballerPlay() {
    const auto* scene = CurrentSceneData ? CurrentSceneData->Current() : nullptr;
    if (!Panels || !scene) return;
    const Info* who =
        scene->DefenseFootballerIDs.empty() ? nullptr : FindFootballer(scene->DefenseFootballerIDs[0]);
    Panels->ParameterPlay(IsMyTeamAttack ? nullptr : who, IsMyTeamAttack ? who : nullptr, CurrentTurn(),
                          false, HighlightActionType::None, true);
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

// A combination tells its lines by cues of its own.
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
