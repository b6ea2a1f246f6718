#include "game/social/ClubProfileSceneController.h"

#include <algorithm>

#include "engine/core/Register.h"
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
    auto delivery = scenes->GetDeliveryData<ClubProfileDeliveryData>();
    if (!delivery) delivery = std::dynamic_pointer_cast<ClubProfileDeliveryData>(scenes->GetDepositedData());
    return delivery ? delivery->UserID : UserDataManager::Instance()->UserData->id;
}

}  // namespace

engine::Routine ClubProfileSceneController::OnStart() {
    auto header = CommonHeaderController::Instance();
    header->SetupHeaderVisibleAndBackground(true, Background);
    const int club = DisplayedUserID();
    header->MoveSceneUserId = club;  // the next screen's back button returns to this club
    if (!co_await ApiGetUserProfile(club)) co_return;
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_CLUBPROFILE, TutorialType::SubDialog);
}

engine::Routine ClubProfileSceneController::OnEntranceDirection() {
    co_await SceneBase::OnEntranceDirection();  // fades in the captain; everything else slides in
    co_await MenuDirection::EnterScreenByMoving(this, {TopBlock}, {LeftBlock}, {RightBlock, RightButtonBlock},
                                                {}, nullptr, true);
}

bool ClubProfileSceneController::IsOwn() const {
    return profile->user_id == UserDataManager::Instance()->UserData->id;
}

engine::Task<bool> ClubProfileSceneController::ApiGetUserProfile(int userID) {
    LoadingScope loading;
    auto message = MessageUserGetUserProfile::New({.user_id = userID});
    co_await message->Send();
    profile = message->ReceiveData();
    if (!profile) co_return false;
    co_await UserDataManager::Instance()->GetUserData(profile->user_id);
    if (!UserDataManager::Instance()->SearchUserData) co_return false;
    UserFootballerManager::Instance()->SearchUserAllFootbalerList = profile->user_footballer_list;
    TeamManager::Instance()->ProfileTeam = profile->user_team;
    ShowClub();
    ShowHonours();
    co_await ShowCaptain();
    co_return true;
}

void ClubProfileSceneController::ShowClub() {
    const auto& club = *UserDataManager::Instance()->SearchUserData;
    const auto& texts = TextManager::Instance();
    ClubNameText->SetText(profile->name);
    ClubLevelText->SetText(texts.GetString("COMMON_PARAMETER_LV", profile->level));
    Emblem->SetUp(ItemDatabaseExtention::GetUserDataEmblemId(club), sameLayer);
    CSRankBadgeImage->SetUp(profile->division_rank);
    UserIDText->SetText("ID " + profile->id_game);
    OverallText->SetText(std::to_string(
        profile->user_team ? TeamManager::Instance()->GetTeamTotalPowerByTeam(*profile->user_team, false)
                           : 0));
    CommonDisplay::DisplayRecord(profile->win, profile->draw, profile->lose, WinLabelText, DrawLabelText,
                                 LoseLabelText, CommonDisplay::RecordDisplayType::Short, WinTimesText,
                                 DrawTimesText, LoseTimesText);
    TotalFootballersText->SetText(std::to_string(profile->total_footballer_count));
    OverallScoreText->SetText(Utility::Separate(profile->goal));
    AllLostScoreText->SetText(Utility::Separate(profile->goal_against));
    TopBlock->SetActive(!profile->message.empty());
    if (TopBlock->ActiveSelf()) CallScrollMessage->Setup({profile->message}, false);
    OwnProfile->SetActive(IsOwn());
    OtherProfile->SetActive(!IsOwn());
    if (IsOwn()) {
        if (ClubDatabase::DisplayLevelInfo(nullptr, ExperiencePointText, CurrentExperiencePointBarImage,
                                           profile->level, UserDataManager::Instance()->UserData->exp))
            ExperiencePointText->SetText(TextOf("FOOTBALLER_LEVEL_MAX"));
    } else {
        CommonDisplay::DisplayLastLoginTime(
            MenuUtility::ConvertServerTimeToClientTime(profile->last_login_date)
                .value_or(MenuUtility::CurrentTime()),
            LastLoginTimeText);
    }
    ShowFriendState();
}

void ClubProfileSceneController::ShowFriendState() {
    constexpr ButtonType buttonsByState[] = {ButtonType::Request,  ButtonType::Cancel,   ButtonType::Pending,
                                             ButtonType::UnFriend, ButtonType::UnFriend, ButtonType::Request};
    const int state = std::clamp(profile->friend_state, 0, 5);
    ShowButton(IsOwn() ? ButtonType::Edit : buttonsByState[state]);
}

void ClubProfileSceneController::ShowHonours() {
    for (std::size_t i = 0; i < LeagueAreaObject.size(); ++i) {
        const auto honour = i < profile->recent_honors.size() ? profile->recent_honors[i] : nullptr;
        LeagueAreaObject[i]->SetActive(honour && honour->group_type != 0);
        if (!honour || honour->group_type == 0) continue;
        const auto type = static_cast<CommonDisplay::RankingDisplayType>(honour->group_type);
        ChampionshipProfile season;
        season.division_rank = honour->division_rank;
        season.group_ranking = honour->ranking;
        // Clubs that are honoured for their tournament rank have also won their league.
        if (type == CommonDisplay::RankingDisplayType::Tournament) {
            season.group_ranking = 1;
            season.tournament_ranking = honour->ranking;
        }
        auto trophy = ClubAchievements::CupOf(season);
        if (!trophy) trophy = ClubAchievements::MedalOf(season);
        Trophies[i]->Show(honour->division_rank, trophy);
        for (const auto& text : {LeagueNameText[i], LeagueRankText[i]})
            text->SetAlign(trophy ? engine::Alignment::Left : engine::Alignment::Middle);
        LeagueNameText[i]->SetText(CommonDisplay::DivisionText(honour->division_rank));
        LeagueRankText[i]->SetText(CommonDisplay::GetRankingText(honour->ranking, type));
    }
}

// Displays the captain as a 3D model. If the club has no captain, displays the first footballer in its
// starting line-up.
engine::Routine ClubProfileSceneController::ShowCaptain() {
    captain = nullptr;
    if (const auto& team = profile->user_team)
        for (const auto& starter : team->GetStartMemberUserFootballerList(false))
            if (starter && (!captain || starter->id == team->user_footballer_captain_id)) captain = starter;
    RightBlock->SetActive(captain != nullptr);
    if (!captain) co_return;
    const FootballerMaster card = FootballerDatabase::Get(captain->footballer_id);
    FootballerNameText->SetText(FootballerDatabaseExtension::GetVisibleName(card, false));
    UniformNumber->SetText(std::to_string(card.OrgBackNumber));
    IconManager::Instance()->ShowRarityAndAttribute(card, FootballerRarityImage, AttributeIcon,
                                                    AttributeText);
    NationalFlagImage->SetUp(captain->footballer_id, sameLayer);

    FootballerAppearance look;
    if (IsOwn()) {
        TeamManager::Instance()->ChangeUniformSet(*UserDataManager::Instance()->UserData, true);
        look = FootballerAppearance::OfUser(*captain, true);
    } else {
        look =
            FootballerAppearance::OfOtherUser(*UserDataManager::Instance()->SearchUserData, *captain, true);
    }
    co_await FootballerController->Load(
        look, {.rotation = {0, 165, 0}, .animation = "uniform_home_wait", .loopStep = 0.1f});
}

void ClubProfileSceneController::ShowButton(ButtonType button) {
    ClickedButtonType = button;
    for (std::size_t i = 0; i < StateButtons.size(); ++i)
        StateButtons[i]->SetActive(i == static_cast<std::size_t>(button));
}

void ClubProfileSceneController::OnButton(int destination) {
    if (destination == 0) {
        auto club = std::make_shared<ClubProfileDeliveryData>();
        club->UserID = profile->user_id;
        GameSceneManager::Instance()->ChangeScene(GameSceneName::ClubProfileAchievement, club, false, true,
                                                  false);
    }
    if (destination == 1) StartRoutine(OnButtonType());
    if (destination == 2) OpenSquad();
}

engine::Routine ClubProfileSceneController::OnButtonType() {
    using ResponsType = FriendActions::ResponsType;
    const int club = profile->user_id;
    FriendActions::Reply reply;
    ButtonType next = ButtonType::Request;
    switch (ClickedButtonType) {
        case ButtonType::Edit:
            OpenSettings();
            co_return;
        case ButtonType::Request:
            reply = co_await FriendActions::Request(club);
            next = reply.areFriends ? ButtonType::UnFriend : ButtonType::Cancel;
            break;
        case ButtonType::Cancel:
            reply = co_await FriendActions::Respond(club, ResponsType::Cancel);
            break;
        case ButtonType::Pending:
            reply = co_await FriendActions::Respond(club, ResponsType::Accept);
            next = ButtonType::UnFriend;
            break;
        case ButtonType::UnFriend:
            reply = co_await FriendActions::Break(club);
            break;
    }
    if (reply) ShowButton(next);
    if (!reply.isRefused) co_return;
    // The server refuses the action if the other club has changed the friend status. Display the new status.
    LoadingScope loading;
    auto message = MessageUserGetUserProfile::New({.user_id = club});
    co_await message->Send();
    auto updated = message->ReceiveData();
    if (!updated) co_return;
    profile->friend_state = updated->friend_state;
    ShowFriendState();
}

// Opens the club settings, which display one outfield player in the home kit and another one in the away kit.
// The captain wears the home kit, unless he is a goalkeeper.
void ClubProfileSceneController::OpenSettings() {
    auto settings = std::make_shared<ClubProfileUniformDeliveryData>();
    settings->Message = profile->message;
    std::vector<int> cards;
    if (profile->user_team)
        for (const auto& starter : profile->user_team->GetStartMemberUserFootballerList(false))
            if (starter && starter->GetBasePosition() != FootballerPositionType::Gk)
                cards.insert(starter == captain ? cards.begin() : cards.end(), starter->footballer_id);
    settings->IsCaptain = captain && !cards.empty() && cards.front() == captain->footballer_id;
    if (cards.size() >= 2) {
        settings->FootballerId1st = cards[0];
        settings->FootballerId2nd = cards[1];
    }
    GameSceneManager::Instance()->ChangeScene(GameSceneName::ClubProfileSetting, settings, false, true,
                                              false);
}

void ClubProfileSceneController::OpenSquad() {
    if (!profile->user_team) return;
    auto squad = std::make_shared<SquadDeliveryData>();
    squad->TeamType = TeamType::Profile;
    squad->PlayerType = IsOwn() ? PlayerType::Self : PlayerType::OpponentUser;
    squad->TeamSetID = profile->user_team->team_set_id;
    if (!IsOwn()) {
        squad->VsTeamData = std::make_shared<MatchTeam>();
        squad->VsTeamData->CopyFromUserTeam(*profile->user_team);
    }
    squad->EmblemID =
        ItemDatabaseExtention::GetUserDataEmblemId(*UserDataManager::Instance()->SearchUserData);
    squad->ClubName = profile->name;
    squad->DivisionRank = profile->division_rank;
    squad->Ranking = profile->group_ranking;
    squad->UserID = profile->user_id;
    squad->GameID = profile->id_game;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Squad, squad, false, true, false);
}

REGISTER_COMPONENT(ClubProfileSceneController)

}  // namespace game
