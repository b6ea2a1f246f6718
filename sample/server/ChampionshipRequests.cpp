/*
 * Answers the client's championship requests from the campaigns stored in the caller's club, one
 * campaign for each season it has entered. AddChampionshipRequests ties the message types to their
 * handlers. A handler either returns the reply data or refuses the request by throwing a Refusal.
 * Handlers for a single season first look up its campaign by the season id in the request, and
 * then build the reply from it. Joining, choosing a team and paying rewards change the club. The
 * payment handlers also record what has been paid, so a repeated request doesn't pay twice.
 */
#include "game/net/ChampionshipMessages.h"

#include <algorithm>
#include <optional>
#include <ranges>

#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/ProfileMessages.h"
#include "sample/server/Championship.h"
#include "sample/server/RequestRouter.h"

// Request handlers for the championship: seasons, leagues, cups and rewards.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

using Phase = SequencePhase;

// Returns a reference to the campaign in the club's own data, so changes that a handler makes to
// it are kept. A missing campaign ends the request with a refusal, which spares the handlers a
// null check. A campaign from which the club has withdrawn is still found, because `is_given_up`
// isn't checked here.
Campaign& CampaignOf(Caller& caller, int season) {
    for (const auto& campaign : caller.club->campaigns)
        if (campaign->season == season) return *campaign;
    throw Refusal(CHAMPIONSHIP_NOT_JOIN_SEASON);
}

std::shared_ptr<ChampionshipSeason> MakeSeason(const SeasonCalendar& calendar,
                                               const SeasonOverrides& overrides = {}) {
    static constexpr int finished = 2, groupCount = 16;
    auto season = std::make_shared<ChampionshipSeason>();
    season->id = season->season_no = calendar.Season();
    season->championship_id = 1;
    // Seasons are numbered consecutively, so the previous season needs no lookup.
    season->previous_id = season->id - 1;
    season->sequence_id = calendar.Step();
    // The step counts as finished (2) unless it is the one named in the overrides. For example,
    // with `step` 5 and `state` 1, the reply contains 1 while the calendar is at step 5, and 2 at
    // any other step.
    season->sequence_state = calendar.Step() == overrides.step ? overrides.state : finished;
    season->season_end_dt = FormatDate(calendar.End());
    season->division_1_group_num = season->division_2_group_num = groupCount;
    season->division_3_group_num = season->division_4_group_num = groupCount;
    season->tournament_round = cupRounds;
    return season;
}

// Removes the match rewards that a reply has already contained. PayMatchRewards sets the flag when
// it sends them, so rewards that haven't been sent yet survive this call.
void ClearSeenMatchRewards(Club& club) {
    // The flag is reset together with the check. Otherwise, the next call would also delete
    // rewards that were added in the meantime but never sent.
    const bool areSeen = std::exchange(club.match_rewards_told, false);
    if (areSeen) club.match_rewards.clear();
}

// Replies with the club's entries and the seasons they belong to. The two lists can differ in
// length, because a season may be listed without an entry.
MessageGetSeasonList::MessageReceiveData GetSeasons(Caller& caller) {
    // The client sends this request when the player leaves the championship screen, which displays the
    // rewards.
    ClearSeenMatchRewards(*caller.club);

    MessageGetSeasonList::MessageReceiveData reply;
    // Leaves both lists empty. The rewards have been cleared by then, so hiding the seasons
    // doesn't affect them.
    if (caller.world.seasonOverrides.hidesSeasons) return reply;
    const SeasonCalendar current = caller.world.Calendar(caller.now);
    // Older seasons aren't sent. The client only displays the latest ones, and those with new rewards.
    constexpr int maxSeasons = 10;
    const auto& campaigns = caller.club->campaigns;
    // The signed size matters here: with 4 campaigns, the difference is -6 and becomes 0, whereas
    // an unsigned size would wrap around to a huge number. With 13 campaigns, the first 3 are
    // skipped. This relies on the campaigns being stored from the oldest to the latest.
    const auto olderSeasons = std::max<std::ptrdiff_t>(0, std::ssize(campaigns) - maxSeasons);
    for (const auto& campaign : campaigns | std::views::drop(olderSeasons)) {
        // A season that the club has dropped out of sends no entry, but the season itself can
        // still be listed below.
        if (!campaign->HasDroppedOut(current.Season()))
            reply.championship_users.push_back(campaign->members[0]);
        // The current season is left out here because it is added after the loop. Otherwise, a
        // club that takes part in it would receive it twice.
        if (campaign->season != current.Season())
            reply.championship_seasons.push_back(MakeSeason(caller.world.CalendarOf(campaign->season)));
    }
    // The current season is sent even if the club hasn't joined it. It is the only one that the
    // test conditions apply to.
    reply.championship_seasons.push_back(MakeSeason(current, caller.world.seasonOverrides));
    return reply;
}

// Returns only the matches of the player's club. The client doesn't show any others.
template <class Match>
List<Match> OwnMatches(const Campaign& campaign, const List<Match>& matches) {
    List<Match> ownMatches = Empty;
    std::ranges::copy_if(matches, std::back_inserter(ownMatches),
                         [&](const auto& match) { return campaign.IsOwn(*match); });
    return ownMatches;
}

// Rejects the request if the club can't join the season now.
void CheckJoining(const Caller& caller, int season) {
    const SeasonCalendar calendar = caller.world.Calendar(caller.now);
    // The start of the first phase is included and the start of the result phase is not. A club
    // can therefore still join when some or all league matches have already kicked off.
    const bool isOpen = caller.now >= calendar.StartOf(Phase::GroupLeagueInit) &&
                        caller.now < calendar.StartOf(Phase::SeasonResult);
    // The season is compared with the one in progress now, so a request for a past or future
    // season is refused even while joining is open.
    if (season != calendar.Season() || !isOpen) throw Refusal(CHAMPIONSHIP_NOT_JOIN_SEASON);
    if (caller.club->user->level < ConfigDatabase::GetConfig<int>("CS_REQUIRED_LV_TO_JOIN"))
        throw Refusal(INVALID_ARGUMENT, "the club's level is too low");
}

// Handles three cases: a club without a campaign enters the season, a club that has withdrawn
// rejoins with its old campaign, and a club that is already taking part just gets its entry again.
MessageJoinChampionship::MessageReceiveData JoinChampionship(Caller& caller, const SeasonSendData& request) {
    Club& club = *caller.club;
    const auto found = std::ranges::find_if(club.campaigns, [&](const auto& campaign) {
        return campaign->season == request.championship_season_id;
    });
    // Null means that the club has never entered this season. After a withdrawal, the campaign
    // still exists and has `is_given_up` set.
    auto campaign = found == club.campaigns.end() ? nullptr : *found;

    // If the club already takes part in the season, the client is retrying a request whose reply was lost.
    const bool isRetry = campaign && !campaign->is_given_up;
    // A retry also skips the checks. It might arrive after joining has closed, and refusing it
    // would tell the client that a successful request had failed.
    if (!isRetry) {
        CheckJoining(caller, request.championship_season_id);
        if (campaign) {
            RejoinSeason(caller.world, club, *campaign, caller.now);
        } else {
            const List<ChampionshipTeamOrder> noOrders = Empty;
            // The last argument is the join time. Without it, the default of 0 would make the club
            // play the league matches that started before it joined, too.
            campaign = JoinSeason(caller.world, club, caller.now, noOrders, caller.now);
        }
    }
    // The first member is sent as the club's own entry, here and in GetSeasons, so the club has to
    // stay at the front of `members`.
    return {.championship_user = campaign->members[0]};
}

// Returns the dates of all rounds of the league or the cup, by their number.
Dictionary<int, Text> KickOffDates(Caller& caller, int season, Phase phase, int roundCount) {
    Dictionary<int, Text> dates = Empty;
    SeasonCalendar calendar = caller.world.CalendarOf(season);
    // Rounds are counted from 1, as in SeasonCalendar::StartOf. The league thus gets the keys 1 to
    // 14, and the cup 1 to 4.
    for (int round = 1; round <= roundCount; round++)
        dates[round] = FormatDate(calendar.StartOf(phase, round));
    return dates;
}

// Returns the whole cup including the matches between other clubs, unlike the handler of
// MessageGetTournamentList, which only sends the club's own matches.
MessageGetTournamentResult::MessageReceiveData GetBracket(
    Caller& caller, const MessageGetTournamentResult::MessageSendData& request) {
    Campaign& campaign = CampaignOf(caller, request.championship_season_id);
    const ChampionshipUser& entry = campaign.Self();
    // A cup is identified by the division and the rank in the league group. The campaign only
    // contains the cup of its own club, so a request for a different one can't be answered.
    if (request.division != entry.division_rank || request.group_ranking != entry.group_ranking)
        throw Refusal(INVALID_ARGUMENT, "the club doesn't take part in this tournament");
    return {.championship_tournaments = campaign.cup, .tournament_members = campaign.cup_members};
}

// Returns the footballers with the highest values in one of the record's fields, for example the most goals.
// Excludes footballers whose value is 0.
List<ChampionshipFootballerRecord> BestFootballers(const Campaign& campaign,
                                                   int ChampionshipFootballerRecord::*statistic) {
    constexpr std::size_t maxCount = 30;
    // Sorting and erasing work on a separate list, because the campaign's records must keep their
    // order and the same records are ranked by other fields as well.
    List<ChampionshipFootballerRecord> best(campaign.records);
    std::erase_if(best, [&](const auto& record) { return (*record).*statistic == 0; });
    // A stable sort leaves footballers with equal values in the order of the records. Their
    // places, and who is cut off at the limit, are therefore the same in each reply.
    std::ranges::stable_sort(best, std::greater(), [&](const auto& record) { return (*record).*statistic; });
    // The size is checked first because resizing a shorter list would fill it up with null
    // pointers.
    if (best.size() > maxCount) best.resize(maxCount);
    return best;
}

// Describes the league group of the campaign. A campaign has a single group, so the season number
// can serve as the group's id and the group number is always 1.
std::shared_ptr<ChampionshipGroup> MakeGroup(const Campaign& campaign) {
    auto group = std::make_shared<ChampionshipGroup>();
    group->id = group->championship_season_id = campaign.season;
    group->division_rank = campaign.division;
    group->group_no = 1;
    group->cpu_count = static_cast<int>(std::ranges::count(
        campaign.members, ChampionshipUser::TeamType::CPUData, [](const auto& club) { return club->type; }));
    return group;
}

// Collects the awards of a league season. They are stored as marks on the footballers' records, so
// one pass over the records finds them all.
MessageGetGroupResult::MessageReceiveData GetGroupResult(Caller& caller, const SeasonSendData& request) {
    Campaign& campaign = CampaignOf(caller, request.championship_season_id);
    MessageGetGroupResult::MessageReceiveData reply;
    reply.championship_group = MakeGroup(campaign);
    for (const auto& record : campaign.records) {
        // There is one most valuable footballer, but several can share the title of best scorer,
        // which is why those are collected in a list.
        if (record->is_mvp) reply.mvp = record;
        if (record->is_best_scorer) reply.best_scorers.push_back(record);
        if (record->best_eleven_no) reply.best_eleven.push_back(record);
    }
    // The records aren't ordered by their number in the best eleven, so the selected ones have to
    // be sorted after the loop.
    std::ranges::sort(reply.best_eleven, {}, [](const auto& record) { return record->best_eleven_no; });
    return reply;
}

// `matches` are the league or cup matches of the campaign.
template <class Match>
std::optional<Fixture> FindFixture(const Campaign& campaign, const List<Match>& matches, int type,
                                   int matchId) {
    const auto match = std::ranges::find_if(matches, [=](const auto& match) { return match->id == matchId; });
    // An empty result isn't an error at this point. It lets the other overload continue with the
    // next campaign.
    if (match == matches.end()) return std::nullopt;

    // A match result of 0 means that the match hasn't been played. The scores are copied in either
    // case, so `isPlayed` has to be checked before they are used.
    Fixture fixture{.id = matchId,
                    .type = type,
                    .homeEntryId = (*match)->championship_user_id_home,
                    .awayEntryId = (*match)->championship_user_id_away,
                    .homeScore = (*match)->home_score,
                    .awayScore = (*match)->away_score,
                    .isPlayed = (*match)->match_result != 0};
    // Looks for the stored line-ups by the match id alone. If there are none, the pointer stays
    // null, and SidesOf falls back on the clubs' current squads.
    for (const auto& playedFixture : campaign.fixtures)
        if (playedFixture->match_id == matchId) fixture.playedFixture = playedFixture;
    return fixture;
}

// Finds a match in any season of the player's club by its id. Rejects the request if there is no such match.
Fixture FindFixture(Caller& caller, int type, int matchId) {
    for (const auto& campaign : caller.club->campaigns) {
        // Every type other than League is looked up in the cup. The first campaign with a matching
        // id is used, so match ids have to be unique across the club's seasons.
        const auto fixture = type == League ? FindFixture(*campaign, campaign->matches, type, matchId)
                                            : FindFixture(*campaign, campaign->cup, type, matchId);
        if (fixture) return *fixture;
    }
    throw Refusal(INVALID_ARGUMENT, "there is no such match");
}

// Saves which of its squads the club uses in a future match.
MessageSetTeamOrder::MessageReceiveData ChooseTeamForMatch(
    Caller& caller, const MessageSetTeamOrder::MessageSendData& request) {
    // Nothing is changed until the campaign, the squad, the match type and the deadline have been
    // checked, so a refused request leaves the earlier choice in place.
    Campaign& campaign = CampaignOf(caller, request.championship_season_id);
    const auto team = caller.club->Team(request.user_team_id);
    // The squad must belong to the club and be one of its championship squads. Squads for other
    // competitions are refused.
    const bool isValidTeam = team && team->team_type == static_cast<int>(TeamType::Championship);
    const bool isValidType = request.type == League || request.type == Cup;
    if (!isValidTeam || !isValidType) throw Refusal(INVALID_ARGUMENT);

    const Phase phase = request.type == League ? Phase::GroupLeagueMatch : Phase::TournamentMatch;
    const std::int64_t kickOff = caller.world.CalendarOf(campaign.season).StartOf(phase, request.match_no);
    const int minutesBefore = ConfigDatabase::GetConfig<int>("CS_TEAM_CHANGE_TIMELIMIT");
    // The limit is in minutes, times are in seconds. With a limit of 10 and a kick-off at 36000,
    // the last accepted time is 35400, and that second itself is still allowed.
    if (caller.now > kickOff - minutesBefore * 60) throw Refusal(CHAMPIONSHIP_ORDER_TIME_UP);

    // There is at most one order for each match type and number. Choosing again overwrites the
    // existing order, which then also gets a new id.
    auto order = std::ranges::find_if(campaign.orders, [&](const auto& order) {
        return order->type == request.type && order->match_no == request.match_no;
    });
    // Inserting returns the position of the new, still blank order. From here on, `order` points
    // to an element of the list in both cases, and the same assignment can fill it.
    if (order == campaign.orders.end())
        order = campaign.orders.insert(order, std::make_shared<ChampionshipTeamOrder>());
    **order = {.id = caller.club->NewId(),
               .championship_season_id = campaign.season,
               .championship_user_id = campaign.Self().id,
               .type = request.type,
               .match_no = request.match_no,
               .user_team_id = team->id};
    return {.team_orders = campaign.orders, .user_teams = caller.club->teams};
}

// Returns the club's league matches that have been played.
List<ChampionshipMatch> PlayedLeagueMatches(const Campaign& campaign) {
    auto matches = OwnMatches(campaign, campaign.matches);
    // Removing the other matches doesn't change the order of the remaining ones. MakeMatchReward
    // depends on this when it skips the matches that have been paid.
    std::erase_if(matches, [](const auto& match) { return match->match_result == 0; });
    return matches;
}

// Counts the results of the league matches that the club hasn't been rewarded for.
std::shared_ptr<ChampionshipMatchReward> MakeMatchReward(const Campaign& campaign) {
    auto reward = std::make_shared<ChampionshipMatchReward>();
    reward->championship_season_id = campaign.season;
    reward->division_rank = campaign.division;
    // `paid_matches` counts from the front of the played matches. With 5 played and 3 paid
    // matches, only the fourth and fifth are counted here.
    for (const auto& match : PlayedLeagueMatches(campaign) | std::views::drop(campaign.paid_matches)) {
        const bool isHome = match->championship_user_id_home == campaign.Self().id;
        const int homeLead = match->home_score - match->away_score;
        // Turns the lead of the home club into the lead of the player's club. If it plays away and
        // the score is 1:3, `homeLead` is -2 and `lead` is 2, which is a win.
        const int lead = isHome ? homeLead : -homeLead;
        // A comparison adds 1 if it is true and 0 otherwise, so each match raises exactly one of
        // the three counters.
        reward->win += lead > 0;
        reward->draw += lead == 0;
        reward->lose += lead < 0;
    }
    return reward;
}

// Converts the counted results into cash. The full reward depends on the division, and wins, draws
// and losses each earn a configured percentage of it.
int CashFor(const ChampionshipMatchReward& reward) {
    const std::string division = std::to_string(reward.division_rank);
    // The division is part of the setting's name, for example "CS_DIVISION_2_MATCH_REWARD", so
    // there must be a setting for each division in which clubs play.
    const int fullReward = ConfigDatabase::GetConfig<int>("CS_DIVISION_" + division + "_MATCH_REWARD");
    auto rewardFor = [fullReward](int matchCount, const char* percentageName) {
        // The percentage is rounded down for a single match, before the multiplication. With a
        // full reward of 333 and 50 percent, three draws earn 3 * 166 = 498 and not 499.
        return matchCount * (fullReward * ConfigDatabase::GetConfig<int>(percentageName) / 100);
    };
    return rewardFor(reward.win, "CHALLENGE_EXP_FACTOR_WIN") +
           rewardFor(reward.draw, "CHALLENGE_EXP_FACTOR_DRAW") +
           rewardFor(reward.lose, "CHALLENGE_EXP_FACTOR_LOSE");
}

// Pays the cash rewards for the club's league matches since the last payment.
MessageReceiveMatchReward::MessageReceiveData PayMatchRewards(Caller& caller) {
    // Allows ClearSeenMatchRewards to delete the rewards at the next request for the season list.
    // Until then, repeating this request returns the same rewards again without paying any cash
    // for them.
    caller.club->match_rewards_told = true;
    for (auto& campaign : caller.club->campaigns) {
        const int playedMatches = static_cast<int>(PlayedLeagueMatches(*campaign).size());
        // Skips campaigns without new results, which would otherwise add an empty reward to the
        // list.
        if (playedMatches <= campaign->paid_matches) continue;

        const auto reward = MakeMatchReward(*campaign);
        caller.club->AddItem(ItemId::Cash, CashFor(*reward));
        caller.club->match_rewards.push_back(reward);
        // Has to follow MakeMatchReward, which uses the old number to find the unpaid matches.
        campaign->paid_matches = playedMatches;
    }
    caller.world.isDirty |= !caller.club->match_rewards.empty();
    // AddItem replaces the `point` record, so it is read only now, when it contains the new
    // balance.
    return {.user_point = caller.club->point, .match_rewards = caller.club->match_rewards};
}

// Puts the prizes for a final rank into the present box, and returns them: coins, and a ticket for the best
// four clubs. `firstPrize` is the number of coins for the winner.
List<RewardMasterData> GivePrizes(Caller& caller, int rank, int firstPrize) {
    // The prize is divided by the rank and rounded down. With a first prize of 120, the first four
    // clubs get 120, 60, 40 and 30 coins and a ticket each, while the seventh gets 17 coins and no
    // ticket.
    const int coins = firstPrize / std::max(1, rank), tickets = rank <= 4 ? 1 : 0;
    List<RewardMasterData> prizes = Empty;
    for (auto [item, count] : {std::pair(ItemId::Coins, coins), std::pair(ItemId::Ticket, tickets)}) {
        // Leaves out prizes with a count of 0, such as the ticket from the fifth rank on.
        if (count < 1) continue;
        auto prize = std::make_shared<RewardMasterData>();
        prize->obj_type = ObjectType::Item;
        prize->obj_id = item;
        prize->obj_num = count;
        prizes.push_back(prize);
        caller.club->AddPresent(ObjectType::Item, item, count, "PRESENT_REASON_CHAMPIONSHIP", caller.now);
    }
    return prizes;
}

// Gives the club the prizes for the ranks in a season that have been announced since the last call. Returns
// null if there are none.
std::shared_ptr<ResultReward> PayResultRewards(Caller& caller, Campaign& campaign) {
    constexpr int leagueFirstPrize = 120, cupFirstPrize = 200;  // in coins
    const SeasonCalendar calendar = caller.world.CalendarOf(campaign.season);
    // The ranks may be known before they are announced. Waiting for the result phase keeps the
    // prizes from giving them away. The calendar is that of the campaign's own season, so prizes
    // of past seasons can still be paid.
    const bool isLeagueAnnounced = campaign.HasPlayed() && campaign.IsLeagueOver() &&
                                   calendar.StartOf(Phase::GroupLeagueResult) <= caller.now;
    const bool isCupAnnounced =
        campaign.Self().tournament_ranking && calendar.StartOf(Phase::TournamentResult) <= caller.now;
    // League and cup are tracked separately because their results are announced at different
    // times. If the player was away for both announcements, one call pays both.
    const bool paysLeague = isLeagueAnnounced && !campaign.is_league_paid;
    const bool paysCup = isCupAnnounced && !campaign.is_cup_paid;
    // Returning null keeps PayAllResultRewards from adding an empty result to the club's list.
    if (!paysLeague && !paysCup) return nullptr;

    auto result = std::make_shared<ResultReward>();
    result->championship_season_id = campaign.season;
    if (paysLeague) {
        campaign.is_league_paid = true;
        result->is_received_group_league = 1;
        result->user_presents_group_league =
            GivePrizes(caller, campaign.Self().group_ranking, leagueFirstPrize);
    }
    if (paysCup) {
        campaign.is_cup_paid = true;
        result->is_received_tournament = 1;
        result->user_presents_tournament =
            GivePrizes(caller, campaign.Self().tournament_ranking, cupFirstPrize);
    }
    return result;
}

// Puts the prizes for the final ranks into the present box, as soon as the results of the league or the cup
// have been announced.
MessageReceiveResultReward::MessageReceiveData PayAllResultRewards(Caller& caller) {
    caller.club->results_told = true;
    caller.world.pendingLoginSummaries.erase(caller.club->Id());

    const int current = caller.world.Calendar(caller.now).Season();
    for (auto& campaign : caller.club->campaigns) {
        // No prizes are paid for a season that the club has dropped out of.
        if (campaign->HasDroppedOut(current)) continue;
        const auto result = PayResultRewards(caller, *campaign);
        if (result) caller.club->results.push_back(result);
    }
    // Results of earlier calls that are still in the list are sent again, since this function only
    // adds to it. The flag is combined with its old value so that an earlier change isn't
    // forgotten.
    caller.world.isDirty |= !caller.club->results.empty();
    return {.result_rewards = caller.club->results};
}

// Returns the results of any club, not only the caller's. The order of the last two steps matters:
// if the ranks in the beginners' division were removed first, past seasons in that division would
// look like seasons without a rank and be omitted.
MessageGetChampionshipProfileList::MessageReceiveData GetSeasonResults(
    Caller& caller, const MessageGetChampionshipProfileList::MessageSendData& request) {
    const auto club = caller.world.Find(request.user_id);
    if (!club) throw Refusal(USER_PROFILE_DATA_IS_NOT_FOUND);

    const int current = caller.world.Calendar(caller.now).Season();
    MessageGetChampionshipProfileList::MessageReceiveData reply;
    // The caller's club is passed along so that the results of a simulated club agree with the
    // league tables that the player has seen.
    reply.championship_profiles = SeasonResultsOf(*club, current, *caller.club);
    // Omits past seasons without a rank. The club was withdrawn early in these seasons, or joined after the
    // last league match.
    std::erase_if(reply.championship_profiles, [current](const auto& season) {
        return season->championship_season_id < current && !season->group_ranking;
    });
    // Ranks in the beginners' division aren't sent, because the client would count them as trophies.
    for (const auto& season : reply.championship_profiles)
        if (!season->division_rank) season->group_ranking = std::nullopt;
    return reply;
}

}  // namespace

// Registers the handlers for the championship messages. Short handlers are written in place, the
// others are the functions above.
void AddChampionshipRequests(RequestRouter& requests) {
    requests.On<MessageGetSeasonList>(GetSeasons);
    requests.On<MessageJoinChampionship>(JoinChampionship);
    // Sends only the club's own matches, but all members of its group.
    requests.On<MessageGetGroupMatchList>([](Caller& caller, const SeasonSendData& request) {
        Campaign& campaign = CampaignOf(caller, request.championship_season_id);
        return MessageGetGroupMatchList::MessageReceiveData{
            .championship_matches = OwnMatches(campaign, campaign.matches),
            .match_members = campaign.members,
            .schedules = KickOffDates(caller, campaign.season, Phase::GroupLeagueMatch, leagueMatches),
            .team_orders = campaign.orders};
    });
    requests.On<MessageGetGroupMemberList>([](Caller& caller, const SeasonSendData& request) {
        Campaign& campaign = CampaignOf(caller, request.championship_season_id);
        return MessageGetGroupMemberList::MessageReceiveData{.championship_group = MakeGroup(campaign),
                                                             .group_members = campaign.members};
    });
    requests.On<MessageGetGroupRanking>([](Caller& caller, const SeasonSendData& request) {
        using R = ChampionshipFootballerRecord;
        Campaign& campaign = CampaignOf(caller, request.championship_season_id);
        return MessageGetGroupRanking::MessageReceiveData{
            .rate_ranking = BestFootballers(campaign, &R::rate),
            .mom_ranking = BestFootballers(campaign, &R::mom_count),
            .goal_ranking = BestFootballers(campaign, &R::goal_count)};
    });
    requests.On<MessageGetGroupResult>(GetGroupResult);
    requests.On<MessageGetTournamentList>([](Caller& caller, const SeasonSendData& request) {
        Campaign& campaign = CampaignOf(caller, request.championship_season_id);
        // The cup starts with round 1, which matches the keys of the schedule.
        return MessageGetTournamentList::MessageReceiveData{
            .first_round = 1,
            .championship_tournaments = OwnMatches(campaign, campaign.cup),
            .tournament_members = campaign.cup_members,
            .schedules = KickOffDates(caller, campaign.season, Phase::TournamentMatch, cupRounds),
            .team_orders = campaign.orders};
    });
    requests.On<MessageGetTournamentResult>(GetBracket);
    requests.On<MessageGetTeamInfo>([](Caller& caller, const MessageGetTeamInfo::MessageSendData& request) {
        const Fixture fixture = FindFixture(caller, static_cast<int>(request.type), request.match_id);
        // Both sides have to be known before the reply is built, because the footballers of a
        // computer-controlled club are chosen against its opponent. The home footballers therefore
        // need `away`, and the away footballers need `home`.
        auto [home, away] = SidesOf(caller.world, fixture, caller.now);
        return MessageGetTeamInfo::MessageReceiveData{
            .home_match_team = home.LineUp(),
            .away_match_team = away.LineUp(),
            .home_footballers = ComputerFootballersOf(fixture.homeEntryId, away),
            .away_footballers = ComputerFootballersOf(fixture.awayEntryId, home)};
    });
    requests.On<MessageChampionshipGetMatchInfo>(
        [](Caller& caller, const MessageChampionshipGetMatchInfo::MessageSendData& request) {
            Fixture fixture = FindFixture(caller, request.type, request.match_id);
            // A replay reproduces a match with a known result, so a future match is refused before
            // ReplayMatch is called.
            if (!fixture.isPlayed) throw Refusal(INVALID_ARGUMENT, "this match hasn't been played yet");
            MessageChampionshipGetMatchInfo::MessageReceiveData reply;
            ReplayMatch(caller.world, fixture, caller.now).CopyTo(reply);
            return reply;
        });
    requests.On<MessageSetTeamOrder>(ChooseTeamForMatch);
    requests.On<MessageReceiveMatchReward>(PayMatchRewards);
    requests.On<MessageReceiveResultReward>(PayAllResultRewards);
    requests.On<MessageGetChampionshipProfileList>(GetSeasonResults);
}

}  // namespace sample
