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
#include "sample/server/RequestRouter.h"

// Request handlers for friendly matches and challenge mode.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

// Returns the squad with the number `setId`, or the current squad if the club has no squad with this number.
// Rejects the request if the squad is incomplete.
std::shared_ptr<UserTeam> FindTeam(const Club& club, TeamType type, int setId) {
    std::shared_ptr<UserTeam> found = club.CurrentTeam(type);
    for (const auto& team : club.teams)
        if (team->team_type == static_cast<int>(type) && team->team_set_id == setId) found = team;
    if (!found) throw Refusal(USER_TEAM_IS_NOT_FOUNT);
    if (!IsComplete(club, *found)) throw Refusal(USER_ALREADY_REMOVED_FOOTBALLER, "the squad is incomplete");
    return found;
}

// Returns the match that the club has already started if it is the same as `newMatch`, otherwise null. If it
// is the same, the client is retrying a request whose reply was lost.
const PendingMatch* FindStartedMatch(Caller& caller, const PendingMatch& newMatch) {
    auto found = caller.world.pendingMatches.find(caller.club->Id());
    if (found == caller.world.pendingMatches.end()) return nullptr;
    const PendingMatch& last = found->second;
    bool isSame = std::tie(last.kind, last.matchId, last.teamSetId, last.opponentId) ==
                  std::tie(newMatch.kind, newMatch.matchId, newMatch.teamSetId, newMatch.opponentId);
    return isSame && !last.reply.has_value() ? &last : nullptr;
}

const PendingMatch& Begin(Caller& caller, PendingMatch match) {
    match.statusId = caller.club->NewId();
    match.transaction = caller.world.RandomText(20);
    return caller.world.pendingMatches[caller.club->Id()] = match;
}

// Simulates the match that the client has started. If the client retries the request, it gets the same reply.
template <class Reply>
Reply Finish(Caller& caller, PendingMatch::Kind kind, int statusId, const std::string& transaction,
             Reply (*play)(Caller&, const PendingMatch&)) {
    auto found = caller.world.pendingMatches.find(caller.club->Id());
    if (found == caller.world.pendingMatches.end() || found->second.kind != kind ||
        found->second.statusId != statusId || found->second.transaction != transaction)
        throw Refusal(INVALID_ARGUMENT, "this match hasn't been started");
    PendingMatch& match = found->second;
    if (!match.reply.has_value()) match.reply = play(caller, match);
    return std::any_cast<const Reply&>(match.reply);
}

PlayedMatch PlayWithOverrides(World& world, const MatchSide& home, const MatchSide& away, int statusId,
                              bool isHome) {
    MatchOptions options{statusId, false, world.nextMatch.WithHomeFirst(isHome)};
    world.nextMatch = {};
    return PlayMatch(home, away, options, world.Generator());
}

// Returns the result of a match and the texts that review it, from the point of view of the player's club.
std::shared_ptr<MatchApiReceiveData::UserMatchResult> MakeResult(Caller& caller, const PlayedMatch& match,
                                                                 const PendingMatch& started, bool isHome) {
    enum { Win = 1, Lose = 2, Draw = 3 };
    auto result = std::make_shared<MatchApiReceiveData::UserMatchResult>();
    result->id = result->user_match_status_id = started.statusId;
    result->match_type = 1;
    result->user_id = caller.club->Id();
    result->opponent_user_id = started.opponentId;
    result->is_home = isHome;
    result->user_score = isHome ? match.HomeGoals() : match.AwayGoals();
    result->opponent_user_score = isHome ? match.AwayGoals() : match.HomeGoals();
    int lead = result->user_score - result->opponent_user_score;
    result->match_result = lead > 0 ? Win : lead < 0 ? Lose : Draw;
    result->is_mom_home_team = match.isBestInHomeTeam;
    result->mon_user_footballer_id = match.bestFootballer;

    const MatchReview& review = isHome ? match.homeReview : match.awayReview;
    result->result_text_key = review.result_text_key;
    result->good_text_key = review.good_text_key;
    result->bad_text_key = review.bad_text_key;
    result->good_footballer_id = review.good_footballer_id;
    result->bad_footballer_id = review.bad_footballer_id;
    return result;
}

// Updates the club's statistics and missions after a match.
void CountMatch(Caller& caller, const PlayedMatch& match,
                const MatchApiReceiveData::UserMatchResult& result) {
    Club& club = *caller.club;
    club.CountMatch(result.is_home ? match.home_players : match.away_players);
    const int lead = result.user_score - result.opponent_user_score;
    club.single_win += lead > 0;
    club.single_draw += lead == 0;
    club.single_lose += lead < 0;
    club.single_goal += result.user_score;
    club.single_goal_against += result.opponent_user_score;
    CountMissionEvent(club, MissionEvent::PlayMatch, caller.now);
    if (lead > 0) CountMissionEvent(club, MissionEvent::WinMatch, caller.now);
}

// Friendly matches use the championship squad, except the event match, which uses the event squad.
TeamType TeamTypeFor(int matchId) {
    constexpr int eventMatchId = 999;
    return matchId == eventMatchId ? TeamType::Event : TeamType::Championship;
}

MessageStartMatch::MessageReceiveData StartFriendly(Caller& caller,
                                                    const MessageStartMatch::MessageSendData& request) {
    auto opponent = caller.world.Find(request.opponent_user_id);
    if (!opponent) throw Refusal(USER_IS_NOT_FOUND);
    FindTeam(*caller.club, TeamTypeFor(request.match_id), request.team_set_id);
    FindTeam(*opponent, TeamTypeFor(request.match_id), 0);
    PendingMatch newMatch{PendingMatch::Friendly, request.match_id, request.team_set_id,
                          request.opponent_user_id};
    const PendingMatch* started = FindStartedMatch(caller, newMatch);
    if (!started) DiscardUnfinishedMatch(caller.world, *caller.club);
    const PendingMatch& match = started ? *started : Begin(caller, newMatch);
    return {{}, match.statusId, match.transaction};
}

MessageFinishMatch::MessageReceiveData PlayFriendly(Caller& caller, const PendingMatch& started) {
    auto opponent = caller.world.Find(started.opponentId);
    caller.world.nextOpponents.erase(caller.club->Id());
    const TeamType type = TeamTypeFor(started.matchId);
    MatchSide home = SideOf(*caller.club, *FindTeam(*caller.club, type, started.teamSetId), caller.now);
    MatchSide away = SideOf(*opponent, *FindTeam(*opponent, type, 0), caller.now,
                            opponent->devices.empty() ? PersonsOf(home) : std::set<int>());
    PlayedMatch match = PlayWithOverrides(caller.world, home, away, started.statusId, true);
    MessageFinishMatch::MessageReceiveData reply;
    match.CopyTo(reply);
    reply.match_result = MakeResult(caller, match, started, true);
    CountMatch(caller, match, *reply.match_result);
    return reply;
}

MessageStartChallengeMatch::MessageReceiveData StartChallenge(
    Caller& caller, const MessageStartChallengeMatch::MessageSendData& request) {
    Club& club = *caller.club;
    PendingMatch newMatch{PendingMatch::Challenge, request.challenge_match_id, request.team_set_id};
    if (const PendingMatch* started = FindStartedMatch(caller, newMatch))
        return {{}, club.point, started->statusId, started->transaction};
    UpdateChallenge(club);
    auto record = std::ranges::find_if(club.challenge_matches, [&](const auto& match) {
        return match->challenge_match_id == request.challenge_match_id;
    });
    if (record == club.challenge_matches.end())
        throw Refusal(INVALID_ARGUMENT, "this match isn't unlocked yet");
    FindTeam(club, TeamType::Challenge, request.team_set_id);
    DiscardUnfinishedMatch(caller.world, club);
    if (!club.SpendVitality(ChallengeMatchDatabase::Get(request.challenge_match_id).ActionPoint, caller.now))
        throw Refusal(NOT_ENOUGH_POINT);
    const PendingMatch& match = Begin(caller, newMatch);
    return {{}, club.point, match.statusId, match.transaction};
}

// Returns true if the club has fulfilled a bonus task in a match. The string CHALLENGE_BONUS_1_DESCRIPTION
// describes task 1, and so on.
bool IsAchieved(int task, const PlayedMatch& match, bool isHome) {
    int own = isHome ? match.HomeGoals() : match.AwayGoals();
    int other = isHome ? match.AwayGoals() : match.HomeGoals();
    const auto &half = *match.half_game_results.front(), &last = *match.half_game_results.back();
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
            return (isHome ? half.home_team_score : half.away_team_score) > 0;
        case 6:
            return std::ranges::none_of(
                isHome ? match.home_players : match.away_players,
                [](const auto& player) { return player->yellow_card_count > 0 || player->is_red_card; });
        case 7:
            return (isHome ? last.home_team_skill_performed_count : last.away_team_skill_performed_count) >=
                   3;
        case 8:
            return (last.home_team_control_power > last.away_team_control_power) == isHome;
        default:
            return false;
    }
}

int ScaleByResult(int value, int lead) {
    const char* key = lead > 0   ? "CHALLENGE_EXP_FACTOR_WIN"
                      : lead < 0 ? "CHALLENGE_EXP_FACTOR_LOSE"
                                 : "CHALLENGE_EXP_FACTOR_DRAW";
    return static_cast<int>(std::ceil(value * (ConfigDatabase::GetConfigKeyFloat(key) / 100)));
}

// Adds experience to all of the club's footballers who played in a match. Returns them for the reply.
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

MessageFinishChallengeMatch::MessageReceiveData PlayChallenge(Caller& caller, const PendingMatch& started) {
    enum { New = 0, Release = 1, Cleared = 2 };
    Club& club = *caller.club;
    ChallengeMatchMaster row = ChallengeMatchDatabase::Get(started.matchId);
    const auto opponents = ComputerTeams::Teams();
    auto other = std::ranges::find(opponents, row.ChallengeTeamId, [](const auto& team) { return team->id; });
    if (other == opponents.end()) throw Refusal(USER_TEAM_IS_NOT_FOUNT);
    MatchSide playerSide = SideOf(club, *FindTeam(club, TeamType::Challenge, started.teamSetId), caller.now);
    MatchSide computerSide =
        SideOf(**other, ComputerTeams::Footballers(PersonsOf(playerSide), row.ChallengeTeamId));
    PlayedMatch match =
        PlayWithOverrides(caller.world, row.IsHome ? playerSide : computerSide,
                          row.IsHome ? computerSide : playerSide, started.statusId, row.IsHome);

    MessageFinishChallengeMatch::MessageReceiveData reply;
    match.CopyTo(reply);
    reply.match_result = MakeResult(caller, match, started, row.IsHome);
    CountMatch(caller, match, *reply.match_result);
    CountMissionEvent(club, MissionEvent::SpendVitality, caller.now, row.ActionPoint);
    int lead = reply.match_result->user_score - reply.match_result->opponent_user_score;

    // Pays only the rewards that the club hadn't earned before this match.
    UpdateChallenge(club);
    auto earlierRewards = EarnedRewards(club);
    for (auto& record : club.challenge_matches) {
        if (record->challenge_match_id != started.matchId) continue;
        record = Clone(*record);
        if (record->state == New) record->state = Release;
        if (lead > 0) record->state = Cleared;
        record->mission_1_state |= IsAchieved(row.MissionType1, match, row.IsHome);
        record->mission_2_state |= IsAchieved(row.MissionType2, match, row.IsHome);
        record->mission_3_state |= IsAchieved(row.MissionType3, match, row.IsHome);
    }
    UpdateChallenge(club);
    reply.obtained_rewards = Empty;
    for (int reward : EarnedRewards(club)) {
        if (std::ranges::find(earlierRewards, reward) != earlierRewards.end()) continue;
        for (const auto& line : Rewards::All()) {
            if (line->reward_id != reward) continue;
            club.AddPresent(line->obj_type, line->obj_id, line->obj_num, "PRESENT_REASON_CHALLENGE",
                            caller.now);
            reply.obtained_rewards.push_back(line);
        }
    }

    club.AddExperience(ScaleByResult(row.UserExp, lead));
    club.AddItem(ItemId::Cash, ScaleByResult(row.Cache, lead));
    reply.user_footballers =
        Train(club, row.IsHome ? match.home_players : match.away_players, ScaleByResult(row.Exp, lead));
    reply.user = club.user;
    reply.user_point = club.point;
    reply.user_items = club.items;
    reply.user_challenge_stages = club.challenge_stages;
    reply.user_challenge_matches = club.challenge_matches;
    return reply;
}

// Returns the statistics of a match and of all footballers in it.
template <class Reply>
MessageGetGameResult::MessageReceiveData StatisticsOf(const World& world, const Reply& match) {
    using Player = MessageGetGameResult::UserFootballeGameResult;
    const MatchApiReceiveData::UserMatchResult& result = *match.match_result;
    auto teamOf = [&](MatchTeamData lineUp, int owner) {
        auto team = std::make_shared<UserTeam>();
        team->user_id = owner;
        for (int slot = 0; slot < UserTeam::SlotCount; slot++)
            team->Footballer(slot) = lineUp.Footballer(slot);
        for (int slot = 0; slot < UserTeam::FieldSlotCount; slot++)
            team->Position(slot) = lineUp.Position(slot);
        return team;
    };
    auto playersOf = [&](const auto& players, int owner) {
        auto club = world.Find(owner);
        List<Player> all = Empty;
        for (const auto& player : players) {
            const auto& record = *player->user_footballer;
            auto footballer = club ? club->Footballer(record.id) : nullptr;
            if (!footballer)
                footballer = Clone(UserFootballer{
                    .id = record.id, .footballer_id = record.footballer_id, .level = record.level});
            all.push_back(
                Clone(Player{.user_footballer = footballer,
                             .shoot_count = player->shoot_count,
                             .foul_count = player->foul_count,
                             .yellow_card_count = player->yellow_card_count,
                             .is_red_card = player->is_red_card,
                             .rating = player->rating,
                             .scene_count = player->scene_count,
                             .is_mom = player->is_mom,
                             .changed_from_user_footballer_id = player->changed_from_user_footballer_id}));
        }
        return all;
    };
    const int home = result.is_home ? result.user_id : result.opponent_user_id;
    const int away = result.is_home ? result.opponent_user_id : result.user_id;
    return {{},
            match.half_game_results,
            teamOf(*match.home_match_team, home),
            teamOf(*match.away_match_team, away),
            playersOf(match.home_players, home),
            playersOf(match.away_players, away)};
}

}  // namespace

void AddMatchRequests(RequestRouter& requests) {
    requests.On<MessageStartMatch>(StartFriendly);
    requests.On<MessageFinishMatch>([](Caller& caller, const MessageFinishMatch::MessageSendData& request) {
        return Finish(caller, PendingMatch::Friendly, request.user_match_status_id, request.transaction_id,
                      PlayFriendly);
    });
    requests.On<MessageGetGameResult>(
        [](Caller& caller, const MessageGetGameResult::MessageSendData& request) {
            auto found = caller.world.pendingMatches.find(caller.club->Id());
            if (found == caller.world.pendingMatches.end() || !found->second.reply.has_value() ||
                found->second.statusId != request.user_match_status_id)
                throw Refusal(INVALID_ARGUMENT, "only the result of the last match is available");
            const std::any& reply = found->second.reply;
            if (auto* friendly = std::any_cast<MessageFinishMatch::MessageReceiveData>(&reply))
                return StatisticsOf(caller.world, *friendly);
            return StatisticsOf(caller.world,
                                std::any_cast<const MessageFinishChallengeMatch::MessageReceiveData&>(reply));
        });
    requests.On<MessageReward>([](Caller&) { return MessageReward::MessageReceiveData{{}, Rewards::All()}; });

    requests.On<MessageGetUserChallengeMode>([](Caller& caller) {
        Club& club = *caller.club;
        UpdateChallenge(club);
        MessageGetUserChallengeMode::MessageReceiveData reply;
        reply.user_challenge_stages = club.challenge_stages;
        reply.user_challenge_matches = club.challenge_matches;
        reply.master_challenge_teams = ComputerTeams::Teams();
        reply.ovr_map = Empty;
        for (const auto& row : ChallengeMatchDatabase::GetAll())
            reply.ovr_map[row.Id] = OpponentPower(row.Id);
        std::set<int> rivals;
        if (auto team = club.CurrentTeam(TeamType::Challenge)) {
            reply.user_ovr = club.Power(*team);
            rivals = PersonsOf(SideOf(club, *team, caller.now));
        }
        reply.master_challenge_footballers = ComputerTeams::Footballers(rivals);
        return reply;
    });
    requests.On<MessageStartChallengeMatch>(StartChallenge);
    requests.On<MessageFinishChallengeMatch>(
        [](Caller& caller, const MessageFinishChallengeMatch::MessageSendData& request) {
            return Finish(caller, PendingMatch::Challenge, request.user_challenge_status_id,
                          request.transaction_id, PlayChallenge);
        });
}

}  // namespace sample
