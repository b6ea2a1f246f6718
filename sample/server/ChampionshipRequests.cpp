#include "game/net/ChampionshipMessages.h"

#include <algorithm>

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

Campaign& CampaignOf(Caller& caller, int season) {
    for (const auto& campaign : caller.club->campaigns)
        if (campaign->season == season) return *campaign;
    throw Refusal(CHAMPIONSHIP_NOT_JOIN_SEASON);
}

std::shared_ptr<ChampionshipSeason> MakeSeason(const SeasonCalendar& calendar,
                                               const SeasonOverrides& overrides) {
    static constexpr int isOver = 2;
    auto season = std::make_shared<ChampionshipSeason>();
    season->id = season->season_no = calendar.Season();
    season->championship_id = 1;
    season->previous_id = season->id - 1;
    season->sequence_id = calendar.Step();
    season->sequence_state = calendar.Step() == overrides.step ? overrides.state : isOver;
    season->season_end_dt = FormatDate(calendar.End());
    season->division_1_group_num = season->division_2_group_num = season->division_3_group_num =
        season->division_4_group_num = 16;
    season->tournament_round = cupRounds;
    return season;
}

MessageGetSeasonList::MessageReceiveData GetSeasons(Caller& caller) {
    // Clears the match rewards once the player has seen them: the client sends this request when the player
    // leaves the championship screen, which displays them.
    if (std::exchange(caller.club->match_rewards_told, false)) caller.club->match_rewards.clear();
    MessageGetSeasonList::MessageReceiveData reply;
    if (caller.world.season.hidesSeasons) return reply;
    int current = caller.world.Calendar(caller.now).Season();
    for (const auto& campaign : caller.club->campaigns) {
        if (!campaign->HasDroppedOut(current)) reply.championship_users.push_back(campaign->members[0]);
        if (campaign->season != current)
            reply.championship_seasons.push_back(MakeSeason(caller.world.CalendarOf(campaign->season), {}));
    }
    reply.championship_seasons.push_back(MakeSeason(caller.world.Calendar(caller.now), caller.world.season));
    return reply;
}

// Returns only the matches of the player's club. The client doesn't show any others.
template <class Match>
List<Match> OwnMatches(const Campaign& campaign, const List<Match>& matches) {
    List<Match> own = Empty;
    std::ranges::copy_if(matches, std::back_inserter(own),
                         [&](const auto& match) { return campaign.IsOwn(*match); });
    return own;
}

MessageJoinChampionship::MessageReceiveData Join(Caller& caller, const SeasonSendData& request) {
    SeasonCalendar calendar = caller.world.Calendar(caller.now);
    Club& club = *caller.club;
    const auto joined = std::ranges::find_if(club.campaigns, [&](const auto& campaign) {
        return campaign->season == request.championship_season_id;
    });
    const bool hasJoined = joined != club.campaigns.end();
    // If the club has already joined the season, the client is retrying a request whose reply was lost.
    if (hasJoined && !(*joined)->is_given_up) return {{}, (*joined)->members[0]};
    bool isOpen = caller.now >= calendar.StartOf(Phase::GroupLeagueInit) &&
                  caller.now < calendar.StartOf(Phase::SeasonResult);
    if (request.championship_season_id != calendar.Season() || !isOpen)
        throw Refusal(CHAMPIONSHIP_NOT_JOIN_SEASON);
    if (club.user->level < ConfigDatabase::GetConfig<int>("CS_REQUIRED_LV_TO_JOIN"))
        throw Refusal(INVALID_ARGUMENT, "the club's level is too low");
    if (hasJoined) {
        RejoinSeason(caller.world, club, **joined, caller.now);
        return {{}, (*joined)->members[0]};
    }
    return {{}, JoinSeason(caller.world, club, caller.now, Empty, caller.now)->members[0]};
}

Dictionary<int, Text> Schedule(Caller& caller, int season, Phase phase, int count) {
    Dictionary<int, Text> schedule = Empty;
    SeasonCalendar calendar = caller.world.CalendarOf(season);
    for (int number = 1; number <= count; number++)
        schedule[number] = FormatDate(calendar.StartOf(phase, number));
    return schedule;
}

MessageGetTournamentResult::MessageReceiveData GetBracket(
    Caller& caller, const MessageGetTournamentResult::MessageSendData& request) {
    Campaign& campaign = CampaignOf(caller, request.championship_season_id);
    return {{}, campaign.cup, campaign.cup_members};
}

// Returns up to `count` footballers with the highest values in the field `figure`, for example the most
// goals. Excludes footballers whose value is 0.
List<ChampionshipFootballerRecord> Best(const Campaign& campaign, int ChampionshipFootballerRecord::*figure,
                                        std::size_t count) {
    List<ChampionshipFootballerRecord> best(campaign.records);
    std::erase_if(best, [&](const auto& record) { return (*record).*figure == 0; });
    std::ranges::stable_sort(best, std::greater(), [&](const auto& record) { return (*record).*figure; });
    if (best.size() > count) best.resize(count);
    return best;
}

std::shared_ptr<ChampionshipGroup> MakeGroup(const Campaign& campaign) {
    auto group = std::make_shared<ChampionshipGroup>();
    group->id = group->championship_season_id = campaign.season;
    group->division_rank = campaign.division;
    group->group_no = 1;
    group->cpu_count = static_cast<int>(std::ranges::count(
        campaign.members, ChampionshipUser::TeamType::CPUData, [](const auto& club) { return club->type; }));
    return group;
}

MessageGetGroupResult::MessageReceiveData GetGroupResult(Caller& caller, const SeasonSendData& request) {
    Campaign& campaign = CampaignOf(caller, request.championship_season_id);
    MessageGetGroupResult::MessageReceiveData reply;
    reply.championship_group = MakeGroup(campaign);
    for (const auto& record : campaign.records) {
        if (record->is_mvp) reply.mvp = record;
        if (record->is_best_scorer) reply.best_scorers.push_back(record);
        if (record->best_eleven_no) reply.best_eleven.push_back(record);
    }
    std::ranges::sort(reply.best_eleven, {}, [](const auto& record) { return record->best_eleven_no; });
    return reply;
}

// Finds a match in any season of the player's club by its id. Rejects the request if there is no such match.
Fixture FindFixture(Caller& caller, int type, int matchId) {
    auto find = [&](const Campaign& campaign, const auto& matches) {
        Fixture fixture{matchId, type};
        for (const auto& match : matches)
            if (match->id == matchId) {
                fixture.home = match->championship_user_id_home;
                fixture.away = match->championship_user_id_away;
                fixture.homeScore = match->home_score;
                fixture.awayScore = match->away_score;
                fixture.isPlayed = match->match_result != 0;
            }
        for (const auto& playedFixture : campaign.fixtures)
            if (playedFixture->match_id == matchId) fixture.playedFixture = playedFixture;
        return fixture;
    };
    for (const auto& campaign : caller.club->campaigns) {
        Fixture fixture =
            type == League ? find(*campaign, campaign->matches) : find(*campaign, campaign->cup);
        if (fixture.home) return fixture;
    }
    throw Refusal(INVALID_ARGUMENT, "there is no such match");
}

MessageSetTeamOrder::MessageReceiveData SetOrder(Caller& caller,
                                                 const MessageSetTeamOrder::MessageSendData& request) {
    Campaign& campaign = CampaignOf(caller, request.championship_season_id);
    auto team = caller.club->Team(request.user_team_id);
    bool isValidType = request.type == League || request.type == Cup;
    if (!team || team->team_type != static_cast<int>(TeamType::Championship) || !isValidType)
        throw Refusal(INVALID_ARGUMENT);
    Phase phase = request.type == League ? Phase::GroupLeagueMatch : Phase::TournamentMatch;
    std::int64_t kickOff = caller.world.CalendarOf(campaign.season).StartOf(phase, request.match_no);
    if (kickOff - ConfigDatabase::GetConfig<int>("CS_TEAM_CHANGE_TIMELIMIT") * 60 < caller.now)
        throw Refusal(CHAMPIONSHIP_ORDER_TIME_UP);
    auto order = std::ranges::find_if(campaign.orders, [&](const auto& order) {
        return order->type == request.type && order->match_no == request.match_no;
    });
    if (order == campaign.orders.end())
        order = campaign.orders.insert(order, std::make_shared<ChampionshipTeamOrder>());
    **order = {{},           caller.club->NewId(), campaign.season, campaign.Self().id,
               request.type, request.match_no,     team->id};
    return {{}, campaign.orders, caller.club->teams};
}

// Pays the cash rewards for the club's league matches since the last payment.
MessageReceiveMatchReward::MessageReceiveData PayMatchRewards(Caller& caller) {
    caller.club->match_rewards_told = true;
    for (auto& campaign : caller.club->campaigns) {
        auto reward = std::make_shared<ChampionshipMatchReward>();
        reward->championship_season_id = campaign->season;
        reward->division_rank = campaign->division;
        int played = 0, self = campaign->Self().id;
        for (const auto& match : OwnMatches(*campaign, campaign->matches)) {
            if (!match->match_result || ++played <= campaign->paid_matches) continue;
            bool isHome = match->championship_user_id_home == self;
            int lead = (match->home_score - match->away_score) * (isHome ? 1 : -1);
            reward->win += lead > 0;
            reward->draw += lead == 0;
            reward->lose += lead < 0;
        }
        if (played <= campaign->paid_matches) continue;
        campaign->paid_matches = played;
        int base = ConfigDatabase::GetConfig<int>("CS_DIVISION_" + std::to_string(campaign->division) +
                                                  "_MATCH_REWARD");
        auto cash = [&](int count, const char* factor) {
            return count * (base * ConfigDatabase::GetConfig<int>(factor) / 100);
        };
        caller.club->AddItem(ItemId::Cash, cash(reward->win, "CHALLENGE_EXP_FACTOR_WIN") +
                                               cash(reward->draw, "CHALLENGE_EXP_FACTOR_DRAW") +
                                               cash(reward->lose, "CHALLENGE_EXP_FACTOR_LOSE"));
        caller.club->match_rewards.push_back(reward);
    }
    return {{}, caller.club->point, caller.club->match_rewards};
}

List<RewardMasterData> GivePrize(Caller& caller, int rank, int coins) {
    List<RewardMasterData> prizes = Empty;
    auto add = [&](int item, int count) {
        if (count < 1) return;
        auto line = std::make_shared<RewardMasterData>();
        line->obj_type = ObjectType::Item;
        line->obj_id = item;
        line->obj_num = count;
        prizes.push_back(line);
        caller.club->AddPresent(ObjectType::Item, item, count, "PRESENT_REASON_CHAMPIONSHIP", caller.now);
    };
    add(ItemId::Coins, coins / std::max(1, rank));
    add(ItemId::Ticket, rank <= 4);
    return prizes;
}

// Puts the prizes for the final ranks into the present box, as soon as the results of the league or the cup
// have been announced.
MessageReceiveResultReward::MessageReceiveData PayResultRewards(Caller& caller) {
    caller.club->results_told = true;
    caller.world.pendingLoginSummaries.erase(caller.club->Id());
    const int current = caller.world.Calendar(caller.now).Season();
    for (auto& campaign : caller.club->campaigns) {
        if (campaign->HasDroppedOut(current)) continue;
        SeasonCalendar calendar = caller.world.CalendarOf(campaign->season);
        auto result = std::make_shared<ResultReward>();
        result->championship_season_id = campaign->season;
        if (!campaign->is_league_paid && campaign->HasPlayed() && campaign->IsLeagueOver() &&
            calendar.StartOf(Phase::GroupLeagueResult) <= caller.now) {
            campaign->is_league_paid = true;
            result->is_received_group_league = 1;
            result->user_presents_group_league = GivePrize(caller, campaign->Self().group_ranking, 120);
        }
        int rank = campaign->Self().tournament_ranking;
        if (!campaign->is_cup_paid && rank && calendar.StartOf(Phase::TournamentResult) <= caller.now) {
            campaign->is_cup_paid = true;
            result->is_received_tournament = 1;
            result->user_presents_tournament = GivePrize(caller, rank, 200);
        }
        if (result->is_received_group_league || result->is_received_tournament)
            caller.club->results.push_back(result);
    }
    return {{}, caller.club->results};
}

MessageGetChampionshipProfileList::MessageReceiveData GetHistory(
    Caller& caller, const MessageGetChampionshipProfileList::MessageSendData& request) {
    MessageGetChampionshipProfileList::MessageReceiveData reply;
    auto club = caller.world.Find(request.user_id);
    if (!club) throw Refusal(USER_PROFILE_DATA_IS_NOT_FOUND);
    const int current = caller.world.Calendar(caller.now).Season();
    reply.championship_profiles = SeasonsOf(*club, current, *caller.club);
    // Omits past seasons without a rank. The club was withdrawn early in these seasons, or joined after the
    // last league match.
    std::erase_if(reply.championship_profiles, [current](const auto& season) {
        return season->championship_season_id < current && !season->group_ranking;
    });
    return reply;
}

}  // namespace

void AddChampionshipRequests(RequestRouter& requests) {
    requests.On<MessageGetSeasonList>(GetSeasons);
    requests.On<MessageJoinChampionship>(Join);
    requests.On<MessageGetGroupMatchList>([](Caller& caller, const SeasonSendData& request) {
        Campaign& campaign = CampaignOf(caller, request.championship_season_id);
        return MessageGetGroupMatchList::MessageReceiveData{
            {},
            OwnMatches(campaign, campaign.matches),
            campaign.members,
            Schedule(caller, campaign.season, Phase::GroupLeagueMatch, leagueMatches),
            campaign.orders};
    });
    requests.On<MessageGetGroupMemberList>([](Caller& caller, const SeasonSendData& request) {
        Campaign& campaign = CampaignOf(caller, request.championship_season_id);
        return MessageGetGroupMemberList::MessageReceiveData{{}, MakeGroup(campaign), campaign.members};
    });
    requests.On<MessageGetGroupRanking>([](Caller& caller, const SeasonSendData& request) {
        using R = ChampionshipFootballerRecord;
        Campaign& campaign = CampaignOf(caller, request.championship_season_id);
        return MessageGetGroupRanking::MessageReceiveData{{},
                                                          Best(campaign, &R::rate, 30),
                                                          Best(campaign, &R::mom_count, 30),
                                                          Best(campaign, &R::goal_count, 30)};
    });
    requests.On<MessageGetGroupResult>(GetGroupResult);
    requests.On<MessageGetTournamentList>([](Caller& caller, const SeasonSendData& request) {
        Campaign& campaign = CampaignOf(caller, request.championship_season_id);
        return MessageGetTournamentList::MessageReceiveData{
            {},
            1,
            OwnMatches(campaign, campaign.cup),
            campaign.cup_members,
            Schedule(caller, campaign.season, Phase::TournamentMatch, cupRounds),
            campaign.orders};
    });
    requests.On<MessageGetTournamentResult>(GetBracket);
    requests.On<MessageGetTeamInfo>([](Caller& caller, const MessageGetTeamInfo::MessageSendData& request) {
        const Fixture fixture = FindFixture(caller, static_cast<int>(request.type), request.match_id);
        auto [home, away] = SidesOf(caller.world, fixture, caller.now);
        return MessageGetTeamInfo::MessageReceiveData{{},
                                                      home.LineUp(),
                                                      away.LineUp(),
                                                      ComputerFootballersOf(fixture.home, away),
                                                      ComputerFootballersOf(fixture.away, home)};
    });
    requests.On<MessageChampionshipGetMatchInfo>(
        [](Caller& caller, const MessageChampionshipGetMatchInfo::MessageSendData& request) {
            Fixture fixture = FindFixture(caller, request.type, request.match_id);
            if (!fixture.isPlayed) throw Refusal(INVALID_ARGUMENT, "this match hasn't been played yet");
            MessageChampionshipGetMatchInfo::MessageReceiveData reply;
            ReplayMatch(caller.world, fixture, caller.now).CopyTo(reply);
            return reply;
        });
    requests.On<MessageSetTeamOrder>(SetOrder);
    requests.On<MessageReceiveMatchReward>(PayMatchRewards);
    requests.On<MessageReceiveResultReward>(PayResultRewards);
    requests.On<MessageGetChampionshipProfileList>(GetHistory);
}

}  // namespace sample
