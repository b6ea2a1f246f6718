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
    for (; routine.IsRunning() && seconds > 0; seconds -= engine::Time::Delta()) co_await engine::NextFrame();
}

}  // namespace

int ChallengeResultController::CorrectExpPointFromMatchResult(int baseExp, ResultType result) {
    static constexpr const char* keys[] = {"CHALLENGE_EXP_FACTOR_WIN", "CHALLENGE_EXP_FACTOR_LOSE",
                                           "CHALLENGE_EXP_FACTOR_DRAW"};
    const auto row = ConfigDatabase::TryGet(keys[static_cast<int>(result)]);
    const float factor = row ? std::strtof(row->Value.c_str(), nullptr) : 100;
    return static_cast<int>(std::ceil(static_cast<float>(baseExp) * (factor / 100)));
}

engine::Routine ChallengeResultController::OnStart() {
    auto scenes = GameSceneManager::Instance();
    auto header = CommonHeaderController::Instance();
    header->UpdateHeaderDate();
    header->SetupHeaderInvisibleAndBackground(true, nullptr, false);
    DeliverydData = scenes->GetDeliveryData<ChallengeResultDeliveryData>();
    if (!DeliverydData) DeliverydData = std::make_shared<ChallengeResultDeliveryData>();
    SoundLoadHelper::ChallnegeResultSoundLoad();

    // If a request fails, the screen stays hidden, and an error dialog returns the player to the title
    // screen.
    auto mode = co_await ChallengeModeMessageController::GetUserApi();
    if (!mode) co_return;
    if (!co_await UserFootballerManager::Instance()->GetAllUserFootballersAPI()) co_return;
    co_await GameManager::Instance()->GetRewardApi();

    match = ChallengeMatchDatabase::Get(DeliverydData->MatchId);
    HomeEmblemView->SetUp(DeliverydData->HomeEmblemId, CameraSetter::DepthType::Non);
    AwayEmblemView->SetUp(DeliverydData->AwayEmblemId, CameraSetter::DepthType::Non);
    co_await engine::Until([this] { return !HomeEmblemView->IsLoading && !AwayEmblemView->IsLoading; });
    ShowMatch();
    ShowMissions(mode);
    rewardCells = Rewards->Show(RewardsToShow(mode));
    BonusView->SetActive(!rewardCells.empty());
    for (const auto& cell : rewardCells) cell->Get<engine::CanvasGroup>()->SetAlpha(0);
    scenes->ClearHistories();

    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    co_await SceneBase::OnStart();
    LoadingScope loading(LoadingScope::Kind::Lock);
    co_await engine::Seconds(0.5f);
    co_await UpdataAnimation();
}

engine::Routine ChallengeResultController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {UpperBlock}, {LeftBlock}, {RightBlock}, {}, nullptr,
                                                true);
}

// Shows the clubs and the score. The player's club is always on the left, even after an away match.
void ChallengeResultController::ShowMatch() {
    const auto& result = *DeliverydData;
    const std::string club = UserDataManager::Instance()->UserData->name;
    ScoreView->Initialze(result.IsHome ? result.HomeScore : result.AwayScore,
                         result.IsHome ? result.AwayScore : result.HomeScore);
    TeamView->Initialze(HomeEmblemView->EmblemSprite, AwayEmblemView->EmblemSprite, club, result.EnemyName, 0,
                        0);
    MatchResultIconTween->Initialze(result.Result);
    Header->SetDifficulty(IsSpecial() ? Difficulty::Sp : static_cast<Difficulty>(match.Rank - 1));
    StageNameText->SetText(TextOf(ChallengeStageDatabase::Get(result.StageId).NameTk));
    MatchNameText->SetText(TextOf(match.NameTk));

    ClubName->SetText(club);
    ClubExpView->Initialze({.Level = result.UserLevel,
                            .Exp = result.UserExp,
                            .MaxLevel = static_cast<int>(ClubDatabase::GetAll().size()),
                            .RequiredExp = &ClubDatabase::GetLevelExp});
    if (!result.MatchData) return;
    FootballerExpListController->SetUp(
        result.UserFootballers,
        result.IsHome ? result.MatchData->home_players : result.MatchData->away_players,
        CorrectExpPointFromMatchResult(match.Exp, result.Result));
}

// Shows the missions. Missions completed for the first time are marked as new.
void ChallengeResultController::ShowMissions(const Mode& mode) {
    ChallengeResultBonusBadgeView::Flags achieved{}, isNew{};
    std::vector<ChallengeLists::BonusData> newMissions;
    const auto entry = std::ranges::find_if(mode->user_challenge_matches, [this](const auto& each) {
        return each->challenge_match_id == DeliverydData->MatchId;
    });
    if (entry != mode->user_challenge_matches.end()) achieved = (*entry)->AchievedMissions();
    const auto missions = ChallengeMasterHelper::GetMissionTypes(match);
    for (std::size_t i = 0; i < achieved.size(); ++i) {
        if (missions[i] <= 0) BadgeView->HideSlot(i);  // no mission in this slot
        isNew[i] = achieved[i] && !DeliverydData->ClearFlags[i];
        if (isNew[i])
            newMissions.push_back(
                {true, ChallengeMasterHelper().GetMatchMissionName(match, static_cast<int>(i) + 1)});
    }
    BadgeView->Initialze(achieved, isNew, newMissions);
}

// Returns the rewards earned in the match. An ordinary stage grants rewards when it is cleared for the first
// time. For special stages, the server sends the rewards of each match.
List<RewardMasterData> ChallengeResultController::RewardsToShow(const Mode& mode) const {
    if (IsSpecial()) return DeliverydData->ObtainedRewardDatas;
    if (!IsFirstClear(mode)) return Empty;
    const auto stage = ChallengeStageDatabase::Get(DeliverydData->StageId);
    return ChallengeLists::RewardsOf(match.Rank == static_cast<int>(ServerDifficulty::Normal)
                                         ? stage.ClearRewardIdNormal
                                         : stage.ClearRewardIdHard);
}

bool ChallengeResultController::IsFirstClear(const Mode& mode) const {
    if (DeliverydData->StageClearState == ClearState::Cleared) return false;
    for (const auto& stage : mode->user_challenge_stages)
        if (stage->challenge_stage_id == DeliverydData->StageId)
            return (match.Rank == static_cast<int>(ServerDifficulty::Normal)
                        ? stage->state_normal
                        : stage->state_hard) == static_cast<int>(ServerClearState::Cleared);
    return false;
}

// Plays the animations one after another. If one takes too long, the next starts anyway. Finally enables the
// OK button, even if the footballers' animations are still running.
engine::Routine ChallengeResultController::UpdataAnimation() {
    MatchResultIconTween->StartAnimation();
    co_await engine::Until([this] { return MatchResultIconTween->IsEndAnim(); });
    auto club = StartRoutine(
        ClubExpView->StartAddExp(CorrectExpPointFromMatchResult(match.UserExp, DeliverydData->Result),
                                 ClubExpView->Growth().LevelUpCount(match.UserExp)));
    co_await WaitAtMost(club, AnimationTimeOut);
    auto badges = StartRoutine(BadgeView->PlayAnimation());
    co_await WaitAtMost(badges, AnimationTimeOut);
    auto rewards = StartRoutine(FadeInRewards());
    co_await WaitAtMost(rewards, AnimationTimeOut);
    auto footballers = StartRoutine(FootballerExpListController->StartLevelUpAnimation());
    co_await WaitAtMost(footballers, 2 * AnimationTimeOut);
    for (const auto& step : {club, badges, rewards}) co_await engine::WhenEnded(step);
    OkButton->SetInteractable(true);
}

// Fades in the rewards one after another, over a total of one second.
engine::Routine ChallengeResultController::FadeInRewards() {
    const float secondsPerReward = 1 / static_cast<float>(std::max<std::size_t>(rewardCells.size(), 1));
    for (const auto& cell : rewardCells)
        for (float time = 0; time < secondsPerReward;) {
            time += engine::Time::Delta();
            cell->Get<engine::CanvasGroup>()->SetAlpha(std::min(time / secondsPerReward, 1.0f));
            co_await engine::NextFrame();
        }
}

void ChallengeResultController::OnClickOkButton() {
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Challenge, nullptr, false, true, false);
}

REGISTER_COMPONENT(ChallengeResultController)

}  // namespace game
