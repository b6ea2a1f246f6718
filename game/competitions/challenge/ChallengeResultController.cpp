#include "game/competitions/challenge/ChallengeResultController.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/masterdata/competition/ChallengeMasterHelper.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"
#include "game/masterdata/competition/ClubDatabase.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

// Waits until the routine has ended, but no longer than the given number of seconds.
engine::Routine WaitAtMost(engine::RoutineHandle routine, float seconds) {
    while (routine.IsRunning() && seconds > 0) {
        co_await engine::NextFrame();
        seconds -= engine::Time::Delta();
    }
}

}  // namespace

int ChallengeResultController::CorrectExpPointFromMatchResult(int baseExp, ResultType result) {
    static constexpr const char* keys[] = {"CHALLENGE_EXP_FACTOR_WIN", "CHALLENGE_EXP_FACTOR_LOSE",
                                           "CHALLENGE_EXP_FACTOR_DRAW"};
    const auto row = ConfigDatabase::TryGet(keys[static_cast<int>(result)]);
    const float percent = row ? std::strtof(row->Value.c_str(), nullptr) : 100;
    return static_cast<int>(std::ceil(static_cast<float>(baseExp) * (percent / 100)));
}

engine::Routine ChallengeResultController::OnStart() {
    auto scenes = GameSceneManager::Instance();
    auto header = CommonHeaderController::Instance();
    header->UpdateHeaderDate();
    constexpr bool backgroundVisible = true, footerVisible = false;
    header->SetupHeaderInvisibleAndBackground(backgroundVisible, nullptr, footerVisible);

    DeliverydData = scenes->GetDeliveryData<ChallengeResultDeliveryData>();
    if (!DeliverydData) DeliverydData = std::make_shared<ChallengeResultDeliveryData>();
    SoundLoadHelper::ChallnegeResultSoundLoad();

    // If a request fails, the screen stays hidden, and an error dialog returns the player to the title
    // screen.
    auto reply = co_await ChallengeModeMessageController::GetUserApi();
    if (!reply) co_return;
    if (!co_await UserFootballerManager::Instance()->GetAllUserFootballersAPI()) co_return;
    co_await GameManager::Instance()->GetRewardApi();

    match = ChallengeMatchDatabase::Get(DeliverydData->MatchId);
    HomeEmblemView->SetUp(DeliverydData->HomeEmblemId, CameraSetter::DepthType::Non);
    AwayEmblemView->SetUp(DeliverydData->AwayEmblemId, CameraSetter::DepthType::Non);
    co_await engine::Until([this] { return !HomeEmblemView->IsLoading && !AwayEmblemView->IsLoading; });
    ShowMatch();
    ShowExp();
    ShowMissions(reply);

    rewardCells = Rewards->Show(RewardsToShow(reply));
    BonusView->SetActive(!rewardCells.empty());
    for (const auto& cell : rewardCells) cell->Get<engine::CanvasGroup>()->SetAlpha(0);  // until they fade in
    scenes->ClearHistories();

    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    co_await SceneBase::OnStart();

    LoadingScope loading(LoadingScope::Kind::Lock);
    co_await engine::Seconds(0.5f);
    co_await UpdataAnimation();
}

engine::Routine ChallengeResultController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(
        this, {.uppers = {UpperBlock}, .lefts = {LeftBlock}, .rights = {RightBlock}});
}

// Shows the clubs and the score. The player's club is always on the left, even after an away match.
void ChallengeResultController::ShowMatch() {
    const auto& result = *DeliverydData;
    const int ownScore = result.IsHome ? result.HomeScore : result.AwayScore;
    const int opponentScore = result.IsHome ? result.AwayScore : result.HomeScore;
    ScoreView->Initialze(ownScore, opponentScore);
    TeamView->Initialze(HomeEmblemView->EmblemSprite, AwayEmblemView->EmblemSprite,
                        UserDataManager::Instance()->UserData->name, result.EnemyName);
    MatchResultIconTween->Initialze(result.Result);

    Header->SetDifficulty(ToDifficulty(static_cast<ServerDifficulty>(match.Rank)));
    StageNameText->SetText(TextOf(ChallengeStageDatabase::Get(result.StageId).NameTk));
    MatchNameText->SetText(TextOf(match.NameTk));
    // Special stages grant rewards for single matches, not for the whole stage.
    if (IsSpecial()) RewardTitleText->SetText(TextOf("CHALLENGE_SP_REWARD_FRAME_TEXT"));
}

// Shows the levels and the experience of the club and the footballers as they were before the match.
void ChallengeResultController::ShowExp() {
    const auto& result = *DeliverydData;
    ClubName->SetText(UserDataManager::Instance()->UserData->name);
    ClubExpView->Initialze({.Level = result.UserLevel,
                            .Exp = result.UserExp,
                            .MaxLevel = static_cast<int>(ClubDatabase::GetAll().size()),
                            .RequiredExp = &ClubDatabase::GetLevelExp});

    if (!result.MatchData) return;
    const auto& players = result.IsHome ? result.MatchData->home_players : result.MatchData->away_players;
    const int footballerExp = CorrectExpPointFromMatchResult(match.Exp, result.Result);
    FootballerExpListController->SetUp(result.UserFootballers, players, footballerExp);
}

// Shows the missions. Missions completed for the first time are marked as new.
void ChallengeResultController::ShowMissions(const Reply& reply) {
    ChallengeResultBonusBadgeView::Flags achieved{};
    const auto entry = std::ranges::find(reply->user_challenge_matches, DeliverydData->MatchId,
                                         &UserChallengeMatch::challenge_match_id);
    if (entry != reply->user_challenge_matches.end()) achieved = (*entry)->AchievedMissions();

    const auto types = ChallengeMasterHelper::GetMissionTypes(match);
    ChallengeResultBonusBadgeView::Flags isNew{};
    std::vector<ChallengeLists::BonusData> newMissions;
    for (std::size_t i = 0; i < achieved.size(); ++i) {
        if (types[i] <= 0) BadgeView->HideSlot(i);  // no mission in this slot
        isNew[i] = achieved[i] && !DeliverydData->ClearFlags[i];
        if (!isNew[i]) continue;
        const int missionNo = static_cast<int>(i) + 1;
        newMissions.push_back(
            {.IsAchieve = true, .BonusType = ChallengeMasterHelper().GetMatchMissionName(match, missionNo)});
    }
    BadgeView->Initialze(achieved, isNew, newMissions);
}

// Returns the rewards earned in the match. An ordinary stage grants rewards when it is cleared for the first
// time. For special stages, the server sends the rewards of each match.
List<RewardMasterData> ChallengeResultController::RewardsToShow(const Reply& reply) const {
    if (IsSpecial()) return DeliverydData->ObtainedRewardDatas;
    if (!IsFirstClear(reply)) return Empty;
    const auto stage = ChallengeStageDatabase::Get(DeliverydData->StageId);
    return ChallengeLists::RewardsOf(IsNormal() ? stage.ClearRewardIdNormal : stage.ClearRewardIdHard);
}

bool ChallengeResultController::IsFirstClear(const Reply& reply) const {
    if (DeliverydData->StageClearState == ClearState::Cleared) return false;
    const auto stage = std::ranges::find(reply->user_challenge_stages, DeliverydData->StageId,
                                         &UserChallengeStage::challenge_stage_id);
    if (stage == reply->user_challenge_stages.end()) return false;
    const int state = IsNormal() ? (*stage)->state_normal : (*stage)->state_hard;
    return state == static_cast<int>(ServerClearState::Cleared);
}

// Plays the animations one after another. If one takes too long, the next starts anyway. Finally enables the
// OK button, even if the footballers' animations are still running.
engine::Routine ChallengeResultController::UpdataAnimation() {
    MatchResultIconTween->StartAnimation();
    co_await engine::Until([this] { return MatchResultIconTween->IsEndAnim(); });

    // The number of level-ups only determines the speed, so it is calculated from the base experience.
    const int clubExp = CorrectExpPointFromMatchResult(match.UserExp, DeliverydData->Result);
    const int clubLevelUps = ClubExpView->Growth().LevelUpCount(match.UserExp);
    auto club = StartRoutine(ClubExpView->StartAddExp(clubExp, clubLevelUps));
    co_await WaitAtMost(club, AnimationTimeOut);

    auto badges = StartRoutine(BadgeView->PlayAnimation());
    co_await WaitAtMost(badges, AnimationTimeOut);

    auto rewards = StartRoutine(FadeInRewards());
    co_await WaitAtMost(rewards, AnimationTimeOut);

    auto footballers = StartRoutine(FootballerExpListController->StartLevelUpAnimation());
    co_await WaitAtMost(footballers, 2 * AnimationTimeOut);

    for (const auto& animation : {club, badges, rewards}) co_await engine::WhenEnded(animation);
    OkButton->SetInteractable(true);
}

// Fades in the rewards one after another, over a total of one second.
engine::Routine ChallengeResultController::FadeInRewards() {
    if (rewardCells.empty()) co_return;
    const float secondsPerReward = 1 / static_cast<float>(rewardCells.size());
    for (const auto& cell : rewardCells) {
        float time = 0;
        while (time < secondsPerReward) {
            time += engine::Time::Delta();
            cell->Get<engine::CanvasGroup>()->SetAlpha(std::min(time / secondsPerReward, 1.0f));
            co_await engine::NextFrame();
        }
    }
}

void ChallengeResultController::OnClickOkButton() {
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Challenge);
}

REGISTER_COMPONENT(ChallengeResultController)

}  // namespace game
