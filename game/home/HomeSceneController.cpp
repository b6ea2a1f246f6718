#include "game/home/HomeSceneController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/competitions/ChampionshipMatchLists.h"
#include "game/competitions/challenge/ChallengeOpponent.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/delivery/SquadDeliveryData.h"
#include "game/home/bonus/LoginBonusDialog.h"
#include "game/masterdata/competition/ChallengeMasterHelper.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/club/HomeBadgeInfo.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/recruit/RecruitMarquee.h"
#include "game/settings/pages/NewsDialog.h"
#include "game/shop/PurchaserManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

constexpr TeamType tabTeams[] = {TeamType::Championship, TeamType::Challenge, TeamType::Event};

using HomeButton = HomeSceneController::ButtonTypeInHomeScene;
const std::map<HomeButton, GameSceneName> scenesByButton = {
    {HomeButton::PresentList, GameSceneName::PresentList},
    {HomeButton::Mail, GameSceneName::Mail},
    {HomeButton::Challenge, GameSceneName::Challenge},
    {HomeButton::Championship, GameSceneName::Championship},
    {HomeButton::Events, GameSceneName::Events},
    {HomeButton::Scout, GameSceneName::Scout},
    {HomeButton::Friends, GameSceneName::Friends},
    {HomeButton::Exchange, GameSceneName::Exchange},
    {HomeButton::ChampionshipStandings, GameSceneName::ChampionshipStandings},
};

}  // namespace

engine::Routine HomeSceneController::OnStart() {
    TutorialManager::Instance()->MaskRectTransforms = TutorialAnchors;
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(true, Background, true, false);
    SoundLoadHelper::HomeSoundLoad();
    // If a request fails, the screen stays hidden, and an error dialog returns the player to the title
    // screen.
    if (!co_await FetchClub()) co_return;
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    if (!co_await GetHomeInfoList()) co_return;
    // New clubs start on the challenge tab, because they can't play in the championship yet. The home screen
    // tutorial also starts on this tab.
    const auto tutorials = TutorialManager::Instance();
    if (!HasRequiredLevelToJoin() ||
        (tutorials->HasTexts(TutorialID::Home) && tutorials->IsDue(TutorialID::Home)))
        SelectInitialTab(ExpirationType::Challenge);
    StartRoutine(KeepChampionshipPanelUpdated());
    co_await SceneBase::OnStart();

    if (!co_await ShowNotices()) co_return;
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::Home, TutorialType::Sub);
}

engine::Task<bool> HomeSceneController::FetchClub() {
    auto player = UserDataManager::Instance();
    if (!co_await UserFootballerManager::Instance()->GetAllUserFootballersAPI()) co_return false;
    if (!co_await TeamManager::Instance()->GetAllTeamAPI()) co_return false;
    for (TeamType type : tabTeams)
        co_await CaptainFootballerController->MakeFootballerModel(
            TeamManager::Instance()->GetCaptainFootballer(type), type);
    CaptainFootballerController->SetCaptainModel(TeamType::Championship);
    co_return co_await player->GetItemlistData() && co_await ShowBadges();
}

engine::Task<bool> HomeSceneController::ShowBadges() {
    auto player = UserDataManager::Instance();
    if (!co_await player->GetPresentNowReadNum()) co_return false;
    if (!co_await player->GetFriendUnauthorizedNum()) co_return false;
    auto badges = HomeBadgeInfo::Instance();
    PresentBadge->Show(badges->PresentBoxNotGetNum);
    FriendBadge->Show(badges->FriendsUnauthorizedNum);
    ExchangeBadge->Show(badges->NowExchangeNum);
    co_return true;
}

engine::Task<bool> HomeSceneController::GetHomeInfoList() {
    auto message = MessageGetHomeInfo::New({.language_id = TextManager::Instance().NowLangauage});
    co_await message->Send();
    auto info = message->ReceiveData();
    if (!info) co_return false;
    StartFooterMove(info->marquee_list);
    ShowChallenge(*info);
    StartRoutine(LoadBanner(info->home_banners));
    co_return true;
}

// Shows the news, the login bonus and other notices, one after another. Returns false if a request fails. In
// this case, an error dialog returns the player to the title screen.
engine::Task<bool> HomeSceneController::ShowNotices() {
    auto game = GameManager::Instance();
    const bool hasJustLoggedIn = std::exchange(game->IsLogin, false);
    const bool isNewsHidden = SaveDataUtility::GetInt("NewsOneDayCheck") != 0 && game->LoginIntervalDays < 1;
    if (hasJustLoggedIn && !isNewsHidden &&
        ConfigDatabase::GetConfigKeyInt("DISABLE_NEWS_DIALOG_FEATURE") != 1)
        co_await NewsDialog::Generate()->Show();
    GameSceneManager::Instance()->ClearHistories();
    co_await ShowLoginBonus();
    if (!co_await SetupChampionshipResult()) co_return false;

    // Clubs are excluded from the championship if their owner hasn't logged in for a long time. Only mention
    // this right after the login, because the club may have rejoined by the next time this screen opens.
    int exclusionDays = ConfigDatabase::GetConfigKeyInt("CS_USER_EXCLUSION_NEEDED_NOT_LOGIN_DAYS");
    if (hasJustLoggedIn && game->LoginIntervalDays >= exclusionDays)
        co_await CommonDialog::ShowMessage(TextOf("HOME_CHAMPIONSHIP_EXCLUSION_TEXT"));
    co_await PurchaserManager::Instance()->ShowNotifyRestoreDialog();
    co_return true;
}

// Shows one login bonus each time the game is started. If the player leaves the screen before closing the
// dialog, the bonus is shown again the next time the home screen opens.
engine::Routine HomeSceneController::ShowLoginBonus() {
    auto game = GameManager::Instance();
    if (game->LoginBounsIsGet || !game->LoginBonusDataList() || game->LoginBonusDataList()->empty())
        co_return;
    auto first = std::ranges::min_element(*game->LoginBonusDataList(), {}, [](const auto& bonus) {
        return std::pair(bonus->login_bonus->login_bonus_type, -bonus->login_bonus->priority);
    });
    co_await LoginBonusDialog::Generate(**first)->Show();
    game->LoginBounsIsGet = true;
}

engine::Routine HomeSceneController::OnEntranceDirection() {
    co_await SceneBase::OnEntranceDirection();  // the screen fades in while both side panels slide in
    co_await MenuDirection::EnterScreenByMoving(this, {}, {LeftBlock}, {RightBlock}, {}, nullptr, true);
}

void HomeSceneController::OnButton(int destination) {
    auto button = static_cast<ButtonTypeInHomeScene>(destination);
    if (auto scene = scenesByButton.find(button); scene != scenesByButton.end())
        GameSceneManager::Instance()->ChangeScene(scene->second, nullptr, false, true, false);
    else if (button == ButtonTypeInHomeScene::ChallengeSquad)
        StartRoutine(SetAndGoChallengeSquadScene());
    else if (button == ButtonTypeInHomeScene::ChampionshipSquad)
        StartRoutine(championshipState == ChampionshipState::NotJoin
                         ? JoinTournament()
                         : SetAndGoChampionshipSquadScene(NextChampionshipMatchTime));
}

// Opens the squad screen to prepare for the next challenge match.
engine::Routine HomeSceneController::SetAndGoChallengeSquadScene() {
    LoadingScope loading;
    if (!NextChallengeMatchInfo) co_return;
    auto mode = co_await ChallengeModeMessageController::GetUserApi();
    if (mode) ChallengeOpponent::ChooseAndShowSquad(mode, NextChallengeMatchInfo, ClearState::Other);
}

// Fills the challenge panel with the next challenge match.
void HomeSceneController::ShowChallenge(const HomeInfo& info) {
    NextChallengeMatchInfo = info.user_info_list ? info.user_info_list->next_challenge_match : nullptr;
    ChallengeMatchMaster match;
    if (NextChallengeMatchInfo)
        match = ChallengeMatchDatabase::Get(NextChallengeMatchInfo->challenge_match_id);
    if (match.Id == 0) NextChallengeMatchInfo = nullptr;  // the match is missing from the master table
    ChallengeSquadButton->SetActive(NextChallengeMatchInfo != nullptr);
    ChallengeStateView->SetActive(NextChallengeMatchInfo != nullptr);
    if (!NextChallengeMatchInfo) return ChallengePanel->ShowMessage(TextOf("HOME_CHALLENGE_NOTHING"));

    ChallengePanel->ShowMatch(TextOf(ChallengeStageDatabase::Get(match.ChallengeStageId).NameTk),
                              TextOf(match.NameTk));
    ChallengeDifficulty->SetDifficulty(static_cast<Difficulty>(match.Rank - 1));
    ChallengeActionPointText->SetText(TextOf("COMMON_MINUS", match.ActionPoint));
    const int missions[] = {NextChallengeMatchInfo->mission_1_state, NextChallengeMatchInfo->mission_2_state,
                            NextChallengeMatchInfo->mission_3_state};
    const auto types = ChallengeMasterHelper::GetMissionTypes(match);
    for (std::size_t i = 0; i < ChallengeMissionImages.size(); ++i) {
        ChallengeMissionImages[i]->SetEnabled(types[i] > 0);
        auto state = std::clamp<std::size_t>(static_cast<std::size_t>(missions[i]), 0,
                                             ChallengeMissionSprites.size() - 1);
        ChallengeMissionImages[i]->SetSprite(ChallengeMissionSprites[state]);
    }

    HomeMatchPanel::Club own;
    if (auto player = UserDataManager::Instance()->UserData) {
        own.name = player->name;
        own.emblemId = ItemDatabaseExtention::GetUserDataEmblemId(*player);
    }
    if (auto team = TeamManager::Instance()->GetCurrentTeam(TeamType::Challenge))
        own.ovr = TeamManager::Instance()->GetTeamTotalPowerByTeam(*team);
    HomeMatchPanel::Club opponent{TextOf(match.TeamNameTk), match.EmblemId, info.user_info_list->opponent_ovr,
                                  ""};
    using Side = HomeMatchPanel::Side;
    ChallengePanel->ShowClub(match.IsHome ? Side::Home : Side::Away, own);
    ChallengePanel->ShowClub(match.IsHome ? Side::Away : Side::Home, opponent);
}

// Selects the initial tab without an animation, because the screen isn't visible yet.
void HomeSceneController::SelectInitialTab(ExpirationType tab) {
    currentTab = tab;
    SelectExpirationArea->SetActive(static_cast<int>(tab));
    CaptainFootballerController->SetCaptainModel(tabTeams[static_cast<std::size_t>(tab)]);
    for (const auto& list : {MatchViewBlockList, MatchViewBlockListUnder})
        for (std::size_t i = 0; i < list.size(); ++i) {
            const bool isOpen = i == static_cast<std::size_t>(tab);
            list[i]->Get<engine::CanvasGroup>()->SetAlpha(isOpen ? 1 : 0);
            list[i]->Get<engine::CanvasGroup>()->SetBlocksTouches(isOpen);
        }
}

void HomeSceneController::OnCategoryChanged(engine::Ptr<SwitchSet> switchSet) {
    auto tab = static_cast<ExpirationType>(switchSet->GetActive());
    CaptainFootballerController->SelectCaptainModel(tabTeams[switchSet->GetActive()]);
    StartRoutine(StartEnter(std::exchange(currentTab, tab), tab));
}

// Slides the panels of the old tab out of the screen and those of the new tab in. The old panels stay
// active but invisible, so they must not receive touches.
engine::Routine HomeSceneController::StartEnter(ExpirationType from, ExpirationType to) {
    LoadingScope loading(LoadingScope::Kind::Lock);
    auto blocks = [this](ExpirationType tab) {
        auto index = static_cast<std::size_t>(tab);
        return MenuDirection::Blocks{MatchViewBlockList[index], MatchViewBlockListUnder[index]};
    };
    for (const auto& [tab, takesTouches] : {std::pair(from, false), std::pair(to, true)})
        for (const auto& block : blocks(tab))
            block->Get<engine::CanvasGroup>()->SetBlocksTouches(takesTouches);
    co_await MenuDirection::EnterScreenByMoving(this, {}, {}, blocks(from), {}, nullptr, false);
    co_await MenuDirection::EnterScreenByMoving(this, {}, {}, blocks(to), {}, nullptr, true);
}

REGISTER_COMPONENT(HomeSceneController)

}  // namespace game
