#include "game/home/HomeSceneController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/competitions/ChampionshipMatchLists.h"
#include "game/competitions/challenge/ChallengeLists.h"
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

// Returns null if there is no next match, or if it is missing from the master table.
std::shared_ptr<UserChallengeMatch> NextChallengeMatch(const HomeSceneController::HomeInfo& info) {
    const auto match = info.user_info_list ? info.user_info_list->next_challenge_match : nullptr;
    const bool isKnown = match && ChallengeMatchDatabase::Get(match->challenge_match_id).Id != 0;
    return isKnown ? match : nullptr;
}

// Returns false if the player has hidden the news for today, or if the server has disabled them.
bool ShouldShowNews() {
    const bool isHiddenToday =
        SaveDataUtility::GetInt("NewsOneDayCheck") != 0 && GameManager::Instance()->LoginIntervalDays < 1;
    return !isHiddenToday && ConfigDatabase::GetConfigKeyInt("DISABLE_NEWS_DIALOG_FEATURE") != 1;
}

}  // namespace

engine::Routine HomeSceneController::OnStart() {
    TutorialManager::Instance()->MaskRectTransforms = TutorialAnchors;
    constexpr bool backgroundVisible = true, footerVisible = true, backEnable = false;
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(backgroundVisible, Background,
                                                                        footerVisible, backEnable);
    SoundLoadHelper::HomeSoundLoad();

    // If a request fails, the screen stays hidden, and an error dialog returns the player to the title
    // screen.
    if (!co_await FetchClub()) co_return;
    if (!co_await GetHomeInfoList()) co_return;

    StartRoutine(GetSeasonList());
    co_await SceneBase::OnStart();

    if (!co_await ShowNotices()) co_return;
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::Home, TutorialType::Sub);
}

// Fetches the club's footballers, squads and items, and shows its captain and the notification badges.
engine::Task<bool> HomeSceneController::FetchClub() {
    auto teams = TeamManager::Instance();
    if (!co_await UserFootballerManager::Instance()->GetAllUserFootballersAPI()) co_return false;
    if (!co_await teams->GetAllTeamAPI()) co_return false;

    for (TeamType type : tabTeams)
        co_await CaptainFootballerController->MakeFootballerModel(teams->GetCaptainFootballer(type), type);
    CaptainFootballerController->SetCaptainModel(TeamType::Championship);

    co_await UserDataManager::Instance()->GetItemlistData();  // the screen can open without the items
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    co_return co_await UpdateBadges();
}

engine::Task<bool> HomeSceneController::UpdateBadges() {
    auto player = UserDataManager::Instance();
    if (!co_await player->GetPresentNowReadNum()) co_return false;
    if (!co_await player->GetFriendUnauthorizedNum()) co_return false;

    auto badges = HomeBadgeInfo::Instance();
    PresentBadge->Show(badges->PresentBoxNotGetNum);
    FriendBadge->Show(badges->FriendsUnauthorizedNum);
    ExchangeBadge->Show(badges->NowExchangeNum);
    co_return true;
}

// Fetches the data for this screen, and shows the banners and the scrolling messages in the footer. The next
// challenge match appears together with the championship (see GetSeasonList).
engine::Task<bool> HomeSceneController::GetHomeInfoList() {
    auto message = MessageGetHomeInfo::New({.language_id = TextManager::Instance().NowLangauage});
    co_await message->Send();
    const auto info = message->ReceiveData();
    if (!info) co_return false;
    homeInfo = info;
    NextChallengeMatchInfo = NextChallengeMatch(*info);

    // Remove the previous messages, even if there are no new ones. The championship screen displays
    // MarqueeTextList.
    CommonHeaderController::Instance()->ClearFooterMessage();
    GameManager::Instance()->MarqueeTextList.clear();
    StartFooterMove(info->marquee_list);
    StartRoutine(LoadBanner(info->home_banners));
    co_return true;
}

// Shows the news, the login bonus and other notices, one after another. Returns false if a request fails. In
// this case, an error dialog returns the player to the title screen.
engine::Task<bool> HomeSceneController::ShowNotices() {
    auto game = GameManager::Instance();
    const bool hasJustLoggedIn = game->IsLogin;
    game->IsLogin = false;

    if (hasJustLoggedIn && ShouldShowNews()) co_await NewsDialog::Generate()->Show();
    GameSceneManager::Instance()->ClearHistories();
    if (hasJustLoggedIn) co_await ShowLoginBonus();
    if (!co_await SetupChampionshipResult()) co_return false;

    // Clubs are excluded from the championship if their owner hasn't logged in for a long time.
    int exclusionDays = ConfigDatabase::GetConfigKeyInt("CS_USER_EXCLUSION_NEEDED_NOT_LOGIN_DAYS");
    if (game->IsExclusionNoticeDue && game->LoginIntervalDays >= exclusionDays)
        co_await CommonDialog::ShowMessage(TextOf("HOME_CHAMPIONSHIP_EXCLUSION_TEXT"));

    StartRoutine(PurchaserManager::Instance()->ShowNotifyRestoreDialog());
    co_return true;
}

// Shows one login bonus each time the game is started.
engine::Routine HomeSceneController::ShowLoginBonus() {
    auto game = GameManager::Instance();
    const auto& bonuses = game->LoginBonusDataList();
    if (game->LoginBounsIsGet || !bonuses || bonuses->empty()) co_return;

    co_await LoginBonusDialog::Generate(MostImportantBonus(*bonuses))->Show();
    game->LoginBounsIsGet = true;
}

engine::Routine HomeSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {.lefts = {LeftBlock}, .rights = {RightBlock}});
}

void HomeSceneController::OnButton(int destination) {
    const auto button = static_cast<HomeButton>(destination);
    if (button == HomeButton::ChallengeSquad) {
        StartRoutine(SetAndGoChallengeSquadScene());
    } else if (button == HomeButton::ChampionshipSquad) {
        const bool hasJoined = championshipState != ChampionshipState::NotJoin;
        StartRoutine(hasJoined ? SetAndGoChampionshipSquadScene(NextChampionshipMatchTime)
                               : JoinTournament());
    } else {
        const auto scene = scenesByButton.find(button);
        if (scene != scenesByButton.end()) GameSceneManager::Instance()->ChangeScene(scene->second);
    }
}

// Opens the squad screen to prepare for the next challenge match.
engine::Routine HomeSceneController::SetAndGoChallengeSquadScene() {
    LoadingScope loading;
    if (!NextChallengeMatchInfo) co_return;
    auto reply = co_await ChallengeModeMessageController::GetUserApi();
    if (reply) ChallengeOpponent::ChooseAndShowSquad(reply, NextChallengeMatchInfo, ClearState::Other);
}

void HomeSceneController::ShowChallenge() {
    ChallengeStateView->SetActive(NextChallengeMatchInfo != nullptr);
    if (!NextChallengeMatchInfo) return ChallengePanel->ShowMessage(TextOf("HOME_CHALLENGE_NOTHING"));

    const auto match = ChallengeMatchDatabase::Get(NextChallengeMatchInfo->challenge_match_id);
    ChallengePanel->ShowMatch(TextOf(ChallengeStageDatabase::Get(match.ChallengeStageId).NameTk),
                              TextOf(match.NameTk));
    ChallengeDifficulty->SetDifficulty(ToDifficulty(static_cast<ServerDifficulty>(match.Rank)));
    ChallengeActionPointText->SetText(TextOf("COMMON_MINUS", match.ActionPoint));
    ShowChallengeMissions(match);
    ShowChallengeClubs(match, homeInfo->user_info_list->opponent_ovr);
}

void HomeSceneController::ShowChallengeMissions(const ChallengeMatchMaster& match) {
    const auto types = ChallengeMasterHelper::GetMissionTypes(match);
    const int states[] = {NextChallengeMatchInfo->mission_1_state, NextChallengeMatchInfo->mission_2_state,
                          NextChallengeMatchInfo->mission_3_state};
    const std::size_t lastSprite = ChallengeMissionSprites.size() - 1;
    for (std::size_t i = 0; i < ChallengeMissionImages.size(); ++i) {
        const std::size_t sprite = std::min(static_cast<std::size_t>(states[i]), lastSprite);
        ChallengeMissionImages[i]->SetEnabled(types[i] > 0);
        ChallengeMissionImages[i]->SetSprite(ChallengeMissionSprites[sprite]);
    }
}

void HomeSceneController::ShowChallengeClubs(const ChallengeMatchMaster& match, int opponentPower) {
    HomeMatchPanel::Club ownClub;
    if (const auto player = UserDataManager::Instance()->UserData) {
        ownClub.name = player->name;
        ownClub.emblemId = ItemDatabaseExtention::GetUserDataEmblemId(*player);
    }
    if (const auto team = TeamManager::Instance()->GetCurrentTeam(TeamType::Challenge))
        ownClub.ovr = TeamManager::Instance()->GetTeamTotalPowerByTeam(*team);

    const HomeMatchPanel::Club opponent{
        .name = TextOf(match.TeamNameTk), .emblemId = match.EmblemId, .ovr = opponentPower};
    using Side = HomeMatchPanel::Side;
    ChallengePanel->ShowClub(match.IsHome ? Side::Home : Side::Away, ownClub);
    ChallengePanel->ShowClub(match.IsHome ? Side::Away : Side::Home, opponent);
}

void HomeSceneController::OnCategoryChanged(engine::Ptr<SwitchSet> switchSet) {
    const ExpirationType previousTab = currentTab;
    currentTab = static_cast<ExpirationType>(switchSet->GetActive());
    CaptainFootballerController->SelectCaptainModel(tabTeams[static_cast<std::size_t>(currentTab)]);
    ShowMatchButtons();
    StartRoutine(StartEnter(previousTab, currentTab));
}

// Slides the panels of the old tab out of the screen and those of the new tab in. The old panels stay
// active but invisible, so they must not receive touches.
engine::Routine HomeSceneController::StartEnter(ExpirationType oldTab, ExpirationType newTab) {
    LoadingScope loading(LoadingScope::Kind::Lock);
    auto blocksOf = [this](ExpirationType tab) {
        const auto index = static_cast<std::size_t>(tab);
        return MenuDirection::Blocks{MatchViewBlockList[index], MatchViewBlockListUnder[index]};
    };
    const MenuDirection::Blocks oldBlocks = blocksOf(oldTab), newBlocks = blocksOf(newTab);

    for (const auto& block : oldBlocks) block->Get<engine::CanvasGroup>()->SetBlocksTouches(false);
    for (const auto& block : newBlocks) block->Get<engine::CanvasGroup>()->SetBlocksTouches(true);
    constexpr bool out = false, in = true;
    co_await MenuDirection::EnterScreenByMoving(this, {.rights = oldBlocks}, out);
    co_await MenuDirection::EnterScreenByMoving(this, {.rights = newBlocks}, in);
}

REGISTER_COMPONENT(HomeSceneController)

}  // namespace game
