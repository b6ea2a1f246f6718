/*
 * Gathers what the match screen needs before playback. Prepare picks one path, for a tutorial,
 * championship, challenge or user match, and that path fills the public members. Outside the
 * tutorial, a failed match request makes the path return false. Squads and the selected challenge
 * are not passed around but held in the shared TeamManager, so team strengths and squad IDs may be
 * read only after the matching load has finished. The opponent's profile is kept in private
 * members between the loading steps and StartMatch.
 */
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
    // For example, HOME gives the keys TUTORIAL_MATCH_HOME_EMBLEM, TUTORIAL_MATCH_HOME_UNIFORM and
    // so on, so each side needs all four entries in the configuration.
    const std::string prefix = "TUTORIAL_MATCH_" + side;
    MatchPreparation::Club club;
    club.EmblemID = ConfigDatabase::GetConfigKeyInt(prefix + "_EMBLEM");
    club.Uniform = UniformDatabase::Get(ConfigDatabase::GetConfigKeyInt(prefix + "_UNIFORM"));
    club.Over = ConfigDatabase::GetConfigKeyInt(prefix + "_OVR");
    club.Name = TextOf(ConfigDatabase::GetConfig<std::string>(prefix + "_NAME"));
    return club;
}

}  // namespace

// Leaves Over unset, because the strength depends on the squad that plays. StartMatch and
// SetUpChallengeClubs fill it in later. The user data must have been loaded before.
MatchPreparation::Club MatchPreparation::PlayersClub() {
    const auto& user = *UserDataManager::Instance()->UserData;
    Club club;
    club.EmblemID = ItemDatabaseExtention::GetUserDataEmblemId(user);
    club.Uniform = ItemDatabaseExtention::GetUniformMaster(user);
    club.Name = user.name;
    return club;
}

// Loads both clubs and the events of the match. Returns false if a server request failed.
engine::Task<bool> MatchPreparation::Prepare(std::shared_ptr<MatchDeliveryData> requestedMatch) {
    // Comes first because the tutorial takes both clubs from the configuration and needs neither
    // the user's data nor a server request.
    if (requestedMatch->IsTutorial) {
        PrepareTutorial();
        co_return true;
    }

    MyClub = PlayersClub();
    // Tested before Type, so a championship request takes this path whatever its Type is.
    if (requestedMatch->ChampionshipType != MatchDeliveryData::ChampionshipMatchType::None)
        co_return co_await PrepareChampionship(requestedMatch);
    if (requestedMatch->Type == TeamType::Challenge)
        co_return co_await PrepareChallenge(requestedMatch->TeamSetID);
    co_return co_await PrepareUserMatch(requestedMatch);
}

// Prepares a match against a friend or a random opponent.
engine::Task<bool> MatchPreparation::PrepareUserMatch(std::shared_ptr<MatchDeliveryData> requestedMatch) {
    TeamType type = requestedMatch->Type;
    if (type == TeamType::None) {  // the match was started from the debug menu
        // Changes only the local copy, so that LoadRandomOpponent searches with a real team type.
        // The request itself keeps None.
        type = TeamType::Challenge;
        const bool isMyTeamLoaded = co_await LoadMyTeam(requestedMatch->TeamSetID);
        if (!isMyTeamLoaded) co_return false;
    }

    bool isOpponentLoaded = false;
    if (requestedMatch->IsFrendlyMatch)
        isOpponentLoaded = co_await LoadFriendlyTeams(requestedMatch->UserID);
    else
        isOpponentLoaded = co_await LoadRandomOpponent(type);
    if (!isOpponentLoaded) co_return false;

    const auto teams = TeamManager::Instance();
    // Read after the loads above, because a friendly match puts another squad into MyTeamData. For
    // a random opponent, this is the squad that TeamManager already held. Without a squad, ID 1 is
    // sent.
    const auto myTeam = teams->MyTeamData ? teams->MyTeamData->user_team : nullptr;
    co_return co_await StartMatch(requestedMatch->MatchID, myTeam ? myTeam->team_set_id : 1);
}

void MatchPreparation::PrepareTutorial() {
    // Empty but not null, because the scene dereferences MatchData for the tutorial as well.
    MatchData = std::make_shared<MatchApiReceiveData::MatchCommonData>();
    MyClub = TutorialClub("HOME");
    VsClub = TutorialClub("AWAY");
}

engine::Task<bool> MatchPreparation::PrepareChallenge(int teamSetID) {
    const auto teams = TeamManager::Instance();
    // The match ID and the side come from the challenge stored in TeamManager, which must be
    // selected beforehand. The request contributes only the squad ID.
    const auto& challenge = teams->ChallengeData;
    IsMyTeamHome = challenge.IsHome;
    // Store the experience and level before the request, because the match changes them.
    auto result = std::make_shared<ChallengeResultDeliveryData>();
    result->UserExp = UserDataManager::Instance()->UserData->exp;
    result->UserLevel = UserDataManager::Instance()->UserData->level;
    auto reply = co_await ChallengeModeMessageController::StartApi(challenge.MatchId, teamSetID);
    if (!reply) co_return false;

    // The order matters: SetUpChallengeResult copies MatchData and both emblem IDs, so the match
    // and the clubs must be in place before it runs.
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
        // MyClub must already be filled in here. If it has no kit either, VsClub stays without one
        // and the scene falls back to a default UniformMaster.
        VsClub.Uniform = MyClub.Uniform;
        if (VsClub.Uniform) VsClub.Uniform->SupporterColor = "";  // makes the stands white
    }

    const auto squad = teams->GetUserTeamBySelection(TeamType::Challenge, teamSetID);
    // Uses the strength of the squad chosen for this challenge. If that squad isn't found, the
    // strength of the player's currently loaded team stands in for it.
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
    // Complete is reported as Cleared too. In any other state, StageClearState keeps its initial
    // value.
    const bool isCleared = challenge.CurrentClearState == ClearState::Cleared ||
                           challenge.CurrentClearState == ClearState::Complete;
    if (isCleared) result.StageClearState = ClearState::Cleared;
    if (challenge.UserChallengeMatchData)
        result.ClearFlags = challenge.UserChallengeMatchData->AchievedMissions();
}

// Prepares the replay of a championship match. Its result is already known.
engine::Task<bool> MatchPreparation::PrepareChampionship(std::shared_ptr<MatchDeliveryData> requestedMatch) {
    const auto& clubs = requestedMatch->ChampionshipMatchData;
    IsMyTeamHome = requestedMatch->IsHome;
    Result = clubs.ResultType;
    // Replaces the club that Prepare took from the user's data with the one stored for this match.
    // If IsHome is false, MyClub becomes clubs.Away and VsClub becomes clubs.Home.
    MyClub = IsMyTeamHome ? clubs.Home : clubs.Away;
    VsClub = IsMyTeamHome ? clubs.Away : clubs.Home;

    // A computer club can be recognised by either its user type or its user ID. It can't become a
    // friend, so the profile request is skipped.
    const bool isAgainstComputer = clubs.UserType == ChampionshipMatchDeliveryData::MatchUserType::CPU ||
                                   requestedMatch->UserID == computerUserID;
    if (!isAgainstComputer) {
        auto profile = co_await MatchMessageController::GetUserProfile(requestedMatch->UserID);
        // A missing profile doesn't stop the replay. It only means that no friend request is
        // offered.
        if (profile && profile->friend_state == 0) PossibleFriend = FriendListItemData::Of(*profile);
    }

    MatchData = co_await MatchMessageController::StartMatchChanpionApi(
        requestedMatch->MatchID, static_cast<int>(requestedMatch->ChampionshipType));
    co_return MatchData != nullptr;
}

engine::Task<bool> MatchPreparation::LoadMyTeam(int teamSetID) {
    co_return co_await TeamManager::Instance()->GetTeamAPI(
        TeamManager::Side::MyTeam, {.type = TeamType::Challenge, .teamSetID = teamSetID});
}

engine::Task<bool> MatchPreparation::LoadOpponentProfile(int userID) {
    // Remembered together with the profile, because StartMatch needs both: the ID for the request
    // and the profile for the opponent's name, emblem and kit.
    opponentUserID = userID;
    opponentProfile = co_await MatchMessageController::GetUserProfile(userID);
    co_return opponentProfile != nullptr;
}

// In a friendly match, the player's first championship squad plays against the opponent's current one.
engine::Task<bool> MatchPreparation::LoadFriendlyTeams(int userID) {
    auto teams = TeamManager::Instance();
    // The profile has to be loaded first, because it names the squad that is requested for the
    // opponent below.
    const bool isOpponentLoaded = co_await LoadOpponentProfile(userID);
    if (!isOpponentLoaded) co_return false;

    const auto mySquads = teams->GetUserTeamListBySelection(TeamType::Championship);
    // With squads 3 and 5 in the list, in that order, squad 3 plays. An empty list leads to squad
    // 1.
    const int mySquad = mySquads.empty() ? 1 : mySquads.front()->team_set_id;
    const bool isMyTeamLoaded = co_await teams->GetTeamAPI(
        TeamManager::Side::MyTeam, {.type = TeamType::Championship, .teamSetID = mySquad});
    if (!isMyTeamLoaded) co_return false;

    const int opponentSquad = opponentProfile->user_team ? opponentProfile->user_team->team_set_id : 1;
    co_return co_await teams->GetTeamAPI(
        TeamManager::Side::VsTeam,
        {.type = TeamType::Championship, .teamSetID = opponentSquad, .userID = userID});
}

engine::Task<bool> MatchPreparation::LoadRandomOpponent(TeamType type) {
    auto teams = TeamManager::Instance();
    const bool isLoaded =
        co_await teams->GetTeamAPI(TeamManager::Side::VsTeam, {.type = type, .isRandom = true});
    // The opponent is known only from the returned team, so here the team is loaded before the
    // profile. A reply without user_team counts as a failure, since there is no user ID to
    // continue with.
    if (!isLoaded || !teams->VsTeamData->user_team) co_return false;
    co_return co_await LoadOpponentProfile(teams->VsTeamData->user_team->user_id);
}

// Starts the match against the opponent whose profile has been loaded.
engine::Task<bool> MatchPreparation::StartMatch(int matchID, int teamSetID) {
    constexpr int matchType = 1;  // a friendly match or a match against a random opponent
    // Dereferences the profile unchecked, so StartMatch may run only after LoadOpponentProfile has
    // returned true.
    VsClub.EmblemID = ItemDatabaseExtention::GetProfileDataEmblemId(*opponentProfile);
    VsClub.Uniform = ItemDatabaseExtention::GetUniformMaster(*opponentProfile);
    VsClub.Name = opponentProfile->name;
    MatchData = co_await MatchMessageController::StartMatchApi(matchType, matchID, teamSetID, opponentUserID);
    // Both totals are computed from the teams in TeamManager, which PrepareUserMatch has loaded by
    // now. They are set even if the request failed, but count only when true is returned.
    MyClub.Over = TeamManager::Instance()->GetMyTeamTotalPower();
    VsClub.Over = TeamManager::Instance()->GetVsTeamTotalPower();
    co_return MatchData != nullptr;
}

}  // namespace game
