/*
 * Handles friendly and challenge matches in two steps. A start request checks the squads and
 * stores a PendingMatch with a new id and a random transaction text. The finish request must
 * present both again; it then simulates the match, updates the club and keeps the reply inside
 * that PendingMatch. The world holds one such entry per club, so it serves to recognise retries at
 * both steps and also supplies the statistics of the last played match. Challenge matches
 * additionally cost vitality at the start and give experience, cash and presents at the end.
 */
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

// No squad has this number, so FindCompleteTeam() returns the current one.
constexpr int currentSquad = 0;

// Returns the squad with the number `setId`, or the current squad if the club has no squad with this number.
// Rejects the request if the squad is incomplete.
std::shared_ptr<UserTeam> FindCompleteTeam(const Club& club, TeamType type, int setId) {
    // Handlers call this both when a match starts and when it is played, because the squad can
    // change in between. A squad number that was valid at the start but is gone by the finish
    // falls back to the current squad without an error.
    auto team = club.Team(type, setId);
    if (!team) team = club.CurrentTeam(type);
    if (!team) throw Refusal(USER_TEAM_IS_NOT_FOUNT);
    if (!IsComplete(club, *team)) throw Refusal(USER_ALREADY_REMOVED_FOOTBALLER, "the squad is incomplete");
    return team;
}

// Returns the match that the club has started last, or null if there is none.
PendingMatch* FindLastMatch(Caller& caller) {
    // The pointer leads to the stored entry itself, not to a copy, which lets FinishMatch() save
    // the reply through it. Don't use it after the entry may have been erased.
    const auto found = caller.world.pendingMatches.find(caller.club->Id());
    return found == caller.world.pendingMatches.end() ? nullptr : &found->second;
}

// Returns the match that the club has already started if it is the same as `newMatch`, otherwise null. If it
// is the same, the client is retrying a request whose reply was lost.
const PendingMatch* FindStartedMatch(Caller& caller, const PendingMatch& newMatch) {
    const PendingMatch* last = FindLastMatch(caller);
    // A match that already has a reply is over, so the same request then means a new match and
    // must not get the old id back.
    const bool isWaiting = last && !last->reply.has_value();  // it hasn't been played yet
    if (!isWaiting) return nullptr;

    // All four values must agree. If the club has started match 5 against club 7 with squad 1,
    // repeating that request finds it, but asking for squad 2 gives null and the caller starts a
    // new match. Challenge matches leave opponentId unset on both sides, so it doesn't affect
    // their comparison.
    const bool isSame = std::tie(last->kind, last->matchId, last->teamSetId, last->opponentId) ==
                        std::tie(newMatch.kind, newMatch.matchId, newMatch.teamSetId, newMatch.opponentId);
    return isSame ? last : nullptr;
}

// Gives the match its id and transaction text and makes it the club's last match. The result
// refers to the entry in the world's map, not to the parameter `match`.
const PendingMatch& StartMatch(Caller& caller, PendingMatch match) {
    match.statusId = caller.club->NewId();
    match.transaction = caller.world.RandomText(20);
    PendingMatch& pendingMatch = caller.world.pendingMatches[caller.club->Id()];
    // Replaces the whole entry, including the reply of the previous match. From here on
    // GetStatistics() can't return that earlier match, and the new one counts as waiting because
    // it has no reply yet.
    pendingMatch = match;
    return pendingMatch;
}

// Simulates the match that the client has started. If the client retries the request, it gets the same reply.
template <class Reply>
Reply FinishMatch(Caller& caller, PendingMatch::Kind kind, int statusId, const std::string& transaction,
                  Reply (*play)(Caller&, const PendingMatch&)) {
    // `play` does the simulation and also changes the club, so it must run once per started match.
    // The stored reply guarantees this: a retry skips `play` and gets a copy of what is stored.
    PendingMatch* match = FindLastMatch(caller);
    // Comparing the kind also protects the cast below: a friendly match holds a different reply
    // type from a challenge match, and std::any_cast to the wrong type throws.
    const bool isStarted =
        match && match->kind == kind && match->statusId == statusId && match->transaction == transaction;
    if (!isStarted) throw Refusal(INVALID_ARGUMENT, "this match hasn't been started");

    // The reply is stored after `play` returns. If `play` throws a Refusal, the match remains
    // unplayed and the client can send the request again.
    if (!match->reply.has_value()) match->reply = play(caller, *match);
    return std::any_cast<const Reply&>(match->reply);
}

// Simulates a match with the events and the result that a developer command may have chosen for it.
PlayedMatch PlayWithOverrides(World& world, const MatchSide& home, const MatchSide& away, int statusId,
                              bool isHome) {
    // `isCup` keeps its default of false, so a tie isn't decided by an additional attack and
    // callers have to handle draws.
    const MatchOptions options{.id = statusId, .overrides = world.matchOverrides.WithHomeFirst(isHome)};
    // The overrides apply to one match. They are cleared after `options` has taken them but before
    // the simulation, so they don't carry over to the next match even if PlayMatch() throws.
    world.matchOverrides = {};
    return PlayMatch(home, away, options, world.Generator());
}

// Returns the result of a match and the texts that review it, from the point of view of the player's club.
std::shared_ptr<MatchApiReceiveData::UserMatchResult> MakeResultRecord(Caller& caller,
                                                                       const PlayedMatch& match,
                                                                       const PendingMatch& started,
                                                                       bool isHome) {
    enum { Win = 1, Lose = 2, Draw = 3 };
    auto result = std::make_shared<MatchApiReceiveData::UserMatchResult>();
    result->id = result->user_match_status_id = started.statusId;
    result->match_type = 1;
    result->user_id = caller.club->Id();
    result->opponent_user_id = started.opponentId;
    result->is_home = isHome;
    result->is_mom_home_team = match.isBestInHomeTeam;
    result->mon_user_footballer_id = match.bestFootballer;

    // From here on the scores are seen from the club's side. If the home team loses 1:3 and the
    // club plays away, user_score is 3, opponent_user_score is 1 and the result is Win.
    result->user_score = isHome ? match.HomeGoals() : match.AwayGoals();
    result->opponent_user_score = isHome ? match.AwayGoals() : match.HomeGoals();
    // Draw is the starting value, and at most one of the two comparisons below can replace it.
    result->match_result = Draw;
    if (result->user_score > result->opponent_user_score) result->match_result = Win;
    if (result->user_score < result->opponent_user_score) result->match_result = Lose;

    const MatchReview& review = isHome ? match.homeReview : match.awayReview;
    result->result_text_key = review.result_text_key;
    result->good_text_key = review.good_text_key;
    result->bad_text_key = review.bad_text_key;
    result->good_footballer_id = review.good_footballer_id;
    result->bad_footballer_id = review.bad_footballer_id;
    return result;
}

// Updates the club's statistics and missions after a match.
void UpdateStatistics(Caller& caller, const PlayedMatch& match,
                      const MatchApiReceiveData::UserMatchResult& result) {
    // Adds to running totals, so calling it twice for a match would count the match twice.
    // PlayFriendly() and PlayChallenge() run it as part of `play`, which FinishMatch() doesn't
    // repeat once there is a reply.
    Club& club = *caller.club;
    club.AddMatchStatistics(result.is_home ? match.home_players : match.away_players);
    club.RememberReview(result.is_home ? match.homeReview : match.awayReview);

    // Each comparison adds 1 or 0, so exactly one of the three counters grows. With a score of
    // 1:2, `lead` is -1 and just single_lose goes up.
    const int lead = result.user_score - result.opponent_user_score;
    club.single_win += lead > 0;
    club.single_draw += lead == 0;
    club.single_lose += lead < 0;
    club.single_goal += result.user_score;
    club.single_goal_against += result.opponent_user_score;

    // A won match counts for both events; a draw or a defeat counts only as played.
    AddMissionProgress(club, MissionEvent::PlayMatch, caller.now);
    if (lead > 0) AddMissionProgress(club, MissionEvent::WinMatch, caller.now);
}

// Friendly matches use the championship squad, except the event match, which uses the event squad.
TeamType TeamTypeFor(int matchId) {
    // Both StartFriendly() and PlayFriendly() derive the squad type from the match id, so the
    // squad checked at the start has the same type as the one that plays.
    constexpr int eventMatchId = 999;
    return matchId == eventMatchId ? TeamType::Event : TeamType::Championship;
}

// Checks both clubs' squads and then returns the id and transaction text that the finish request
// has to present. Nothing is simulated yet.
MessageStartMatch::MessageReceiveData StartFriendly(Caller& caller,
                                                    const MessageStartMatch::MessageSendData& request) {
    const auto opponent = caller.world.Find(request.opponent_user_id);
    if (!opponent) throw Refusal(USER_IS_NOT_FOUND);

    // Rejects the request if one of the squads is incomplete.
    FindCompleteTeam(*caller.club, TeamTypeFor(request.match_id), request.team_set_id);
    // The requested squad number belongs to the caller's club and says nothing about the
    // opponent's squads, so the opponent uses its current one.
    FindCompleteTeam(*opponent, TeamTypeFor(request.match_id), currentSquad);

    const PendingMatch newMatch{.kind = PendingMatch::Friendly,
                                .matchId = request.match_id,
                                .teamSetId = request.team_set_id,
                                .opponentId = request.opponent_user_id};
    // A retry gets the id and transaction text of the waiting match. Creating new ones would make
    // the earlier pair useless to a client that did receive it.
    const PendingMatch* match = FindStartedMatch(caller, newMatch);
    if (!match) {
        // Must come before StartMatch(), which overwrites the club's entry; afterwards the earlier
        // match could no longer be found.
        DiscardUnfinishedMatch(caller.world, *caller.club);
        match = &StartMatch(caller, newMatch);
    }
    return {.user_match_status_id = match->statusId, .transaction_id = match->transaction};
}

// Called through FinishMatch(). It looks up both squads again, so changes made since the start
// request take part in the match.
MessageFinishMatch::MessageReceiveData PlayFriendly(Caller& caller, const PendingMatch& started) {
    constexpr bool isHome = true;  // the player's club always plays its friendly matches at home
    const auto opponent = caller.world.Find(started.opponentId);
    caller.world.nextOpponents.erase(caller.club->Id());

    const TeamType type = TeamTypeFor(started.matchId);
    const auto homeTeam = FindCompleteTeam(*caller.club, type, started.teamSetId);
    const MatchSide home = SideOf(*caller.club, *homeTeam, caller.now);
    // Simulated clubs replace footballers who also play for the player's club.
    std::set<int> unavailablePersons;
    // The home side has to be built first, because its persons decide whom a simulated club must
    // replace. A club with a real player keeps its own line-up, even if the same person then
    // appears on both sides.
    if (!opponent->HasPlayer()) unavailablePersons = PersonsOf(home);
    const auto awayTeam = FindCompleteTeam(*opponent, type, currentSquad);
    const MatchSide away = SideOf(*opponent, *awayTeam, caller.now, unavailablePersons);
    const PlayedMatch match = PlayWithOverrides(caller.world, home, away, started.statusId, isHome);

    // CopyTo() doesn't set match_result. The result record must be made before UpdateStatistics(),
    // which reads the score and the side from it.
    MessageFinishMatch::MessageReceiveData reply;
    match.CopyTo(reply);
    reply.match_result = MakeResultRecord(caller, match, started, isHome);
    UpdateStatistics(caller, match, *reply.match_result);
    return reply;
}

// Works like StartFriendly(), but the match has to be unlocked and costs vitality.
MessageStartChallengeMatch::MessageReceiveData StartChallenge(
    Caller& caller, const MessageStartChallengeMatch::MessageSendData& request) {
    Club& club = *caller.club;
    const PendingMatch newMatch{.kind = PendingMatch::Challenge,
                                .matchId = request.challenge_match_id,
                                .teamSetId = request.team_set_id};
    const PendingMatch* match = FindStartedMatch(caller, newMatch);
    // A retry of a waiting match skips this whole block, so the club doesn't pay a second time.
    if (!match) {
        // Brings the list of matches up to date first, so that a match whose conditions have been
        // met since the last call is found below.
        UnlockChallengeMatches(club);
        const bool isUnlocked = std::ranges::any_of(club.challenge_matches, [&](const auto& record) {
            return record->challenge_match_id == request.challenge_match_id;
        });
        if (!isUnlocked) throw Refusal(INVALID_ARGUMENT, "this match isn't unlocked yet");
        // Rejects the request if the squad is incomplete.
        FindCompleteTeam(club, TeamType::Challenge, request.team_set_id);

        DiscardUnfinishedMatch(caller.world, club);
        const int price = ChallengeMatchDatabase::Get(request.challenge_match_id).ActionPoint;
        // Payment comes after the checks of the match and the squad, so a request refused by them
        // costs nothing. It comes before StartMatch(), so a club without enough vitality gets no
        // new match.
        if (!club.SpendVitality(price, caller.now)) throw Refusal(NOT_ENOUGH_POINT);
        match = &StartMatch(caller, newMatch);
    }
    return {.user_point = club.point,
            .user_challenge_status_id = match->statusId,
            .transaction_id = match->transaction};
}

// Bonus tasks in challenge mode. The string CHALLENGE_BONUS_1_DESCRIPTION describes task 1, and so on.
enum BonusTask {
    // IsAchieved() compares these values with the task numbers from the challenge match table.
    // Changing their order would give existing rows different tasks; a new task needs the next
    // number and its own case there.
    WinTheMatch = 1,
    WinByTwoGoals,
    KeepACleanSheet,
    ScoreThreeGoals,
    ScoreInTheFirstHalf,
    GetNoCards,
    UseThreeSkills,
    HaveMorePossession
};

// Judges one bonus task from the side of the player's club, which `isHome` selects. It depends
// only on this match; SaveChallengeResult() combines the answer with earlier ones.
bool IsAchieved(int task, const PlayedMatch& match, bool isHome) {
    const int scored = isHome ? match.HomeGoals() : match.AwayGoals();
    const int conceded = isHome ? match.AwayGoals() : match.HomeGoals();
    // The last entry holds the score of the whole match, not of the second half alone. The list
    // must not be empty.
    const auto &firstHalf = *match.half_game_results.front(), &wholeMatch = *match.half_game_results.back();
    const auto& players = isHome ? match.home_players : match.away_players;
    switch (task) {
        case WinTheMatch:
            return scored > conceded;
        case WinByTwoGoals:
            // A 3:1 win is enough, since 3 >= 1 + 2. A 2:1 win isn't, since 2 < 3.
            return scored >= conceded + 2;
        case KeepACleanSheet:
            return conceded == 0;
        case ScoreThreeGoals:
            return scored >= 3;
        case ScoreInTheFirstHalf:
            return (isHome ? firstHalf.home_team_score : firstHalf.away_team_score) > 0;
        case GetNoCards:
            return std::ranges::none_of(players, [](const auto& player) {
                return player->yellow_card_count > 0 || player->is_red_card;
            });
        case UseThreeSkills: {
            const int usedSkills = isHome ? wholeMatch.home_team_skill_performed_count
                                          : wholeMatch.away_team_skill_performed_count;
            return usedSkills >= 3;
        }
        case HaveMorePossession: {
            const float possession =
                isHome ? wholeMatch.home_team_control_power : wholeMatch.away_team_control_power;
            // Possession is a share from 0 to 1, and exactly half isn't enough.
            return possession > 0.5f;
        }
        default:
            // A number outside 1 to 8 is never achieved, so its flag simply keeps its value.
            return false;
    }
}

// Returns the part of a reward that the club gets after a match with the goal difference `lead`.
int ScaleByResult(int reward, int lead) {
    // The factors are percentages, and the result is rounded up. With a factor of 50, a reward of
    // 15 becomes 7.5 and then 8, so a small reward doesn't shrink to zero unless the factor is
    // zero.
    const char* factorName = "CHALLENGE_EXP_FACTOR_DRAW";
    if (lead > 0) factorName = "CHALLENGE_EXP_FACTOR_WIN";
    if (lead < 0) factorName = "CHALLENGE_EXP_FACTOR_LOSE";
    return static_cast<int>(std::ceil(reward * (ConfigDatabase::GetConfigKeyFloat(factorName) / 100)));
}

// Adds experience to all of the club's footballers who played in a match. Returns them for the reply.
List<UserFootballer> GiveExperience(Club& club, const PlayerResults& players, int exp) {
    List<UserFootballer> trained = Empty;
    for (auto& footballer : club.footballers) {
        // The results can also list footballers who stayed on the bench, so is_participated has to
        // be checked as well as the id.
        const bool hasPlayed = std::ranges::any_of(players, [&](const auto& player) {
            return player->is_participated && player->user_footballer->id == footballer->id;
        });
        if (!hasPlayed) continue;
        // Puts a changed copy into the club's list. Anything that still holds the earlier object
        // keeps the old values.
        footballer = Clone(*footballer);
        AddExperience(*footballer, exp);
        trained.push_back(footballer);
    }
    return trained;
}

// Creates the computer-controlled opponent in a challenge match.
MatchSide MakeChallengeOpponent(int teamId, const MatchSide& playerSide) {
    // The list needs a variable of its own, because the iterator `team` points into it and is
    // compared with its end.
    const auto teams = ComputerTeams::Teams();
    const auto team = std::ranges::find(teams, teamId, [](const auto& team) { return team->id; });
    if (team == teams.end()) throw Refusal(USER_TEAM_IS_NOT_FOUNT);
    // The player's side must exist before this call, since its persons influence which footballers
    // the computer's team gets.
    return SideOf(**team, ComputerTeams::Footballers(PersonsOf(playerSide), teamId));
}

// Records the result of a challenge match and the bonus tasks that the club has fulfilled in it.
void SaveChallengeResult(Club& club, const ChallengeMatchMaster& row, const PlayedMatch& match, int lead) {
    for (auto& record : club.challenge_matches) {
        if (record->challenge_match_id != row.Id) continue;
        record = Clone(*record);
        // The state only moves forward here: the first match turns New into Started, and a win
        // sets Completed. Losing or drawing a completed match again leaves it completed.
        if (record->state == ChallengeState::New) record->state = ChallengeState::Started;
        if (lead > 0) record->state = ChallengeState::Completed;
        // `|=` keeps tasks that were fulfilled in earlier matches, so the club can collect the
        // three tasks over several attempts.
        record->mission_1_state |= IsAchieved(row.MissionType1, match, row.IsHome);
        record->mission_2_state |= IsAchieved(row.MissionType2, match, row.IsHome);
        record->mission_3_state |= IsAchieved(row.MissionType3, match, row.IsHome);
    }
}

// Puts all rewards that the club has earned since `earlierRewards` into the present box, and returns them.
List<RewardMasterData> GiveNewRewards(Caller& caller, const std::vector<int>& earlierRewards) {
    List<RewardMasterData> newRewards = Empty;
    // Compares the rewards earned now with the earlier list. If that was 1 and 2 and the club now
    // has 1, 2 and 5, only reward 5 is given. A reward can have several lines in the table, and
    // each line becomes a present of its own.
    for (int reward : EarnedRewards(*caller.club)) {
        if (std::ranges::find(earlierRewards, reward) != earlierRewards.end()) continue;
        for (const auto& line : Rewards::All()) {
            if (line->reward_id != reward) continue;
            caller.club->AddPresent(line->obj_type, line->obj_id, line->obj_num, "PRESENT_REASON_CHALLENGE",
                                    caller.now);
            newRewards.push_back(line);
        }
    }
    return newRewards;
}

// Called through FinishMatch(). After the simulation it saves the result, gives the rewards, and
// fills in the club's data last, so that the reply shows the state after all changes.
MessageFinishChallengeMatch::MessageReceiveData PlayChallenge(Caller& caller, const PendingMatch& started) {
    Club& club = *caller.club;
    const ChallengeMatchMaster row = ChallengeMatchDatabase::Get(started.matchId);
    const auto team = FindCompleteTeam(club, TeamType::Challenge, started.teamSetId);
    const MatchSide playerSide = SideOf(club, *team, caller.now);
    const MatchSide computerSide = MakeChallengeOpponent(row.ChallengeTeamId, playerSide);
    const PlayedMatch match =
        PlayWithOverrides(caller.world, row.IsHome ? playerSide : computerSide,
                          row.IsHome ? computerSide : playerSide, started.statusId, row.IsHome);

    MessageFinishChallengeMatch::MessageReceiveData reply;
    match.CopyTo(reply);
    reply.match_result = MakeResultRecord(caller, match, started, row.IsHome);
    UpdateStatistics(caller, match, *reply.match_result);
    // Spent vitality counts for missions when the match is played, not when it is paid for, so a
    // match that is never finished adds nothing.
    AddMissionProgress(club, MissionEvent::SpendVitality, caller.now, row.ActionPoint);

    const int lead = reply.match_result->user_score - reply.match_result->opponent_user_score;
    UnlockChallengeMatches(club);
    // The list of earned rewards must be taken before the result is saved. Taken later, it would
    // already contain the new rewards, and GiveNewRewards() would find no difference.
    const std::vector<int> earlierRewards = EarnedRewards(club);
    SaveChallengeResult(club, row, match, lead);
    // The saved result may unlock further matches. This has to happen before the rewards are
    // compared and before the lists are copied into the reply.
    UnlockChallengeMatches(club);
    reply.obtained_rewards = GiveNewRewards(caller, earlierRewards);

    // The club's experience, its cash and the footballers' experience are each scaled and rounded
    // separately.
    club.AddExperience(ScaleByResult(row.UserExp, lead));
    club.AddItem(ItemId::Cash, ScaleByResult(row.Cache, lead));
    const auto& players = row.IsHome ? match.home_players : match.away_players;
    reply.user_footballers = GiveExperience(club, players, ScaleByResult(row.Exp, lead));
    reply.user = club.user;
    reply.user_point = club.point;
    reply.user_items = club.items;
    reply.user_challenge_stages = club.challenge_stages;
    reply.user_challenge_matches = club.challenge_matches;
    return reply;
}

// Turns a line-up from the match into the squad record that the statistics reply uses. Every slot
// gets its footballer, but only the field slots get a cell.
std::shared_ptr<UserTeam> MakeTeamRecord(MatchTeamData lineUp, int clubId) {
    auto team = std::make_shared<UserTeam>();
    team->user_id = clubId;
    for (int slot = 0; slot < UserTeam::SlotCount; slot++)
        team->FootballerId(slot) = lineUp.FootballerId(slot);
    for (int slot = 0; slot < UserTeam::FieldSlotCount; slot++) team->Cell(slot) = lineUp.Cell(slot);
    return team;
}

using PlayerStatistics = MessageGetGameResult::UserFootballeGameResult;

// Returns the statistics of one side's footballers. `club` is null for computer-controlled teams.
List<PlayerStatistics> PlayerStatisticsOf(const Club* club, const PlayerResults& players) {
    List<PlayerStatistics> statistics = Empty;
    for (const auto& player : players) {
        const auto& lineUpEntry = *player->user_footballer;
        // Prefers the club's present record, which includes the experience gained in the match.
        // Without a club, or if the footballer has left it, a minimal record is built from the
        // line-up entry, so the list still has one entry per player.
        auto footballer = club ? club->Footballer(lineUpEntry.id) : nullptr;
        if (!footballer)
            footballer = Clone(UserFootballer{.id = lineUpEntry.id,
                                              .footballer_id = lineUpEntry.footballer_id,
                                              .level = lineUpEntry.level});
        statistics.push_back(Clone(
            PlayerStatistics{.user_footballer = footballer,
                             .shoot_count = player->shoot_count,
                             .foul_count = player->foul_count,
                             .yellow_card_count = player->yellow_card_count,
                             .is_red_card = player->is_red_card,
                             .rating = player->rating,
                             .scene_count = player->scene_count,
                             .is_mom = player->is_mom,
                             .changed_from_user_footballer_id = player->changed_from_user_footballer_id}));
    }
    return statistics;
}

// Returns the statistics of a match and of all footballers in it.
template <class Reply>
MessageGetGameResult::MessageReceiveData StatisticsOf(const World& world, const Reply& match) {
    // Works for both reply types because they use the same field names. The record is written from
    // the player's point of view, so it is turned back into home and away: with user 7, opponent 9
    // and is_home false, the home id is 9.
    const MatchApiReceiveData::UserMatchResult& result = *match.match_result;
    const int homeId = result.is_home ? result.user_id : result.opponent_user_id;
    const int awayId = result.is_home ? result.opponent_user_id : result.user_id;
    return {.half_game_results = match.half_game_results,
            .home_team = MakeTeamRecord(*match.home_match_team, homeId),
            .away_team = MakeTeamRecord(*match.away_match_team, awayId),
            .home_players = PlayerStatisticsOf(world.Find(homeId).get(), match.home_players),
            .away_players = PlayerStatisticsOf(world.Find(awayId).get(), match.away_players)};
}

MessageGetGameResult::MessageReceiveData GetStatistics(Caller& caller,
                                                       const MessageGetGameResult::MessageSendData& request) {
    // Reads the stored reply and doesn't simulate anything. A match that has been started but not
    // played has no statistics, and the id must be that of the last match.
    const PendingMatch* match = FindLastMatch(caller);
    const bool isAvailable =
        match && match->reply.has_value() && match->statusId == request.user_match_status_id;
    if (!isAvailable) throw Refusal(INVALID_ARGUMENT, "only the result of the last match is available");

    using ChallengeReply = MessageFinishChallengeMatch::MessageReceiveData;
    // The pointer form of std::any_cast returns null for another type, which tells the two kinds
    // of match apart. The reference form below would throw, so a third reply type would need its
    // own branch here.
    if (auto* friendly = std::any_cast<MessageFinishMatch::MessageReceiveData>(&match->reply))
        return StatisticsOf(caller.world, *friendly);
    return StatisticsOf(caller.world, std::any_cast<const ChallengeReply&>(match->reply));
}

// Collects what the challenge screen needs, after unlocking matches so that the lists are current.
MessageGetUserChallengeMode::MessageReceiveData GetChallengeMode(Caller& caller) {
    Club& club = *caller.club;
    UnlockChallengeMatches(club);
    MessageGetUserChallengeMode::MessageReceiveData reply;
    reply.user_challenge_stages = club.challenge_stages;
    reply.user_challenge_matches = club.challenge_matches;
    reply.master_challenge_teams = ComputerTeams::Teams();
    reply.ovr_map = Empty;
    // The opponents' strengths are keyed by match id, not by team id.
    for (const auto& row : ChallengeMatchDatabase::GetAll()) reply.ovr_map[row.Id] = OpponentPower(row.Id);

    std::set<int> ownPersons;
    // A club without a challenge squad is allowed here: user_ovr keeps its default and no persons
    // are passed on to the choice of the computer teams' footballers.
    if (auto team = club.CurrentTeam(TeamType::Challenge)) {
        reply.user_ovr = club.Power(*team);
        ownPersons = PersonsOf(SideOf(club, *team, caller.now));
    }
    reply.master_challenge_footballers = ComputerTeams::Footballers(ownPersons);
    return reply;
}

}  // namespace

// Connects each message type with its handler. The lambdas for finishing a match must pass a kind
// and a play function that belong together, because the function determines which reply type
// FinishMatch() stores and reads.
void AddMatchRequests(RequestRouter& requests) {
    requests.On<MessageStartMatch>(StartFriendly);
    requests.On<MessageFinishMatch>([](Caller& caller, const MessageFinishMatch::MessageSendData& request) {
        return FinishMatch(caller, PendingMatch::Friendly, request.user_match_status_id,
                           request.transaction_id, PlayFriendly);
    });
    requests.On<MessageGetGameResult>(GetStatistics);
    requests.On<MessageReward>(
        [](Caller&) { return MessageReward::MessageReceiveData{.rewards = Rewards::All()}; });

    requests.On<MessageGetUserChallengeMode>(GetChallengeMode);
    requests.On<MessageStartChallengeMatch>(StartChallenge);
    requests.On<MessageFinishChallengeMatch>(
        [](Caller& caller, const MessageFinishChallengeMatch::MessageSendData& request) {
            return FinishMatch(caller, PendingMatch::Challenge, request.user_challenge_status_id,
                               request.transaction_id, PlayChallenge);
        });
}

}  // namespace sample
