/*
 * Fetches a club's profile and displays its data, honours, captain and an action button that
 * depends on the friend status. The profile stays in a member that the button handlers read later,
 * while its squad also goes into shared managers, which must be filled before anything that looks
 * up footballers runs. After a successful friend action the button offers the next action without
 * reloading; after a refusal the status is fetched again. The other buttons hand the profile's
 * data to the next screen.
 */
#include "game/social/ClubProfileSceneController.h"

#include <utility>

#include "engine/core/Register.h"
#include "game/cards/CardName.h"
#include "game/cards/CommonDisplay.h"
#include "game/cards/IconManager.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/delivery/ClubProfileDeliveryData.h"
#include "game/delivery/SquadDeliveryData.h"
#include "game/masterdata/competition/ClubDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/social/FriendActions.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

constexpr CameraSetter::DepthType sameLayer = CameraSetter::DepthType::Non;

// Returns the ID of the club to display: the club selected on the previous screen, otherwise the club that
// this screen displayed last, otherwise the player's own club.
int DisplayedUserID() {
    auto scenes = GameSceneManager::Instance();
    auto club = scenes->GetDeliveryData<ClubProfileDeliveryData>();
    // The cast yields null if nothing was deposited or if the data belongs to another kind of
    // screen. Both cases lead to the player's own club.
    if (!club) club = std::dynamic_pointer_cast<ClubProfileDeliveryData>(scenes->GetDepositedData());
    return club ? club->UserID : UserDataManager::Instance()->UserData->id;
}

using ButtonType = ClubProfileSceneController::ButtonType;

// Returns the action that the player can take, depending on the friend status in the club's profile.
ButtonType ButtonFor(int friendState) {
    // Any other status, such as 0, means that there is no relation yet, so the player can send a
    // request.
    enum { RequestSent = 1, RequestReceived = 2, RequestAccepted = 3, Friends = 4 };
    switch (friendState) {
        case RequestSent:
            return ButtonType::Cancel;
        case RequestReceived:
            return ButtonType::Pending;
        case RequestAccepted:
        case Friends:
            return ButtonType::UnFriend;
        default:
            return ButtonType::Request;
    }
}

// Returns the trophy that a club has won with this result, if any.
std::optional<ClubAchievements::Trophy> TrophyFor(const MessageUserGetUserProfile::honors& honour) {
    // Builds a season from the single honour so that the rules in ClubAchievements apply. In a
    // division above the beginners', a league honour with ranking 2 gives LeagueSilver, and a
    // tournament honour with ranking 4 becomes league 1 with cup 4, which gives CupBronze.
    ChampionshipProfile season;
    season.division_rank = honour.division_rank;
    season.group_ranking = honour.ranking;
    // Clubs that are honoured for their tournament rank have also won their league.
    if (honour.group_type == static_cast<int>(CommonDisplay::RankingDisplayType::Tournament)) {
        season.group_ranking = 1;
        season.tournament_ranking = honour.ranking;
    }
    // The cup takes precedence over the medal. A tournament honour with ranking 5 earns no cup and
    // falls back to LeagueGold, because the league ranking was set to 1 above.
    const auto cup = ClubAchievements::CupOf(season);
    return cup ? cup : ClubAchievements::MedalOf(season);
}

// Argument for functions that read a squad. Its footballers are looked up in the displayed profile, even if
// this is the player's own.
constexpr bool isFromOwnRoster = false;

// Moves a random element of the list to `place`. The elements before this place keep theirs.
void DrawForPlace(std::size_t place, std::vector<int>& list) {
    // `place` must be less than the size of the list, so that at least one candidate remains. With
    // 10 elements and place 1 there are 9 candidates, at indices 1 to 9. The element already at
    // `place` is one of them, and drawing it changes nothing.
    const int candidates = static_cast<int>(list.size() - place);
    const auto drawn = place + static_cast<std::size_t>(Utility::RandomBelow(candidates));
    std::swap(list[place], list[drawn]);
}

// Returns the captain of a squad or, if it has none, the first footballer in its starting line-up.
std::shared_ptr<UserFootballer> FindCaptain(const UserTeam& team) {
    // Remembers the first footballer while the search goes on, since the captain may come later in
    // the line-up. Empty places are skipped, and the result is null if all of them are empty.
    std::shared_ptr<UserFootballer> first;
    for (const auto& starter : team.GetStartMemberUserFootballerList(isFromOwnRoster)) {
        if (!starter) continue;
        if (starter->id == team.user_footballer_captain_id) return starter;
        if (!first) first = starter;
    }
    return first;
}

}  // namespace

engine::Routine ClubProfileSceneController::OnStart() {
    auto header = CommonHeaderController::Instance();
    header->SetupHeaderVisibleAndBackground();
    const int userID = DisplayedUserID();
    header->MoveSceneUserId = userID;  // the next screen's back button returns to this club
    // If the profile cannot be loaded, neither the base class's start nor the tutorial runs.
    if (!co_await ApiGetUserProfile(userID)) co_return;
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_CLUBPROFILE, TutorialType::SubDialog);
}

engine::Routine ClubProfileSceneController::OnEntranceDirection() {
    constexpr bool enter = true;
    // Not awaited, so the background fades in while the blocks move.
    StartRoutine(MenuDirection::EnterScreenByFade(Background, enter));
    co_await MenuDirection::EnterScreenByMoving(
        this, {.uppers = {TopBlock}, .lefts = {LeftBlock}, .rights = {RightBlock, RightButtonBlock}});
}

// Reads the fetched profile, so it must not be called before ApiGetUserProfile has succeeded.
bool ClubProfileSceneController::IsOwn() const {
    return profile->user_id == UserDataManager::Instance()->UserData->id;
}

// Returns false if either the profile or the user data is missing. In that case nothing on the
// screen has been filled in yet.
engine::Task<bool> ClubProfileSceneController::ApiGetUserProfile(int userID) {
    LoadingScope loading;
    auto message = MessageUserGetUserProfile::New({.user_id = userID});
    co_await message->Send();
    profile = message->ReceiveData();
    if (!profile) co_return false;
    // The profile is not enough: the emblem and the kit of another club's captain are taken from
    // this user data.
    co_await UserDataManager::Instance()->GetUserData(profile->user_id);
    if (!UserDataManager::Instance()->SearchUserData) co_return false;

    // The functions below and the squad screen read the squad from these managers.
    UserFootballerManager::Instance()->SearchUserAllFootbalerList = profile->user_footballer_list;
    TeamManager::Instance()->ProfileTeam = profile->user_team;

    // ShowClub also computes the squad's total power, which is why the managers are filled first.
    ShowClub();
    ShowHonours();
    co_await ShowCaptain();
    co_return true;
}

void ClubProfileSceneController::ShowClub() {
    const auto& club = *UserDataManager::Instance()->SearchUserData;
    ClubNameText->SetText(profile->name);
    ClubLevelText->SetText(TextOf("COMMON_PARAMETER_LV", profile->level));
    Emblem->SetUp(ItemDatabaseExtention::GetUserDataEmblemId(club), sameLayer);
    CSRankBadgeImage->SetUp(profile->division_rank);
    UserIDText->SetText("ID " + profile->id_game);
    ShowRecord();

    // A blank message hides the whole block instead of scrolling an empty text.
    const bool hasMessage = !Utility::IsBlank(profile->message);
    TopBlock->SetActive(hasMessage);
    constexpr bool hasBackground = false;
    if (hasMessage) CallScrollMessage->Setup({profile->message}, hasBackground);

    // Exactly one of the two panels is active: experience for the player's own club, last login
    // for another one.
    OwnProfile->SetActive(IsOwn());
    OtherProfile->SetActive(!IsOwn());
    if (IsOwn())
        ShowExp();
    else
        ShowLastLogin();
    ShowFriendState();
}

void ClubProfileSceneController::ShowRecord() {
    const auto& team = profile->user_team;
    // A club without a squad is displayed with a power of 0.
    const int power = team ? TeamManager::Instance()->GetTeamTotalPowerByTeam(*team, isFromOwnRoster) : 0;
    OverallText->SetText(std::to_string(power));
    CommonDisplay::DisplayRecord(profile->win, profile->draw, profile->lose, WinLabelText, DrawLabelText,
                                 LoseLabelText, CommonDisplay::RecordDisplayType::Short, WinTimesText,
                                 DrawTimesText, LoseTimesText);
    TotalFootballersText->SetText(std::to_string(profile->total_footballer_count));
    OverallScoreText->SetText(Utility::Separate(profile->goal));
    AllLostScoreText->SetText(Utility::Separate(profile->goal_against));
}

void ClubProfileSceneController::ShowExp() {
    // Only meaningful for the player's own club: the experience comes from the player's user data,
    // but the level comes from the displayed profile.
    const int exp = UserDataManager::Instance()->UserData->exp;
    // ShowClub displays the level, so only display the experience here.
    const bool hasMaxLevel = ClubDatabase::DisplayLevelInfo(
        nullptr, ExperiencePointText, CurrentExperiencePointBarImage, profile->level, exp);
    NextLevelLabelObject->SetActive(!hasMaxLevel);
    LevelMaxLabelObject->SetActive(hasMaxLevel);
}

void ClubProfileSceneController::ShowLastLogin() {
    // If the conversion yields no time, the current time is used, as if the club had just logged
    // in.
    const auto lastLogin = MenuUtility::ConvertServerTimeToClientTime(profile->last_login_date);
    CommonDisplay::DisplayLastLoginTime(lastLogin.value_or(MenuUtility::CurrentTime()), LastLoginTimeText);
}

void ClubProfileSceneController::ShowFriendState() {
    // The friend status is not consulted for the player's own club, which gets the edit button
    // instead.
    ShowButton(IsOwn() ? ButtonType::Edit : ButtonFor(profile->friend_state));
}

void ClubProfileSceneController::ShowHonours() {
    // Runs over the places on the screen, not over the honours. With three places and one honour,
    // the other two places are hidden; honours beyond the last place are not displayed.
    for (std::size_t i = 0; i < LeagueAreaObject.size(); ++i) {
        const auto honour = i < profile->recent_honors.size() ? profile->recent_honors[i] : nullptr;
        // An entry with group type 0 has no ranking to display and is treated like a missing one.
        const bool hasRanking = honour && honour->group_type != 0;
        LeagueAreaObject[i]->SetActive(hasRanking);
        if (!hasRanking) continue;

        const auto trophy = TrophyFor(*honour);
        // Not every ranking earns a trophy. Fifth place in a league, for instance, has none, and
        // its texts are centred.
        const auto alignment = trophy ? engine::Alignment::Left : engine::Alignment::Middle;
        const auto rankingType = static_cast<CommonDisplay::RankingDisplayType>(honour->group_type);
        Trophies[i]->Show(honour->division_rank, trophy);
        LeagueNameText[i]->SetAlign(alignment);
        LeagueNameText[i]->SetText(CommonDisplay::DivisionText(honour->division_rank));
        LeagueRankText[i]->SetAlign(alignment);
        LeagueRankText[i]->SetText(CommonDisplay::GetRankingText(honour->ranking, rankingType));
    }
}

// Displays the captain as a 3D model.
engine::Routine ClubProfileSceneController::ShowCaptain() {
    // The member is kept because OpenSettings and OutfieldCardIDs compare footballers with it
    // later. It is null if there is no squad or no starter, and then the block with the model is
    // hidden.
    captain = profile->user_team ? FindCaptain(*profile->user_team) : nullptr;
    RightBlock->SetActive(captain != nullptr);
    if (!captain) co_return;

    const FootballerMaster card = FootballerDatabase::Get(captain->footballer_id);
    constexpr bool isLongName = true;
    CardName::Show(FootballerNameText, FootballerDatabaseExtension::GetVisibleName(card, isLongName));
    UniformNumber->SetText(std::to_string(card.OrgBackNumber));
    IconManager::Instance()->ShowRarityAndAttribute(card, FootballerRarityImage, AttributeIcon,
                                                    AttributeText);
    NationalFlagImage->SetUp(captain->footballer_id, sameLayer);

    constexpr bool isCaptain = true, isSetBodyType = true;
    FootballerAppearance look;
    if (IsOwn()) {
        // OfCaptain receives no club data, unlike OfOtherUser below, so the player's kit is set in
        // the manager before the look is built.
        TeamManager::Instance()->ChangeUniformSet(*UserDataManager::Instance()->UserData, isSetBodyType);
        look = FootballerAppearance::OfCaptain(*captain);
    } else {
        const UserData& club = *UserDataManager::Instance()->SearchUserData;
        look = FootballerAppearance::OfOtherUser(club, *captain, isCaptain);
    }
    co_await FootballerController->Load(
        look, {.rotation = {0, 165, 0}, .animation = "uniform_home_wait", .loopStep = 0.1f});
}

void ClubProfileSceneController::ShowButton(ButtonType button) {
    // Stores the action that OnButtonType performs on the next press. StateButtons must be in the
    // order of ButtonType, since its indices are compared with the enum's values.
    ClickedButtonType = button;
    for (std::size_t i = 0; i < StateButtons.size(); ++i)
        StateButtons[i]->SetActive(i == static_cast<std::size_t>(button));
}

void ClubProfileSceneController::OnButton(int destination) {
    // The values 0 to 2 are the numbers that the buttons pass in. Other values do nothing.
    enum { AchievementsButton, ActionButton, SquadButton };
    if (destination == AchievementsButton) OpenAchievements();
    if (destination == ActionButton) StartRoutine(OnButtonType());
    if (destination == SquadButton) OpenSquad();
}

void ClubProfileSceneController::OpenAchievements() {
    // Passes the ID along, because the achievements screen displays the player's own club if it
    // receives none.
    auto club = std::make_shared<ClubProfileDeliveryData>();
    club->UserID = profile->user_id;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::ClubProfileAchievement, club);
}

// Performs the button's current action. Then offers the next one, unless the player has closed the answer
// with the back key.
engine::Routine ClubProfileSceneController::OnButtonType() {
    using ResponsType = FriendActions::ResponsType;
    const int userID = profile->user_id;
    FriendActions::Reply reply;
    // Applies after cancelling a request or ending a friendship: no relation remains, so a new
    // request can be sent.
    ButtonType nextAction = ButtonType::Request;
    switch (ClickedButtonType) {
        case ButtonType::Edit:
            OpenSettings();
            co_return;
        case ButtonType::Request:
            reply = co_await FriendActions::Request(userID);
            // A request can make the clubs friends at once. Then there is nothing left to cancel,
            // and the button goes straight to ending the friendship.
            nextAction = reply.areFriends ? ButtonType::UnFriend : ButtonType::Cancel;
            break;
        case ButtonType::Cancel:
            reply = co_await FriendActions::Respond(userID, ResponsType::Cancel);
            break;
        case ButtonType::Pending:
            reply = co_await FriendActions::Respond(userID, ResponsType::Accept);
            nextAction = ButtonType::UnFriend;
            break;
        case ButtonType::UnFriend:
            reply = co_await FriendActions::Break(userID);
            break;
    }

    // From here on there are three outcomes. Success shows the next action, a refusal fetches the
    // real status, and a reply that is neither leaves the button as it was.
    if (!reply.isConfirmed) co_return;
    if (reply) ShowButton(nextAction);
    if (reply.isRefused) co_await UpdateFriendState();
}

// Called when the server has refused an action, because the other club may have changed the friend status.
engine::Routine ClubProfileSceneController::UpdateFriendState() {
    LoadingScope loading;
    auto message = MessageUserGetUserProfile::New({.user_id = profile->user_id});
    co_await message->Send();
    const auto updated = message->ReceiveData();
    if (!updated) co_return;
    // Takes over only the friend status, so the rest of the profile stays consistent with what the
    // screen already displays.
    profile->friend_state = updated->friend_state;
    ShowFriendState();
}

// Opens the club settings, which display one outfield player in the home kit and another one in the away kit.
// The captain wears the home kit, unless he is a goalkeeper. The others are chosen at random.
void ClubProfileSceneController::OpenSettings() {
    // With ten outfield starters including the captain, he stays at index 0 and the second player
    // is drawn from the other nine. If the captain is a goalkeeper, the first is drawn from all
    // ten and the second from the remaining nine.
    std::vector<int> cardIDs = OutfieldCardIDs();
    auto settings = std::make_shared<ClubProfileUniformDeliveryData>();
    settings->Message = profile->message;
    // OutfieldCardIDs puts the captain first only if he is an outfield player, so comparing the
    // front element is enough. The check for an empty list must come before front().
    settings->IsCaptain = captain && !cardIDs.empty() && cardIDs.front() == captain->footballer_id;
    // With fewer than two outfield players, the settings still open, but both footballer IDs keep
    // their default values.
    if (cardIDs.size() >= 2) {
        if (!settings->IsCaptain) DrawForPlace(0, cardIDs);
        // Leaves index 0 alone, so the same place in the line-up is not chosen twice.
        DrawForPlace(1, cardIDs);
        settings->FootballerId1st = cardIDs[0];
        settings->FootballerId2nd = cardIDs[1];
    }
    GameSceneManager::Instance()->ChangeScene(GameSceneName::ClubProfileSetting, settings);
}

// Returns the card IDs of the outfield players in the starting line-up, beginning with the captain.
std::vector<int> ClubProfileSceneController::OutfieldCardIDs() const {
    std::vector<int> cardIDs;
    if (!profile->user_team) return cardIDs;
    for (const auto& starter : profile->user_team->GetStartMemberUserFootballerList(isFromOwnRoster)) {
        // Skips empty places as well as goalkeepers, so the list can be shorter than the line-up
        // or even empty.
        if (!starter || starter->GetBasePosition() == FootballerPositionType::Gk) continue;
        // Starters A, B, captain C and D give the order C, A, B, D. If the squad names no captain,
        // `captain` is the first starter, as chosen by FindCaptain.
        const auto position = starter == captain ? cardIDs.begin() : cardIDs.end();
        cardIDs.insert(position, starter->footballer_id);
    }
    return cardIDs;
}

void ClubProfileSceneController::OpenSquad() {
    // Without a squad there is nothing to open, and the button does nothing.
    if (!profile->user_team) return;

    auto squad = std::make_shared<SquadDeliveryData>();
    squad->TeamType = TeamType::Profile;
    squad->PlayerType = IsOwn() ? PlayerType::Self : PlayerType::OpponentUser;
    squad->TeamSetID = profile->user_team->team_set_id;
    // Another club's squad is handed over as a copy in the form of a match team. For the player's
    // own club, VsTeamData is not set here.
    if (!IsOwn()) {
        squad->VsTeamData = std::make_shared<MatchTeam>();
        squad->VsTeamData->CopyFromUserTeam(*profile->user_team);
    }

    // The emblem comes from the user data that was fetched together with the profile; the other
    // details below come from the profile itself.
    squad->EmblemID =
        ItemDatabaseExtention::GetUserDataEmblemId(*UserDataManager::Instance()->SearchUserData);
    squad->ClubName = profile->name;
    squad->DivisionRank = profile->division_rank;
    squad->Ranking = profile->group_ranking;
    squad->UserID = profile->user_id;
    squad->GameID = profile->id_game;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Squad, squad);
}

REGISTER_COMPONENT(ClubProfileSceneController)

}  // namespace game
