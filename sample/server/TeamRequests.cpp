#include <algorithm>
#include <set>

#include "game/masterdata/competition/TeamAddConditionDatabase.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/match/MasterMemberChangeMatrixDatabase.h"
#include "game/masterdata/match/MasterTeamTacticChangeDatabase.h"
#include "game/net/FootballerMessages.h"
#include "sample/server/Missions.h"
#include "sample/server/RequestRouter.h"
#include "sample/server/SimulatedClubs.h"

// Request handlers for squads and their plans for substitutions and tactics.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

// Adds a row for one goal difference to a squad's plan for substitutions or tactics.
template <class PlanRow>
PlanRow& AddPlanRow(Club& club, List<PlanRow>& rows, int teamId, int goalDifference) {
    auto row = std::make_shared<PlanRow>();
    row->id = club.NewId();
    row->user_id = club.Id();
    row->user_team_id = teamId;
    row->point_diff = goalDifference;
    rows.push_back(row);
    return *row;
}

// Adds the default plans for substitutions and tactics to a squad.
void AddDefaultPlans(Club& club, int teamId) {
    for (const auto& defaults : MasterMemberChangeMatrixDatabase::GetAll()) {
        auto& row = AddPlanRow(club, club.member_changes, teamId, defaults.PointDiff);
        row.early_stage = defaults.EarlyStage;
        row.middle_stage = defaults.MiddleStage;
        row.last_stage = defaults.LastStage;
    }
    for (const auto& defaults : MasterTeamTacticChangeDatabase::GetAll()) {
        auto& row = AddPlanRow(club, club.tactic_changes, teamId, defaults.PointDiff);
        row.early_stage = defaults.EarlyStage;
        row.last_stage = defaults.LastStage;
    }
}

// Returns the rows that belong to a squad. `rows` contains the plans of all the club's squads.
template <class PlanRow>
List<PlanRow> PlanOf(const List<PlanRow>& rows, int teamId) {
    List<PlanRow> plan = Empty;
    for (const auto& row : rows)
        if (row->user_team_id == teamId) plan.push_back(row);
    return plan;
}

// Updates a squad's plan for substitutions or tactics. Ignores new rows that don't belong to the squad.
// Returns the squad's plan.
template <class PlanRow>
List<PlanRow> SavePlan(Club& club, List<PlanRow>& rows, int teamId, const List<PlanRow>& newRows) {
    if (!club.Team(teamId)) throw Refusal(USER_TEAM_IS_NOT_FOUNT);

    for (const auto& newRow : newRows) {
        if (!newRow) continue;
        const auto oldRow = std::ranges::find_if(
            rows, [&](const auto& row) { return row->id == newRow->id && row->user_team_id == teamId; });
        if (oldRow == rows.end()) continue;
        auto savedRow = Clone(*newRow);
        savedRow->user_id = club.Id();
        savedRow->user_team_id = teamId;
        savedRow->point_diff = (*oldRow)->point_diff;
        *oldRow = savedRow;
    }
    return PlanOf(rows, teamId);
}

MessageUserGetAllUserTeam::MessageReceiveData GetAllTeams(Caller& caller) {
    Club& club = *caller.club;
    for (const auto& team : club.teams)
        if (PlanOf(club.member_changes, team->id).empty()) AddDefaultPlans(club, team->id);
    return {.user_teams = club.teams,
            .user_team_member_changes = club.member_changes,
            .user_team_tactic_changes = club.tactic_changes};
}

// Returns the opponent for the club's next friendly match. Chooses a random one if there is none yet.
std::shared_ptr<Club> NextOpponent(Caller& caller, TeamType type) {
    const Club& club = *caller.club;
    const auto team = club.CurrentTeam(type);
    if (!team) throw Refusal(RANDOM_USER_TEAM_IS_NOT_FOUND);

    int& opponentId = caller.world.nextOpponents[club.Id()];
    auto hasSameEmblem = [&](int id) {
        return caller.world.Find(id)->user->equip_emblem_id == club.user->equip_emblem_id;
    };
    while (!opponentId || hasSameEmblem(opponentId))
        opponentId = SimulatedClubs::ChooseOpponent(club.Power(*team), caller.world.Generator());
    return caller.world.Find(opponentId);
}

MessageUserGetUserTeam::MessageReceiveData GetTeam(Caller& caller,
                                                   const MessageUserGetUserTeam::MessageSendData& request) {
    const auto type = static_cast<TeamType>(request.team_type);
    const int clubId = request.user_id ? request.user_id : caller.club->Id();
    const auto club = request.random_flag ? NextOpponent(caller, type) : caller.world.Find(clubId);
    if (!club) throw Refusal(USER_IS_NOT_FOUND);

    auto team = club->Team(type, request.team_set_id);
    if (!team) team = club->CurrentTeam(type);
    if (!team) throw Refusal(USER_TEAM_IS_NOT_FOUNT);

    MessageUserGetUserTeam::MessageReceiveData reply{.user_team = team, .user_footballer_list = Empty};
    if (request.footballer_flag) reply.user_footballer_list = club->FootballersOf(*team);
    return reply;
}

// Adds a squad. It starts as a copy of the current one.
MessageUserAddUserTeam::MessageReceiveData AddTeam(Caller& caller,
                                                   const MessageUserAddUserTeam::MessageSendData& request) {
    static constexpr int needsLevel = 1, costsCoins = 2;  // types of conditions
    Club& club = *caller.club;
    const auto type = static_cast<TeamType>(request.team_type);
    if (club.Team(type, request.set_id)) throw Refusal(INVALID_ARGUMENT, "the club already has this squad");

    const auto currentTeam = club.CurrentTeam(type);
    const auto conditions = TeamAddConditionDatabase::GetByTeamType(type);
    const auto condition = std::ranges::find(conditions, request.set_id, &TeamAddConditionMaster::SetId);
    if (!currentTeam || condition == conditions.end())
        throw Refusal(INVALID_ARGUMENT, "there is no such squad");
    if (condition->ConditionType == needsLevel && club.user->level < condition->ConditionValue)
        throw Refusal(INVALID_ARGUMENT, "the club's level is too low");
    if (condition->ConditionType == costsCoins && !club.Pay(ItemId::Coins, condition->ConditionValue))
        throw Refusal(NOT_ENOUGH_POINT);

    auto team = Clone(*currentTeam);
    team->id = club.NewId();
    team->team_set_id = request.set_id;
    team->current_flag = 0;
    team->latest_save_team_dt = FormatDate(caller.now);
    club.teams.push_back(team);
    AddDefaultPlans(club, team->id);
    return {.user_team = team, .user_items = club.items, .user_point = club.point};
}

// Rejects the request if the squad lacks a starter, if a member doesn't belong to the club or is on the
// transfer list, or if two members are the same person.
void CheckMembers(const Club& club, const UserTeam& team) {
    std::set<int> persons;
    for (int slot = 0; slot < UserTeam::SlotCount; slot++) {
        const int id = team.FootballerId(slot);
        const bool isOnBench = slot >= UserTeam::StartSlotCount;
        if (id == 0 && isOnBench) continue;  // the bench can have empty slots

        const auto footballer = club.Footballer(id);
        if (!footballer) throw Refusal(USER_ALREADY_REMOVED_FOOTBALLER);
        if (footballer->trade_stat != UserFootballer::TradeFlag::Normal)
            throw Refusal(USER_TRADING_FOOTBALLER);
        const int person = FootballerDatabase::Get(footballer->footballer_id).PersonId;
        const bool isNewPerson = persons.insert(person).second;
        if (!isNewPerson) throw Refusal(USER_SAME_FOOTBALLER);
    }
}

// Until a club can play the championship, its championship squad follows the squad that the player saves,
// because the club's profile displays it.
void UpdateProfileTeam(Club& club, const MatchTeam& savedTeam, Dictionary<int, UserTeam>& updatedTeams) {
    if (club.user->level >= ConfigDatabase::GetConfig<int>("CS_REQUIRED_LV_TO_JOIN")) return;
    auto& team = *std::ranges::find(club.teams, club.ProfileTeam());
    team = Clone(*team);
    CopyTeam(savedTeam, *team);
    updatedTeams[team->id] = team;
}

MessageUserSaveUserTeam::MessageReceiveData SaveTeam(
    Caller& caller, const MessageUserSaveUserTeam::MessageSendData& request) {
    Club& club = *caller.club;
    const auto oldTeam = club.Team(request.team_id);
    if (!oldTeam) throw Refusal(USER_TEAM_IS_NOT_FOUNT);
    if (!request.team) throw Refusal(INVALID_ARGUMENT, "the team is missing");

    auto team = Clone(*oldTeam);
    CopyTeam(*request.team, *team);
    CheckMembers(club, *team);
    team->latest_save_team_dt = FormatDate(caller.now);
    team->current_flag = 1;  // the squad that was saved last is the current one

    MessageUserSaveUserTeam::MessageReceiveData reply;
    reply.user_team = team;
    reply.update_teams = Empty;
    for (auto& clubTeam : club.teams) {
        if (clubTeam->team_type != team->team_type) continue;
        if (clubTeam == oldTeam) {
            clubTeam = team;
        } else if (clubTeam->current_flag) {
            clubTeam = Clone(*clubTeam);
            clubTeam->current_flag = 0;
        }
        // Includes unchanged squads, because an earlier reply may have been lost.
        reply.update_teams[clubTeam->id] = clubTeam;
    }
    UpdateProfileTeam(club, *request.team, reply.update_teams);
    AddMissionProgress(club, MissionEvent::SaveTeam, caller.now);
    return reply;
}

}  // namespace

void AddTeamRequests(RequestRouter& requests) {
    requests.On<MessageUserGetAllUserTeam>(GetAllTeams);
    requests.On<MessageUserGetUserTeam>(GetTeam);
    requests.On<MessageUserAddUserTeam>(AddTeam);
    requests.On<MessageUserSaveUserTeam>(SaveTeam);
    requests.On<MessageSetUserTeamMemberChange>(
        [](Caller& caller, const MessageSetUserTeamMemberChange::MessageSendData& request) {
            Club& club = *caller.club;
            return MessageSetUserTeamMemberChange::MessageReceiveData{
                .user_team_member_changes = SavePlan(club, club.member_changes, request.user_team_id,
                                                     request.user_team_member_changes)};
        });
    requests.On<MessageSetUserTeamTacticChange>(
        [](Caller& caller, const MessageSetUserTeamTacticChange::MessageSendData& request) {
            Club& club = *caller.club;
            return MessageSetUserTeamTacticChange::MessageReceiveData{
                .user_team_tactic_changes = SavePlan(club, club.tactic_changes, request.user_team_id,
                                                     request.user_team_tactic_changes)};
        });
}

}  // namespace sample
