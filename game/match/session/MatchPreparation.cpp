#include "game/match/session/MatchPreparation.h"

#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/ChallengeModeMessageController.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"

namespace game {

constexpr int computerUserID = 1;  // the user ID of all clubs controlled by the computer

MatchPreparation::Club MatchPreparation::OwnClub() {
    const auto& user = *UserDataManager::Instance()->UserData;
    Club club;
    club.EmblemID = ItemDatabaseExtention::GetUserDataEmblemId(user);
    club.Uniform = ItemDatabaseExtention::GetUniformMaster(user);
    club.Name = user.name;
    return club;
}

engine::Task<bool> MatchPreparation::Prepare(std::shared_ptr<MatchDeliveryData> delivery) {
    if (delivery->IsTutorial) {
        PrepareTutorial();
        co_return true;
    }
    MyClub = OwnClub();
    if (delivery->ChampionshipType != MatchDeliveryData::ChampionshipMatchType::None)
        co_return co_await PrepareChampionship(delivery);
    if (delivery->Type == TeamType::Challenge) co_return co_await PrepareChallenge(delivery->TeamSetID);

    auto teams = TeamManager::Instance();
    TeamType type = delivery->Type;
    if (type == TeamType::None) {  // the match was started from the debug menu
        type = TeamType::Challenge;
        bool isLoaded = co_await PrepareOwnTeam(delivery->TeamSetID);
        if (!isLoaded) co_return false;
    }
    bool isLoaded = false;
    if (delivery->IsFrendlyMatch)
        isLoaded = co_await PrepareFriendly(delivery->UserID);
    else
        isLoaded = co_await PrepareRandom(type);
    if (!isLoaded) co_return false;
    const auto myTeam = teams->MyTeamData ? teams->MyTeamData->user_team : nullptr;
    co_return co_await PrepareMatch(delivery->MatchID, myTeam ? myTeam->team_set_id : 1);
}

void MatchPreparation::PrepareTutorial() {
    auto club = [](const std::string& side) {
        auto setting = [&](const char* name) {
            return ConfigDatabase::GetConfigKeyInt("TUTORIAL_MATCH_" + side + name);
        };
        Club club;
        club.EmblemID = setting("_EMBLEM");
        club.Uniform = UniformDatabase::Get(setting("_UNIFORM"));
        club.Over = setting("_OVR");
        club.Name = TextManager::Instance().GetString(
            ConfigDatabase::GetConfig<std::string>("TUTORIAL_MATCH_" + side + "_NAME"));
        return club;
    };
    MatchData = std::make_shared<MatchApiReceiveData::MatchCommonData>();
    MyClub = club("HOME");
    VsClub = club("AWAY");
}

engine::Task<bool> MatchPreparation::PrepareChallenge(int teamSetID) {
    auto teams = TeamManager::Instance();
    const auto& challenge = teams->ChallengeData;
    auto result = std::make_shared<ChallengeResultDeliveryData>();
    result->UserExp = UserDataManager::Instance()->UserData->exp;
    result->UserLevel = UserDataManager::Instance()->UserData->level;
    IsMyTeamHome = challenge.IsHome;
    auto reply = co_await ChallengeModeMessageController::StartApi(challenge.MatchId, teamSetID);
    if (!reply) co_return false;
    MatchData = reply->MathData;

    VsClub.EmblemID = challenge.EmblemId;
    VsClub.Name = challenge.Name;
    VsClub.Over = challenge.TotalPower;
    VsClub.Uniform = UniformDatabase::TryGet(challenge.UniformId);
    if (!VsClub.Uniform) {
        Debug::LogError("存在しないユニフォームID = ", challenge.UniformId);
        VsClub.Uniform = MyClub.Uniform;
    }
    auto squad = teams->GetUserTeamBySelection(TeamType::Challenge, teamSetID);
    MyClub.Over = squad ? teams->GetTeamTotalPowerByTeam(*squad) : teams->GetMyTeamTotalPower();

    result->MatchData = MatchData;
    result->IsHome = challenge.IsHome;
    result->HomeEmblemId = MyClub.EmblemID;
    result->AwayEmblemId = VsClub.EmblemID;
    if (teams->MyTeamData) result->UserFootballers = teams->MyTeamData->user_footballer_list;
    result->EnemyName = challenge.Name;
    result->MatchId = challenge.MatchId;
    result->StageId = challenge.StageId;
    if (challenge.CurrentClearState == ClearState::Cleared ||
        challenge.CurrentClearState == ClearState::Complete)
        result->StageClearState = ClearState::Cleared;
    result->ObtainedRewardDatas = reply->ObtainedRewardDatas;
    if (const auto& before = challenge.UserChallengeMatchData)
        result->ClearFlags = before->AchievedMissions();
    ChallengeDeliveryData = result;
    co_return true;
}

engine::Task<bool> MatchPreparation::PrepareChampionship(std::shared_ptr<MatchDeliveryData> delivery) {
    const auto& clubs = delivery->ChampionshipMatchData;
    IsMyTeamHome = delivery->IsHome;
    Result = clubs.ResultType;
    MyClub = IsMyTeamHome ? clubs.Home : clubs.Away;
    VsClub = IsMyTeamHome ? clubs.Away : clubs.Home;
    if (clubs.UserType != ChampionshipMatchDeliveryData::MatchUserType::CPU &&
        delivery->UserID != computerUserID) {
        auto profile = co_await MatchMessageController::GetUserProfile(delivery->UserID);
        if (profile && profile->friend_state == 0) PossibleFriend = FriendListItemData::Of(*profile);
    }
    MatchData = co_await MatchMessageController::StartMatchChanpionApi(
        delivery->MatchID, static_cast<int>(delivery->ChampionshipType));
    co_return MatchData != nullptr;
}

engine::Task<bool> MatchPreparation::PrepareOwnTeam(int teamSetID) {
    co_return co_await TeamManager::Instance()->GetTeamAPI(
        TeamManager::Side::MyTeam, {.type = TeamType::Challenge, .teamSetID = teamSetID});
}

engine::Task<bool> MatchPreparation::LoadOpponent(int userID) {
    opponentUserID = userID;
    opponent = co_await MatchMessageController::GetUserProfile(userID);
    co_return opponent != nullptr;
}

// In a friendly match, both clubs play with their current championship squads.
engine::Task<bool> MatchPreparation::PrepareFriendly(int userID) {
    auto teams = TeamManager::Instance();
    bool isLoaded = co_await LoadOpponent(userID);
    if (!isLoaded) co_return false;
    const auto myTeam = teams->GetCurrentTeam(TeamType::Championship);
    isLoaded = co_await teams->GetTeamAPI(
        TeamManager::Side::MyTeam,
        {.type = TeamType::Championship, .teamSetID = myTeam ? myTeam->team_set_id : 1});
    if (!isLoaded) co_return false;
    co_return co_await teams->GetTeamAPI(
        TeamManager::Side::VsTeam, {.type = TeamType::Championship,
                                    .teamSetID = opponent->user_team ? opponent->user_team->team_set_id : 1,
                                    .userID = userID});
}

engine::Task<bool> MatchPreparation::PrepareRandom(TeamType type) {
    auto teams = TeamManager::Instance();
    if (!co_await teams->GetTeamAPI(TeamManager::Side::VsTeam, {.type = type, .isRandom = true}) ||
        !teams->VsTeamData->user_team)
        co_return false;
    co_return co_await LoadOpponent(teams->VsTeamData->user_team->user_id);
}

engine::Task<bool> MatchPreparation::PrepareMatch(int matchID, int teamSetID) {
    constexpr int matchType = 1;
    VsClub.EmblemID = ItemDatabaseExtention::GetProfileDataEmblemId(*opponent);
    VsClub.Uniform = ItemDatabaseExtention::GetUniformMaster(*opponent);
    VsClub.Name = opponent->name;
    MatchData = co_await MatchMessageController::StartMatchApi(matchType, matchID, teamSetID, opponentUserID);
    MyClub.Over = TeamManager::Instance()->GetMyTeamTotalPower();
    VsClub.Over = TeamManager::Instance()->GetVsTeamTotalPower();
    co_return MatchData != nullptr;
}

}  // namespace game
