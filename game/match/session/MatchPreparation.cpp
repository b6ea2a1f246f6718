#include "game/match/session/MatchPreparation.h"

#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/ChallengeModeMessageController.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"

namespace game {
namespace {

constexpr int computerUserID = 1;  // the user ID of all clubs controlled by the computer

// Returns one of the clubs in the tutorial match. `side` is HOME or AWAY.
MatchPreparation::Club TutorialClub(const std::string& side) {
    const std::string prefix = "TUTORIAL_MATCH_" + side;
    MatchPreparation::Club club;
    club.EmblemID = ConfigDatabase::GetConfigKeyInt(prefix + "_EMBLEM");
    club.Uniform = UniformDatabase::Get(ConfigDatabase::GetConfigKeyInt(prefix + "_UNIFORM"));
    club.Over = ConfigDatabase::GetConfigKeyInt(prefix + "_OVR");
    club.Name = TextOf(ConfigDatabase::GetConfig<std::string>(prefix + "_NAME"));
    return club;
}

}  // namespace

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

    TeamType type = delivery->Type;
    if (type == TeamType::None) {  // the match was started from the debug menu
        type = TeamType::Challenge;
        const bool isOwnTeamLoaded = co_await PrepareOwnTeam(delivery->TeamSetID);
        if (!isOwnTeamLoaded) co_return false;
    }

    bool isOpponentLoaded = false;
    if (delivery->IsFrendlyMatch)
        isOpponentLoaded = co_await PrepareFriendly(delivery->UserID);
    else
        isOpponentLoaded = co_await PrepareRandom(type);
    if (!isOpponentLoaded) co_return false;

    const auto teams = TeamManager::Instance();
    const auto myTeam = teams->MyTeamData ? teams->MyTeamData->user_team : nullptr;
    co_return co_await PrepareMatch(delivery->MatchID, myTeam ? myTeam->team_set_id : 1);
}

void MatchPreparation::PrepareTutorial() {
    MatchData = std::make_shared<MatchApiReceiveData::MatchCommonData>();
    MyClub = TutorialClub("HOME");
    VsClub = TutorialClub("AWAY");
}

engine::Task<bool> MatchPreparation::PrepareChallenge(int teamSetID) {
    const auto teams = TeamManager::Instance();
    const auto& challenge = teams->ChallengeData;
    IsMyTeamHome = challenge.IsHome;
    // Store the experience and level before the request, because the match changes them.
    auto result = std::make_shared<ChallengeResultDeliveryData>();
    result->UserExp = UserDataManager::Instance()->UserData->exp;
    result->UserLevel = UserDataManager::Instance()->UserData->level;
    auto reply = co_await ChallengeModeMessageController::StartApi(challenge.MatchId, teamSetID);
    if (!reply) co_return false;

    MatchData = reply->MathData;
    SetUpChallengeClubs(teamSetID);
    SetUpChallengeResult(*result);
    result->ObtainedRewardDatas = reply->ObtainedRewardDatas;
    ChallengeDeliveryData = result;
    co_return true;
}

void MatchPreparation::SetUpChallengeClubs(int teamSetID) {
    const auto teams = TeamManager::Instance();
    const auto& challenge = teams->ChallengeData;
    VsClub.EmblemID = challenge.EmblemId;
    VsClub.Name = challenge.Name;
    VsClub.Over = challenge.TotalPower;
    VsClub.Uniform = UniformDatabase::TryGet(challenge.UniformId);
    if (!VsClub.Uniform) {
        Debug::LogError("存在しないユニフォームID = ", challenge.UniformId);
        VsClub.Uniform = MyClub.Uniform;
    }

    const auto squad = teams->GetUserTeamBySelection(TeamType::Challenge, teamSetID);
    MyClub.Over = squad ? teams->GetTeamTotalPowerByTeam(*squad) : teams->GetMyTeamTotalPower();
}

void MatchPreparation::SetUpChallengeResult(ChallengeResultDeliveryData& result) const {
    const auto teams = TeamManager::Instance();
    const auto& challenge = teams->ChallengeData;
    result.MatchData = MatchData;
    result.IsHome = challenge.IsHome;
    result.HomeEmblemId = MyClub.EmblemID;
    result.AwayEmblemId = VsClub.EmblemID;
    result.EnemyName = challenge.Name;
    result.MatchId = challenge.MatchId;
    result.StageId = challenge.StageId;

    // The player's progress before the match
    if (teams->MyTeamData) result.UserFootballers = teams->MyTeamData->user_footballer_list;
    const bool isCleared = challenge.CurrentClearState == ClearState::Cleared ||
                           challenge.CurrentClearState == ClearState::Complete;
    if (isCleared) result.StageClearState = ClearState::Cleared;
    if (challenge.UserChallengeMatchData)
        result.ClearFlags = challenge.UserChallengeMatchData->AchievedMissions();
}

engine::Task<bool> MatchPreparation::PrepareChampionship(std::shared_ptr<MatchDeliveryData> delivery) {
    const auto& clubs = delivery->ChampionshipMatchData;
    IsMyTeamHome = delivery->IsHome;
    Result = clubs.ResultType;
    MyClub = IsMyTeamHome ? clubs.Home : clubs.Away;
    VsClub = IsMyTeamHome ? clubs.Away : clubs.Home;

    const bool isAgainstComputer = clubs.UserType == ChampionshipMatchDeliveryData::MatchUserType::CPU ||
                                   delivery->UserID == computerUserID;
    if (!isAgainstComputer) {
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
    const bool isOpponentLoaded = co_await LoadOpponent(userID);
    if (!isOpponentLoaded) co_return false;

    const auto myTeam = teams->GetCurrentTeam(TeamType::Championship);
    const int mySquad = myTeam ? myTeam->team_set_id : 1;
    const bool isMyTeamLoaded = co_await teams->GetTeamAPI(
        TeamManager::Side::MyTeam, {.type = TeamType::Championship, .teamSetID = mySquad});
    if (!isMyTeamLoaded) co_return false;

    const int opponentSquad = opponent->user_team ? opponent->user_team->team_set_id : 1;
    co_return co_await teams->GetTeamAPI(
        TeamManager::Side::VsTeam,
        {.type = TeamType::Championship, .teamSetID = opponentSquad, .userID = userID});
}

engine::Task<bool> MatchPreparation::PrepareRandom(TeamType type) {
    auto teams = TeamManager::Instance();
    const bool isLoaded =
        co_await teams->GetTeamAPI(TeamManager::Side::VsTeam, {.type = type, .isRandom = true});
    if (!isLoaded || !teams->VsTeamData->user_team) co_return false;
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
