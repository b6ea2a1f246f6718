#include "game/net/MatchMessages.h"

#include <algorithm>
#include <cmath>

#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "sample/competitions/ComputerTeams.h"
#include "sample/competitions/Rewards.h"
#include "sample/server/Challenge.h"
#include "sample/server/MatchPlay.h"
#include "sample/server/Missions.h"
#include "sample/server/Requests.h"

// Friendly matches and the challenge mode.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

// The computer teams of all challenge matches, made once.
struct Opponents {
    List<MasterChallengeTeam> teams = ComputerTeams::Teams();
    List<MasterChallengeFootballer> footballers = ComputerTeams::Footballers();
};
const Opponents& ComputerOpponents() {
    static const Opponents opponents;
    return opponents;
}

std::shared_ptr<UserTeam> FindTeam(const Club& club, TeamType type, int setId) {
    for (const auto& team : club.teams)
        if (team->team_type == static_cast<int>(type) && team->team_set_id == setId) return team;
    return club.CurrentTeam(type);
}

// A match that has been started waits for its finish, which must name its transaction.
PendingMatch& Take(Caller& caller, int statusId, const std::string& transaction) {
    auto found = caller.world.pendingMatches.find(caller.club->Id());
    if (found == caller.world.pendingMatches.end() || found->second.statusId != statusId ||
        found->second.transaction != transaction)
        throw Refusal(INVALID_ARGUMENT, "this match was not started");
    return found->second;
}

PendingMatch& StartMatch(Caller& caller, int matchId, int teamSetId, int opponentId) {
    PendingMatch& match = caller.world.pendingMatches[caller.club->Id()];
    match = {caller.club->NewId(), caller.world.RandomText(20), matchId, teamSetId, opponentId};
    return match;
}

// The outcome as the player sees it, with the review of his match.
std::shared_ptr<MatchApiReceiveData::UserMatchResult> MakeResult(Caller& caller, const PlayedMatch& match,
                                                                 const PendingMatch& started, bool isHome) {
    enum { Win = 1, Lose = 2, Draw = 3 };
    auto result = std::make_shared<MatchApiReceiveData::UserMatchResult>();
    result->id = result->user_match_status_id = started.statusId;
    result->match_type = 1;
    result->user_id = caller.club->Id(), result->opponent_user_id = started.opponentId;
    result->is_home = isHome;
    result->user_score = isHome ? match.goals.Home() : match.goals.Away();
    result->opponent_user_score = isHome ? match.goals.Away() : match.goals.Home();
    int lead = result->user_score - result->opponent_user_score;
    result->match_result = lead > 0 ? Win : lead < 0 ? Lose : Draw;
    result->is_mom_home_team = match.isBestAtHome;
    result->mon_user_footballer_id = match.bestFootballer;

    auto pick = [&](const std::string& kind) {
        return "BRIEF_REVIEW_" + kind + "_" + std::to_string(caller.world.Random(1, 3));
    };
    result->result_text_key = pick(lead > 0 ? "WIN" : lead < 0 ? "LOSE" : "DRAW");
    result->good_text_key = pick("GOOD"), result->bad_text_key = pick("BAD");
    const auto& own = isHome ? match.home_players : match.away_players;
    const MatchApiReceiveData::UserFootballeGameResult *good = nullptr, *bad = nullptr;
    for (const auto& player : own) {
        if (!player->is_participated) continue;
        if (!good || player->rating > good->rating) good = player.get();
        if (!bad || player->rating < bad->rating) bad = player.get();
    }
    if (good) result->good_footballer_id = good->user_footballer->footballer_id;
    if (bad) result->bad_footballer_id = bad->user_footballer->footballer_id;
    return result;
}

// What a match leaves behind on the player's side.
void CountMatch(Caller& caller, const PlayedMatch& match,
                const MatchApiReceiveData::UserMatchResult& result) {
    Club& club = *caller.club;
    for (const auto& player : result.is_home ? match.home_players : match.away_players) {
        if (!player->is_participated) continue;
        for (auto& footballer : club.footballers) {
            if (footballer->id != player->user_footballer->id) continue;
            footballer = Clone(*footballer);
            footballer->match_cnt++;
            footballer->goal_cnt += static_cast<int>(std::ranges::count(match.scorers, footballer->id));
            footballer->mom_cnt += player->is_mom;
        }
    }
    CountDeed(club, Deed::PlayMatch, caller.now);
    if (result.user_score > result.opponent_user_score) CountDeed(club, Deed::WinMatch, caller.now);
}

MessageFinishMatch::MessageReceiveData FinishMatch(Caller& caller,
                                                   const MessageFinishMatch::MessageSendData& sent) {
    PendingMatch started = Take(caller, sent.user_match_status_id, sent.transaction_id);
    caller.world.pendingMatches.erase(caller.club->Id());
    auto opponent = caller.world.Find(started.opponentId);
    auto own = FindTeam(*caller.club, TeamType::Challenge, started.teamSetId);
    auto other = opponent->CurrentTeam(TeamType::Challenge);
    if (!own || !other) throw Refusal(USER_TEAM_IS_NOT_FOUNT);
    MatchSide home = SideOf(*caller.club, *own), away = SideOf(*opponent, *other);
    PlayedMatch match = PlayMatch(home, away, DrawGoals(home, away, caller.world.Generator()),
                                  started.statusId, caller.world.Generator());
    MessageFinishMatch::MessageReceiveData reply;
    match.CopyTo(reply);
    reply.match_result = MakeResult(caller, match, started, true);
    CountMatch(caller, match, *reply.match_result);
    return reply;
}

MessageStartChallengeMatch::MessageReceiveData StartChallenge(
    Caller& caller, const MessageStartChallengeMatch::MessageSendData& sent) {
    enum { Unopened = 3 };
    Club& club = *caller.club;
    UpdateChallenge(club);
    auto record = std::ranges::find_if(club.challenge_matches, [&](const auto& match) {
        return match->challenge_match_id == sent.challenge_match_id && match->state != Unopened;
    });
    if (record == club.challenge_matches.end()) throw Refusal(INVALID_ARGUMENT, "this match isn't open yet");
    int points = ChallengeMatchDatabase::Get(sent.challenge_match_id).ActionPoint;
    if (!club.SpendVitality(points, caller.now)) throw Refusal(NOT_ENOUGH_POINT);
    CountDeed(club, Deed::SpendVitality, caller.now, points);
    PendingMatch& match = StartMatch(caller, sent.challenge_match_id, sent.team_set_id, 0);
    return {{}, club.point, match.statusId, match.transaction};
}

// The three tasks of a match: CHALLENGE_BONUS_1_DESCRIPTION and so on.
bool IsAchieved(int task, const PlayedMatch& match, bool isHome) {
    const Goals& goals = match.goals;
    int own = isHome ? goals.Home() : goals.Away(), other = isHome ? goals.Away() : goals.Home();
    const auto& last = *match.half_game_results.back();
    switch (task) {
        case 1:
            return own > other;
        case 2:
            return own >= other + 2;
        case 3:
            return other == 0;
        case 4:
            return own >= 3;
        case 5:
            return (isHome ? goals.home : goals.away)[0] > 0;
        case 6:
            return std::ranges::none_of(isHome ? match.home_players : match.away_players,
                                        [](const auto& player) { return player->yellow_card_count > 0; });
        case 7:
            return (isHome ? last.home_team_skill_performed_count : last.away_team_skill_performed_count) >=
                   3;
        case 8:
            return (last.home_team_control_power > last.away_team_control_power) == isHome;
        default:
            return false;
    }
}

int AfterMatch(int value, int lead) {
    const char* key = lead > 0   ? "CHALLENGE_EXP_FACTOR_WIN"
                      : lead < 0 ? "CHALLENGE_EXP_FACTOR_LOSE"
                                 : "CHALLENGE_EXP_FACTOR_DRAW";
    return static_cast<int>(std::ceil(value * (ConfigDatabase::GetConfigKeyFloat(key) / 100)));
}

// Experience for everybody who played, up to the level that his limit allows.
List<UserFootballer> Train(Club& club, const List<MatchApiReceiveData::UserFootballeGameResult>& players,
                           int exp) {
    List<UserFootballer> trained = Empty;
    for (auto& footballer : club.footballers) {
        auto played = std::ranges::find_if(players, [&](const auto& player) {
            return player->is_participated && player->user_footballer->id == footballer->id;
        });
        if (played == players.end()) continue;
        footballer = Clone(*footballer);
        AddExperience(*footballer, exp);
        trained.push_back(footballer);
    }
    return trained;
}

MessageFinishChallengeMatch::MessageReceiveData FinishChallenge(
    Caller& caller, const MessageFinishChallengeMatch::MessageSendData& sent) {
    enum { Cleared = 2 };
    Club& club = *caller.club;
    PendingMatch started = Take(caller, sent.user_challenge_status_id, sent.transaction_id);
    caller.world.pendingMatches.erase(club.Id());
    ChallengeMatchMaster row = ChallengeMatchDatabase::Get(started.matchId);
    auto own = FindTeam(club, TeamType::Challenge, started.teamSetId);
    const Opponents& opponents = ComputerOpponents();
    auto other = std::ranges::find_if(opponents.teams,
                                      [&](const auto& team) { return team->id == row.ChallengeTeamId; });
    if (!own || other == opponents.teams.end()) throw Refusal(USER_TEAM_IS_NOT_FOUNT);

    MatchSide player = SideOf(club, *own), computer = SideOf(**other, opponents.footballers);
    const MatchSide &home = row.IsHome ? player : computer, &away = row.IsHome ? computer : player;
    std::mt19937& random = caller.world.Generator();
    PlayedMatch match = PlayMatch(home, away, DrawGoals(home, away, random), started.statusId, random);

    MessageFinishChallengeMatch::MessageReceiveData reply;
    match.CopyTo(reply);
    reply.match_result = MakeResult(caller, match, started, row.IsHome);
    CountMatch(caller, match, *reply.match_result);
    int lead = reply.match_result->user_score - reply.match_result->opponent_user_score;

    // A stage pays when its last match of that difficulty is won for the first time.
    UpdateChallenge(club);
    auto clearedStages = ClearedStages(club);
    for (auto& record : club.challenge_matches) {
        if (record->challenge_match_id != started.matchId) continue;
        record = Clone(*record);
        if (lead > 0) record->state = Cleared;
        record->mission_1_state |= IsAchieved(row.MissionType1, match, row.IsHome);
        record->mission_2_state |= IsAchieved(row.MissionType2, match, row.IsHome);
        record->mission_3_state |= IsAchieved(row.MissionType3, match, row.IsHome);
    }
    UpdateChallenge(club);
    reply.obtained_rewards = Empty;
    for (int reward : ClearedStages(club)) {
        if (std::ranges::find(clearedStages, reward) != clearedStages.end()) continue;
        for (const auto& line : Rewards::All()) {
            if (line->reward_id != reward) continue;
            club.AddPresent(line->obj_type, line->obj_id, line->obj_num, "PRESENT_REASON_CHALLENGE",
                            caller.now);
            reply.obtained_rewards.push_back(line);
        }
    }

    club.AddExperience(AfterMatch(row.UserExp, lead));
    club.AddItem(ItemId::Cash, AfterMatch(row.Cache, lead));
    reply.user_footballers =
        Train(club, row.IsHome ? match.home_players : match.away_players, AfterMatch(row.Exp, lead));
    reply.user = club.user;
    reply.user_point = club.point;
    reply.user_items = club.items;
    reply.user_challenge_stages = club.challenge_stages;
    reply.user_challenge_matches = club.challenge_matches;
    return reply;
}

}  // namespace

void AddMatchRequests(Requests& requests) {
    requests.On<MessageStartMatch>([](Caller& caller, const MessageStartMatch::MessageSendData& sent) {
        if (!caller.world.Find(sent.opponent_user_id)) throw Refusal(USER_IS_NOT_FOUND);
        PendingMatch& match = StartMatch(caller, sent.match_id, sent.team_set_id, sent.opponent_user_id);
        return MessageStartMatch::MessageReceiveData{{}, match.statusId, match.transaction};
    });
    requests.On<MessageFinishMatch>(FinishMatch);
    // Statistics of old matches aren't kept.
    requests.On<MessageGetGameResult>(
        [](Caller&,
           const MessageGetGameResult::MessageSendData&) -> MessageGetGameResult::MessageReceiveData {
            throw Refusal(INVALID_ARGUMENT, "this match is over");
        });
    requests.On<MessageReward>([](Caller&) { return MessageReward::MessageReceiveData{{}, Rewards::All()}; });

    requests.On<MessageGetUserChallengeMode>([](Caller& caller) {
        Club& club = *caller.club;
        UpdateChallenge(club);
        MessageGetUserChallengeMode::MessageReceiveData reply;
        reply.user_challenge_stages = club.challenge_stages;
        reply.user_challenge_matches = club.challenge_matches;
        reply.master_challenge_teams = ComputerOpponents().teams;
        reply.master_challenge_footballers = ComputerOpponents().footballers;
        reply.ovr_map = Empty;
        for (const auto& row : ChallengeMatchDatabase::GetAll())
            reply.ovr_map[row.Id] = OpponentPower(row.Id);
        if (auto team = club.CurrentTeam(TeamType::Challenge)) reply.user_ovr = club.Power(*team);
        return reply;
    });
    requests.On<MessageStartChallengeMatch>(StartChallenge);
    requests.On<MessageFinishChallengeMatch>(FinishChallenge);
}

}  // namespace sample
