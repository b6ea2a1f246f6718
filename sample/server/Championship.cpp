#include "sample/server/Championship.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdio>
#include <functional>
#include <set>
#include <span>
#include <tuple>

#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/masterdata/competition/ChampionshipDatabase.h"
#include "game/masterdata/competition/ChampionshipSequenceDatabase.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "sample/competitions/ComputerTeams.h"
#include "sample/server/Missions.h"
#include "sample/server/SimulatedClubs.h"
#include "sample/server/World.h"

namespace sample {

using namespace game;

namespace {

constexpr int firstSeason = 11, clubsPerGroup = 16;
constexpr int promotedClubs = 4;  // per league group; the same number of clubs is relegated
constexpr int lastSafeRank = clubsPerGroup - promotedClubs;
enum Result { NotPlayed = 0, HomeWin = 1, AwayWin = 2, DrawnMatch = 3 };

// A round of the league or the cup. Without a type, it stands for any match outside of the schedule.
struct MatchRound {
    int type = 0;  // a MatchType
    int number = 0;
    std::int64_t kickOff = 0;
};

// The ids of a season's league matches are below those of its cup matches.
int LeagueMatchId(int season, int round, int pairing) { return season * 1000 + round * 10 + pairing; }
int CupMatchId(int season, int matchNo) { return season * 1000 + 500 + matchNo; }

// Returns how many seconds after the start of the season a step begins.
std::int64_t OffsetOf(const ChampionshipSequenceMaster& row) {
    int hour = 0, minute = 0;
    std::sscanf(row.StartTime.c_str(), "%d:%d", &hour, &minute);
    return (row.StartDay - 1) * secondsPerDay + hour * 3600 + minute * 60;
}

int ResultOf(int homeScore, int awayScore) {
    if (homeScore == awayScore) return DrawnMatch;
    return homeScore > awayScore ? HomeWin : AwayWin;
}

// Computer-controlled clubs fill the free places in league groups and cups. Their club ids start at this
// number.
constexpr int firstComputerClub = 90000;

// Returns the id of the row in m_challenge_match that describes a computer-controlled club, or 0 if `entryId`
// belongs to any other club.
int ComputerMatchIdOf(int entryId) {
    const int clubId = ClubIdOfEntry(entryId);
    if (clubId < firstComputerClub) return 0;

    constexpr int championshipId = 1;
    const auto row = ChampionshipDatabase::Get(championshipId);
    const int teamIdsByDivision[] = {row.Division0TeamId, row.Division1TeamId, row.Division2TeamId,
                                     row.Division3TeamId, row.Division4TeamId};
    const int division = (clubId - firstComputerClub) / clubsPerGroup;
    return teamIdsByDivision[division % std::size(teamIdsByDivision)];
}

// Returns the id of the team that plays for a computer-controlled club, or 0 if `entryId` belongs to any
// other club.
int ComputerTeamIdOf(int entryId) {
    const int matchId = ComputerMatchIdOf(entryId);
    return matchId ? ChallengeMatchDatabase::Get(matchId).ChallengeTeamId : 0;
}

// Returns the line-up of a computer-controlled club. These clubs are the opponents from challenge mode.
MatchSide ComputerSide(int teamId, const std::set<int>& opponentPersons) {
    for (const auto& team : ComputerTeams::Teams())
        if (team->id == teamId) return SideOf(*team, ComputerTeams::Footballers(opponentPersons, teamId));
    throw std::runtime_error("unknown computer-controlled team " + std::to_string(teamId));
}

std::shared_ptr<ChampionshipUser> MakeComputerEntry(int season, int division, int number) {
    auto entry = std::make_shared<ChampionshipUser>();
    entry->id = EntryIdOf(season, firstComputerClub + division * clubsPerGroup + number);
    entry->championship_season_id = entry->championship_group_id = season;
    entry->type = ChampionshipUser::TeamType::CPUData;
    entry->challenge_team_id = ComputerMatchIdOf(entry->id);
    entry->division_rank = entry->next_division = division;
    entry->ovr = ComputerTeams::Powers()[ComputerTeamIdOf(entry->id)];
    return entry;
}

// Returns the squad that the player has chosen for a round, or the club's current squad if they haven't
// chosen any. If `campaign` is null, ignores the player's choices.
std::shared_ptr<UserTeam> TeamFor(const Club& club, const Campaign* campaign, int entryId,
                                  const MatchRound& round) {
    const auto currentTeam = club.CurrentTeam(TeamType::Championship);
    if (!campaign) return currentTeam;

    const auto order = std::ranges::find_if(campaign->orders, [&](const auto& order) {
        return order->championship_user_id == entryId && order->type == round.type &&
               order->match_no == round.number;
    });
    const auto chosenTeam = order == campaign->orders.end() ? nullptr : club.Team((*order)->user_team_id);
    return chosenTeam ? chosenTeam : currentTeam;
}

MatchSide SideOfEntry(const World& world, const Campaign* campaign, int entryId, const MatchRound& round,
                      const std::set<int>& opponentPersons) {
    const int computerTeamId = ComputerTeamIdOf(entryId);
    if (computerTeamId) return ComputerSide(computerTeamId, opponentPersons);

    const auto club = world.Find(ClubIdOfEntry(entryId));
    const auto team = TeamFor(*club, campaign, entryId, round);
    return SideOf(*club, *team, round.kickOff, opponentPersons);
}

// If both clubs in a match have chosen the same person, he is replaced in the club with the higher priority.
int ReplacementPriority(const World& world, int entryId) {
    if (ComputerTeamIdOf(entryId)) return 2;
    return world.Find(ClubIdOfEntry(entryId))->HasPlayer() ? 0 : 1;
}

// Returns the line-ups of two clubs. Nobody can play for both: if both clubs have chosen the same person, he
// is replaced in one of them, preferably in a computer-controlled club, otherwise in a simulated one.
std::pair<MatchSide, MatchSide> MakeSides(const World& world, const Campaign* campaign, int homeEntryId,
                                          int awayEntryId, const MatchRound& round) {
    const bool keepsHome = ReplacementPriority(world, homeEntryId) <= ReplacementPriority(world, awayEntryId);
    const int keptId = keepsHome ? homeEntryId : awayEntryId;
    const int changedId = keepsHome ? awayEntryId : homeEntryId;
    const MatchSide kept = SideOfEntry(world, campaign, keptId, round, {});
    const MatchSide changed = SideOfEntry(world, campaign, changedId, round, PersonsOf(kept));
    return keepsHome ? std::pair(kept, changed) : std::pair(changed, kept);
}

std::shared_ptr<ChampionshipUser> MakeEntry(const Club& club, int season, int division) {
    auto entry = std::make_shared<ChampionshipUser>();
    entry->id = EntryIdOf(season, club.Id());
    entry->championship_season_id = season;
    entry->championship_group_id = season;
    entry->user_id = club.Id();
    entry->division_rank = entry->next_division = division;
    if (auto team = club.CurrentTeam(TeamType::Championship)) entry->ovr = club.Power(*team);
    return entry;
}

std::shared_ptr<ChampionshipMatch> MakeLeagueMatch(int season, int round, int pairing,
                                                   const ChampionshipUser& home,
                                                   const ChampionshipUser& away) {
    auto match = std::make_shared<ChampionshipMatch>();
    match->id = LeagueMatchId(season, round, pairing);
    match->championship_season_id = match->championship_group_id = season;
    match->match_no = round;
    match->championship_user_id_home = home.id;
    match->championship_user_id_away = away.id;
    match->ovr_home = home.ovr;
    match->ovr_away = away.ovr;
    return match;
}

// Creates the league fixtures with the circle method for round-robin tournaments: the first club stays in its
// place, and all others move on by one place per round.
void ScheduleLeague(Campaign& campaign) {
    const int clubCount = static_cast<int>(campaign.members.size()) / 2 * 2;  // must be even
    if (clubCount < 2) return;

    // With this offset, the player's club meets the computer-controlled clubs in the middle of the season.
    const int startOffset = clubCount / 2;
    for (int round = 1; round <= leagueMatches; round++) {
        auto clubAt = [&](int place) {
            if (place == 0) return campaign.members[0];
            return campaign.members[1 + (place - 1 + startOffset + round) % (clubCount - 1)];
        };
        for (int pairing = 0; pairing < clubCount / 2; pairing++) {
            auto home = clubAt(pairing), away = clubAt(clubCount - 1 - pairing);
            const bool isReversed = round % 2 == 1;  // balances home and away matches
            if (isReversed) std::swap(home, away);
            campaign.matches.push_back(MakeLeagueMatch(campaign.season, round, pairing, *home, *away));
        }
    }
}

// Removes the club's own league matches that were due to kick off by `until` but haven't been played.
void RemoveOwnMatches(Campaign& campaign, const SeasonCalendar& calendar, std::int64_t until) {
    std::erase_if(campaign.matches, [&](const auto& match) {
        return campaign.IsOwn(*match) && match->match_result == NotPlayed &&
               calendar.StartOf(SequencePhase::GroupLeagueMatch, match->match_no) <= until;
    });
}

// Gives a match a result that only depends on its id, not on the simulation. Cup matches have a winner.
void SetFixedResult(MatchOptions& options) {
    static constexpr std::pair<int, int> wins[] = {{1, 0}, {2, 1}, {2, 0}, {3, 1}, {0, 1}, {1, 2}, {0, 2}};
    static constexpr std::pair<int, int> draws[] = {{1, 1}, {0, 0}, {2, 2}};
    // With this number, the sample club is promoted twice and reaches a cup final.
    constexpr int seedOffset = 193;
    const unsigned number = std::mt19937(options.id + seedOffset)();

    const bool isDrawn = !options.isCup && number % 4 == 0;
    const auto [homeGoals, awayGoals] =
        isDrawn ? draws[number / 4 % std::size(draws)] : wins[number / 4 % std::size(wins)];
    options.overrides.home_goals = homeGoals;
    options.overrides.away_goals = awayGoals;
}

// Saves the data that is needed to replay a match.
void SaveFixture(Campaign& campaign, const MatchSide& home, const MatchSide& away,
                 const MatchOptions& options) {
    auto fixture = std::make_shared<PlayedFixture>();
    fixture->match_id = options.id;
    fixture->home = Clone(home);
    fixture->away = Clone(away);
    fixture->wishes = Clone(options.overrides);
    campaign.fixtures.push_back(fixture);
}

// Updates a club's footballers and missions after one of its matches.
void UpdateClubAfterMatch(Club& club, const PlayedMatch& match, bool isHome, int tactic,
                          std::int64_t kickOff) {
    const auto& players = isHome ? match.home_players : match.away_players;
    club.AddMatchStatistics(players);
    club.SpendStamina(players, tactic);
    club.RememberReview(isHome ? match.homeReview : match.awayReview);

    AddMissionProgress(club, MissionEvent::PlayMatch, kickOff);
    const bool isWon = ResultOf(match.HomeGoals(), match.AwayGoals()) == (isHome ? HomeWin : AwayWin);
    if (isWon) AddMissionProgress(club, MissionEvent::WinMatch, kickOff);
}

template <class Record>
void SaveResult(const PlayedMatch& match, Record& record) {
    record.home_score = match.HomeGoals();
    record.away_score = match.AwayGoals();
    record.match_result = ResultOf(record.home_score, record.away_score);

    const MatchReview &home = match.homeReview, &away = match.awayReview;
    record.home_result_text_key = home.result_text_key;
    record.away_result_text_key = away.result_text_key;
    record.home_good_text_key = home.good_text_key;
    record.away_good_text_key = away.good_text_key;
    record.home_bad_text_key = home.bad_text_key;
    record.away_bad_text_key = away.bad_text_key;
    record.home_good_footballer_id = home.good_footballer_id;
    record.home_bad_footballer_id = home.bad_footballer_id;
    record.away_good_footballer_id = away.good_footballer_id;
    record.away_bad_footballer_id = away.bad_footballer_id;
}

// Simulates one match and stores the result in `record`, a ChampionshipMatch (league) or
// ChampionshipTournament (cup). If it is a match of the player's club, also updates the club.
template <class Record>
PlayedMatch PlayFixture(World& world, Campaign& campaign, Record& record, const MatchRound& round) {
    const bool isOwnMatch = campaign.IsOwn(record);
    const bool isHome = record.championship_user_id_home == campaign.Self().id;
    const auto club = world.Find(ClubIdOfEntry(campaign.Self().id));
    MatchOptions options{.id = record.id, .isCup = round.type == Cup};
    if (isOwnMatch) {
        club->RecoverStamina(round.kickOff);
        options.overrides = world.matchOverrides.WithHomeFirst(isHome);
    }

    const auto [home, away] = MakeSides(world, &campaign, record.championship_user_id_home,
                                        record.championship_user_id_away, round);
    if (world.hasFixedResults && !options.overrides.home_goals) SetFixedResult(options);
    std::mt19937 random(record.id);  // each match has a seed of its own, so it can be replayed
    const PlayedMatch match = PlayMatch(home, away, options, random);
    SaveResult(match, record);

    if (isOwnMatch) {
        SaveFixture(campaign, home, away, options);
        const int tactic = isHome ? home.tactic : away.tactic;
        UpdateClubAfterMatch(*club, match, isHome, tactic, round.kickOff);
    }
    return match;
}

// Returns true if these are the statistics of a footballer from the club `entryId`. In the line-up of a
// computer-controlled club, the same id can stand for different persons, because it replaces those who play
// for its opponent.
bool IsRecordOf(const ChampionshipFootballerRecord& record, int entryId,
                const MatchApiReceiveData::MatchFootballer& footballer) {
    if (!ComputerTeamIdOf(entryId)) return record.user_footballer_id == footballer.id;
    auto personOf = [](int card) { return FootballerDatabase::Get(card).PersonId; };
    return record.championship_user_id == entryId &&
           personOf(record.footballer_id) == personOf(footballer.footballer_id);
}

// Returns a footballer's statistics for the season, and adds them if there are none.
ChampionshipFootballerRecord& SeasonRecordOf(Campaign& campaign, int entryId,
                                             const MatchApiReceiveData::MatchFootballer& footballer) {
    for (const auto& record : campaign.records)
        if (IsRecordOf(*record, entryId, footballer)) return *record;

    const FootballerMaster card = FootballerDatabase::Get(footballer.footballer_id);
    auto record = std::make_shared<ChampionshipFootballerRecord>();
    record->id = static_cast<int>(campaign.records.size()) + 1;
    record->championship_group_id = campaign.season;
    record->championship_user_id = entryId;
    record->user_id = ComputerTeamIdOf(entryId) ? 0 : ClubIdOfEntry(entryId);
    record->user_footballer_id = footballer.id;
    record->footballer_id = footballer.footballer_id;
    record->base_position = static_cast<int>(FootballerDatabaseExtension::GetBasePosition(card));
    campaign.records.push_back(record);
    return *record;
}

// Adds a match rating to a footballer's average. `rate` is in tenths: 65 means 6.5.
void AddRating(Campaign& campaign, ChampionshipFootballerRecord& record, float rating) {
    // Worlds that were saved by earlier versions have no sum for existing records.
    const int approximateSum = record.rate * (record.match_count - 1);
    const auto sum = campaign.rating_sums.try_emplace(record.id, approximateSum).first;
    sum->second += static_cast<int>(std::lround(rating * 10));
    record.rate = static_cast<int>(std::lround(static_cast<double>(sum->second) / record.match_count));
}

// Adds a match to the season statistics of one side's footballers.
void UpdateFootballerRecords(Campaign& campaign, int entryId, const PlayerResults& players) {
    for (const auto& player : players) {
        if (!player->is_participated) continue;
        ChampionshipFootballerRecord& record = SeasonRecordOf(campaign, entryId, *player->user_footballer);
        record.match_count++;
        AddRating(campaign, record, player->rating);
        record.goal_count += player->shoot_count;
        record.mom_count += player->is_mom;
        record.foul_count += player->foul_count;
    }
}

// Adds a match to a club's row of the league table.
void AddResultToTable(ChampionshipUser& entry, int scored, int conceded) {
    const bool isWon = scored > conceded, isDrawn = scored == conceded, isLost = scored < conceded;
    entry.win_num += isWon;
    entry.draw_num += isDrawn;
    entry.lose_num += isLost;
    entry.group_point += 3 * isWon + isDrawn;
    entry.goal_num += scored;
    entry.goal_difference += scored - conceded;
}

// Clubs are never relegated to the beginners' division.
int NextDivision(int division, int rank) {
    const int top = ConfigDatabase::GetConfig<int>("CS_DIVISION_MAX");
    const bool isPromoted = rank <= promotedClubs, isRelegated = rank > lastSafeRank;
    return std::clamp(division + isPromoted - isRelegated, 1, top);
}

// Returns a club's results in a season, taken from the league table. The rank is only set if the league is
// over.
std::shared_ptr<ChampionshipProfile> SeasonResultOf(const Campaign& campaign, const ChampionshipUser& entry) {
    auto season = std::make_shared<ChampionshipProfile>();
    season->championship_season_id = campaign.season;
    season->division_rank = campaign.division;
    season->win_num = entry.win_num;
    season->lose_num = entry.lose_num;
    season->draw_num = entry.draw_num;
    season->goal_num = entry.goal_num;
    season->goal_difference = entry.goal_difference;

    const bool hasPlayed = entry.win_num + entry.draw_num + entry.lose_num > 0;
    if (campaign.IsLeagueOver() && hasPlayed) season->group_ranking = entry.group_ranking;
    return season;
}

// Returns a random league rank for a club in `division`. It moves the club towards its usual division, or
// keeps it there.
int GenerateRank(std::mt19937& random, int division, int usualDivision) {
    const int top = ConfigDatabase::GetConfig<int>("CS_DIVISION_MAX");
    auto rankBetween = [&random](int best, int worst) {
        return best + static_cast<int>(random() % (worst - best + 1));
    };
    if (division == 0) return rankBetween(4, 15);  // any rank leads to the next division
    if (division < usualDivision) return rankBetween(1, promotedClubs);
    if (division > usualDivision) return rankBetween(lastSafeRank + 1, clubsPerGroup);
    if (division < top) return rankBetween(promotedClubs + 1, lastSafeRank);
    return rankBetween(1, lastSafeRank);
}

// Generates a club's results in a past season that it played in `division` and finished at `rank`.
std::shared_ptr<ChampionshipProfile> GenerateSeasonResult(std::mt19937& random, int division, int rank) {
    // How many matches a club wins in a generated season, for ranks 1 to 16.
    static constexpr int wins[] = {11, 10, 9, 8, 8, 7, 7, 6, 6, 5, 5, 4, 4, 3, 3, 2};
    constexpr int maxDraws = 3;
    const int won = wins[rank - 1], drawn = static_cast<int>(random() % (maxDraws + 1));
    const int lost = leagueMatches - won - drawn;
    const int scored = won * 2 + drawn + lost / 2, conceded = lost * 2 + drawn + won / 2;

    auto season = std::make_shared<ChampionshipProfile>();
    season->division_rank = division;
    season->win_num = won;
    season->draw_num = drawn;
    season->lose_num = lost;
    season->goal_num = scored;
    season->goal_difference = scored - conceded;
    season->group_ranking = rank;
    return season;
}

// Returns a random cup rank: 16, 8, 4, 2 or 1, because each round eliminates half of the clubs.
int GenerateCupRank(std::mt19937& random) {
    return clubsPerGroup >> std::countr_one(random() % clubsPerGroup);
}

const ChampionshipUser* FindEntry(const List<ChampionshipUser>& members, int entryId) {
    auto found =
        std::ranges::find_if(members, [entryId](const auto& member) { return member->id == entryId; });
    return found == members.end() ? nullptr : found->get();
}

// Returns the league rank of a club that isn't in the player's league group, or 0 if it is unknown. The rank
// is known for clubs in the player's cup, and for clubs that swap divisions with a club of the player's
// group: the best promoted club replaces the best relegated club, and so on.
int InferRank(const Campaign& campaign, int entryId) {
    if (auto cupEntry = FindEntry(campaign.cup_members, entryId)) return cupEntry->group_ranking;

    // Simulated clubs swap divisions with the club that has the same number in the other division.
    auto clubBelow = FindEntry(campaign.members, entryId - SimulatedClubs::idsPerDivision);
    if (clubBelow && clubBelow->group_ranking <= promotedClubs)
        return lastSafeRank + clubBelow->group_ranking;
    auto clubAbove = FindEntry(campaign.members, entryId + SimulatedClubs::idsPerDivision);
    return clubAbove ? std::max(0, clubAbove->group_ranking - lastSafeRank) : 0;
}

// Returns the cup rank of a club that is in the player's cup, otherwise 0.
int CupRankOf(const Campaign& campaign, int entryId) {
    const auto entry = FindEntry(campaign.cup_members, entryId);
    return entry ? entry->tournament_ranking : 0;
}

const Campaign* FindFinishedCampaign(const List<Campaign>& campaigns, int season) {
    for (const auto& campaign : campaigns)
        if (campaign->season == season && campaign->IsLeagueOver()) return campaign.get();
    return nullptr;
}

struct ClubHistory {
    List<ChampionshipProfile> seasons = Empty;
    int nextDivision = 0;  // the club's division in the season after `seasons`
};

// Returns a club's results in the seasons before `until`. Results of seasons in which the club was in the
// player's league group come from `playerSeasons`. All others are generated, so that the club mostly plays in
// `usualDivision`.
ClubHistory HistoryOf(int clubId, int usualDivision, int until, const List<Campaign>& playerSeasons = Empty) {
    constexpr int foundingSeason = firstSeason - 7;
    ClubHistory history;
    for (int season = foundingSeason; season < until; season++) {
        const int entryId = EntryIdOf(season, clubId);
        const Campaign* campaign = FindFinishedCampaign(playerSeasons, season);
        const auto leagueEntry = campaign ? FindEntry(campaign->members, entryId) : nullptr;
        // The history of a club from the beginners' division starts with its first season in the player's
        // league group.
        if (!usualDivision && !leagueEntry && history.seasons.empty()) continue;

        std::mt19937 random(entryId);
        std::shared_ptr<ChampionshipProfile> pastSeason;
        if (leagueEntry) {
            pastSeason = SeasonResultOf(*campaign, *leagueEntry);
        } else {
            const int division = history.nextDivision;
            int rank = campaign ? InferRank(*campaign, entryId) : 0;
            if (!rank) rank = GenerateRank(random, division, std::max(1, usualDivision));
            pastSeason = GenerateSeasonResult(random, division, rank);
        }
        pastSeason->championship_season_id = season;
        if (pastSeason->division_rank) {  // the beginners' division has no cup
            const int knownRank = campaign ? CupRankOf(*campaign, entryId) : 0;
            pastSeason->tournament_ranking = knownRank ? knownRank : GenerateCupRank(random);
        }
        history.seasons.push_back(pastSeason);

        const int leagueRank = pastSeason->group_ranking.value_or(clubsPerGroup / 2);
        history.nextDivision = NextDivision(pastSeason->division_rank, leagueRank);
    }
    return history;
}

// Ranks the clubs of the league group by points, then goal difference, then goals scored.
void RankGroup(Campaign& campaign) {
    std::vector<std::shared_ptr<ChampionshipUser>> table(campaign.members);
    std::ranges::stable_sort(table, std::greater(), [](const auto& entry) {
        return std::tuple(entry->group_point, entry->goal_difference, entry->goal_num);
    });

    int rank = 0;
    for (const auto& entry : table) {
        rank++;
        entry->previous_group_ranking = entry->group_ranking ? entry->group_ranking : rank;
        entry->group_ranking = rank;
    }
}

ChampionshipUser& LeagueEntryOf(Campaign& campaign, int entryId) {
    return **std::ranges::find_if(campaign.members,
                                  [entryId](const auto& member) { return member->id == entryId; });
}

// Records a 3-0 win for a club, because its opponent has forfeited the match.
void RecordForfeit(ChampionshipMatch& match, int winnerEntryId) {
    const bool isHomeWin = match.championship_user_id_home == winnerEntryId;
    int& winnerScore = isHomeWin ? match.home_score : match.away_score;
    winnerScore = 3;
    match.match_result = ResultOf(match.home_score, match.away_score);
    match.is_forfeited = 1;
}

// Simulates a league match, unless the opponent of the player's club forfeits it. Updates the table and the
// footballers' statistics.
void PlayLeagueMatch(World& world, Campaign& campaign, ChampionshipMatch& match, const MatchRound& round,
                     bool isForfeited) {
    const int homeEntryId = match.championship_user_id_home, awayEntryId = match.championship_user_id_away;
    if (isForfeited) {
        RecordForfeit(match, campaign.Self().id);
    } else {
        const PlayedMatch played = PlayFixture(world, campaign, match, round);
        UpdateFootballerRecords(campaign, homeEntryId, played.home_players);
        UpdateFootballerRecords(campaign, awayEntryId, played.away_players);
    }
    AddResultToTable(LeagueEntryOf(campaign, homeEntryId), match.home_score, match.away_score);
    AddResultToTable(LeagueEntryOf(campaign, awayEntryId), match.away_score, match.home_score);
}

// Simulates the rounds of the league that should have been played by now.
void PlayLeague(World& world, Campaign& campaign, const SeasonCalendar& calendar, std::int64_t now) {
    for (int number = 1; number <= leagueMatches; number++) {
        const MatchRound round{.type = League,
                               .number = number,
                               .kickOff = calendar.StartOf(SequencePhase::GroupLeagueMatch, number)};
        if (round.kickOff > now) return;

        const bool isLatestRound = calendar.StartOf(SequencePhase::GroupLeagueMatch, number + 1) > now;
        bool hasNewResults = false;
        for (auto& match : campaign.matches) {
            if (match->match_no != number || match->match_result != NotPlayed) continue;
            const bool isForfeited =
                world.seasonOverrides.isForfeited && isLatestRound && campaign.IsOwn(*match);
            if (isForfeited) world.seasonOverrides.isForfeited = false;  // only applies to one match
            PlayLeagueMatch(world, campaign, *match, round, isForfeited);
            hasNewResults = true;
        }
        if (hasNewResults) RankGroup(campaign);
    }
}

void ChooseTopScorers(Campaign& campaign) {
    int mostGoals = 1;  // footballers without a goal can't be top scorers
    for (const auto& record : campaign.records) mostGoals = std::max(mostGoals, record->goal_count);
    for (const auto& record : campaign.records) record->is_best_scorer = record->goal_count == mostGoals;
}

// Chooses the footballers with the highest average ratings who played in at least half of the matches. The
// first of them is the most valuable footballer. Several clubs can have the same person, but only his best
// season counts.
void ChooseBestEleven(Campaign& campaign) {
    for (const auto& record : campaign.records) record->is_mvp = record->best_eleven_no = 0;

    List<ChampionshipFootballerRecord> candidates(campaign.records);
    std::erase_if(candidates, [](const auto& record) { return record->match_count < leagueMatches / 2; });
    std::ranges::stable_sort(candidates, std::greater(), [](const auto& record) { return record->rate; });

    std::map<FootballerPositionType, int> freePlaces = {{FootballerPositionType::Gk, 1},
                                                        {FootballerPositionType::Df, 4},
                                                        {FootballerPositionType::Mf, 3},
                                                        {FootballerPositionType::Fw, 3}};
    int number = 0;
    std::set<int> persons;
    for (const auto& record : candidates) {
        int& places = freePlaces[static_cast<FootballerPositionType>(record->base_position)];
        if (places == 0) continue;
        const int person = FootballerDatabase::Get(record->footballer_id).PersonId;
        const bool isNewPerson = persons.insert(person).second;
        if (!isNewPerson) continue;
        places--;
        number++;
        record->best_eleven_no = number;
        record->is_mvp = number == 1;
    }
}

// Decides promotions and relegations, and chooses the best footballers.
void CloseLeague(Campaign& campaign) {
    for (auto& entry : campaign.members)
        entry->next_division = NextDivision(campaign.division, entry->group_ranking);
    if (!campaign.HasPlayed()) campaign.Self().next_division = campaign.division;
    ChooseTopScorers(campaign);
    ChooseBestEleven(campaign);
}

// Cup matches are numbered like the nodes of a binary heap: match n is between the winners of the matches 2n
// and 2n + 1, and match 1 is the final.
constexpr int firstCupMatch = clubsPerGroup / 2;  // number of the first match in the first round

void AddCupMatch(Campaign& campaign, int matchNo, int round, int homeEntryId, int awayEntryId) {
    auto match = std::make_shared<ChampionshipTournament>();
    match->id = CupMatchId(campaign.season, matchNo);
    match->championship_season_id = campaign.season;
    match->division_rank = campaign.division;
    match->group_ranking = campaign.Self().group_ranking;
    match->match_no = matchNo;
    match->round = round;
    match->championship_user_id_home = homeEntryId;
    match->championship_user_id_away = awayEntryId;

    for (const auto& member : campaign.cup_members) {
        if (member->id == homeEntryId) match->ovr_home = member->ovr;
        if (member->id == awayEntryId) match->ovr_away = member->ovr;
    }
    campaign.cup.push_back(match);
}

// Returns the clubs in the cup in the order of the bracket. The player's club is the first member, but has a
// different place in the bracket each season. At index 0, it would play all its matches at home. Two clubs
// meet in the same round in all of these orders, because XOR only swaps halves of the bracket.
List<ChampionshipUser> BracketOrder(const Campaign& campaign) {
    List<ChampionshipUser> clubs(campaign.cup_members);
    if (clubs.size() < clubsPerGroup) return clubs;
    constexpr int placesPerSeason = 11;  // odd, so the club has each place once in 16 seasons
    const int ownPlace = (campaign.season - firstSeason) * placesPerSeason % clubsPerGroup;
    for (int place = 0; place < clubsPerGroup; place++) clubs[place] = campaign.cup_members[place ^ ownPlace];
    return clubs;
}

struct Pairing {
    int matchNo, homeEntryId;
    int awayEntryId;  // 0: the home club has a bye
};

// Returns the pairings of the first round of the cup. If there are fewer than 16 clubs, some get a bye.
std::vector<Pairing> FirstRoundPairings(const Campaign& campaign) {
    // The order in which pairings become byes. It spreads them over the whole bracket.
    static constexpr int byeOrder[clubsPerGroup / 2] = {7, 5, 3, 1, 6, 4, 2, 0};
    const auto byes = std::span(byeOrder).first(clubsPerGroup - campaign.cup_members.size());

    const auto clubs = BracketOrder(campaign);
    std::vector<Pairing> pairings;
    std::size_t nextClub = 0;
    for (int i = 0; i < clubsPerGroup / 2; i++) {
        const bool isBye = std::ranges::find(byes, i) != byes.end();
        pairings.push_back({.matchNo = firstCupMatch + i,
                            .homeEntryId = clubs[nextClub]->id,
                            .awayEntryId = isBye ? 0 : clubs[nextClub + 1]->id});
        nextClub += isBye ? 1 : 2;
    }
    return pairings;
}

// Returns the ids of the simulated clubs in the player's division, in the order in which they are chosen as
// opponents.
std::vector<int> PossibleOpponents(const World& world, const Club& playerClub, const Campaign& campaign) {
    return SimulatedClubs::FindOpponents(
        world.Clubs(), campaign.division, campaign.Self().ovr,
        [&](const Club& club) { return DivisionOf(club, campaign.season, playerClub); });
}

// Chooses the clubs in the cup. They belong to the same division and finished their league groups at the same
// rank.
void ChooseCupMembers(const World& world, const Club& playerClub, Campaign& campaign, std::size_t count) {
    campaign.cup_members.push_back(Clone(campaign.Self()));
    auto isWanted = [&](int entryId) {
        const bool isInLeagueGroup = FindEntry(campaign.members, entryId) != nullptr;
        return campaign.cup_members.size() < count && !isInLeagueGroup;
    };

    for (int id : PossibleOpponents(world, playerClub, campaign)) {
        if (!isWanted(EntryIdOf(campaign.season, id))) continue;
        const auto other = world.Find(id);
        if (other->user->equip_emblem_id != playerClub.user->equip_emblem_id)
            campaign.cup_members.push_back(MakeEntry(*other, campaign.season, campaign.division));
    }
    for (int number = 0; campaign.cup_members.size() < count; number++) {
        const auto entry = MakeComputerEntry(campaign.season, campaign.division, number);
        if (isWanted(entry->id)) campaign.cup_members.push_back(entry);
    }
    for (const auto& entry : campaign.cup_members) entry->group_ranking = campaign.Self().group_ranking;
}

// Chooses the clubs in the cup and adds the matches of the first round.
void DrawCup(const World& world, const Club& playerClub, Campaign& campaign, bool isSmall) {
    constexpr int smallCupSize = 11, firstRound = 1;
    ChooseCupMembers(world, playerClub, campaign, isSmall ? smallCupSize : clubsPerGroup);

    for (auto [matchNo, homeEntryId, awayEntryId] : FirstRoundPairings(campaign))
        if (awayEntryId) AddCupMatch(campaign, matchNo, firstRound, homeEntryId, awayEntryId);
}

// Returns the clubs that have a bye in the first round of the cup, as entry ids by match number.
std::map<int, int> FindByes(const Campaign& campaign) {
    std::map<int, int> byes;
    for (auto [matchNo, homeEntryId, awayEntryId] : FirstRoundPairings(campaign))
        if (!awayEntryId) byes[matchNo] = homeEntryId;
    return byes;
}

// Returns the entry id of the club that has won the match.
int WinnerOf(const ChampionshipTournament& match) {
    return match.match_result == HomeWin ? match.championship_user_id_home : match.championship_user_id_away;
}

// Returns the rank of a club that is eliminated in this round of the cup: 16, 8, 4 or 2.
int RankOfEliminated(int round) { return clubsPerGroup >> (round - 1); }

// Sets the rank of the club that was eliminated in a match. The winner of the final gets rank 1.
void RankCupMembers(Campaign& campaign, const ChampionshipTournament& match) {
    const int winner = WinnerOf(match);
    for (auto& member : campaign.cup_members) {
        const bool isParticipant =
            member->id == match.championship_user_id_home || member->id == match.championship_user_id_away;
        if (!isParticipant) continue;
        if (member->id != winner)
            member->tournament_ranking = RankOfEliminated(match.round);
        else if (match.round == cupRounds)
            member->tournament_ranking = 1;
    }
}

// Adds the matches of a round of the cup, except the first one. `winners` are the entry ids of the clubs that
// have won the previous round, by match number.
void AddCupRound(Campaign& campaign, int round, std::map<int, int>& winners) {
    const int firstMatch = firstCupMatch >> (round - 1);  // each round has half as many matches
    for (int matchNo = firstMatch; matchNo < 2 * firstMatch; matchNo++)
        AddCupMatch(campaign, matchNo, round, winners[2 * matchNo], winners[2 * matchNo + 1]);
}

// Simulates the rounds of the cup that should have been played by now.
void PlayCup(World& world, Campaign& campaign, const SeasonCalendar& calendar, std::int64_t now) {
    std::map<int, int> winners = FindByes(campaign);  // entry ids of the winners, by match number
    for (int number = 1; number <= cupRounds; number++) {
        const MatchRound round{.type = Cup,
                               .number = number,
                               .kickOff = calendar.StartOf(SequencePhase::TournamentMatch, number)};
        if (round.kickOff > now) break;

        bool hasNewResults = false;
        for (const auto& match : campaign.cup) {
            if (match->round != number) continue;
            if (match->match_result == NotPlayed) {
                PlayFixture(world, campaign, *match, round);
                hasNewResults = true;
            }
            winners[match->match_no] = WinnerOf(*match);
            RankCupMembers(campaign, *match);
        }

        if (hasNewResults && number < cupRounds) AddCupRound(campaign, number + 1, winners);
    }
    campaign.Self().tournament_ranking = campaign.cup_members[0]->tournament_ranking;
}

// Returns the cup rank of a club that was withdrawn because its player was absent. It counts as eliminated in
// the round that it had reached.
int RankAfterWithdrawal(const Campaign& campaign) {
    int round = 1;
    for (const auto& match : campaign.cup)
        if (campaign.IsOwn(*match)) round = std::max(round, match->round);
    return RankOfEliminated(round);
}

// Simulates the matches that should have been played by now, and closes the league when it is over.
void PlayDueMatches(World& world, Club& club, Campaign& campaign, const SeasonCalendar& calendar,
                    std::int64_t now) {
    PlayLeague(world, campaign, calendar, now);
    if (calendar.StartOf(SequencePhase::GroupLeagueResult) > now) return;
    CloseLeague(campaign);

    const bool hasCup = campaign.division && campaign.HasPlayed();
    if (!hasCup || calendar.StartOf(SequencePhase::TournamentInit) > now) return;
    if (campaign.cup.empty()) {
        DrawCup(world, club, campaign, world.seasonOverrides.isCupSmall);
        world.seasonOverrides.isCupSmall = false;
    }
    PlayCup(world, campaign, calendar, now);
}

// Updates the total power of the clubs in a season, and in the records of the player's future matches. Each
// match uses the squad that is planned for it. The player can have changed the squads, and a new version of
// the server can have given simulated clubs other footballers.
void UpdatePower(const World& world, Campaign& campaign) {
    auto update = [&](int& power, int entryId, const MatchRound& round) {
        if (ComputerTeamIdOf(entryId)) return;
        const auto club = world.Find(ClubIdOfEntry(entryId));
        power = club->Power(*TeamFor(*club, &campaign, entryId, round));
    };
    constexpr MatchRound noRound;  // for the current squads
    for (const auto& entry : campaign.members) update(entry->ovr, entry->id, noRound);
    for (const auto& entry : campaign.cup_members) update(entry->ovr, entry->id, noRound);

    auto updateMatch = [&](auto& match, const MatchRound& round) {
        if (match.match_result != NotPlayed || !campaign.IsOwn(match)) return;
        update(match.ovr_home, match.championship_user_id_home, round);
        update(match.ovr_away, match.championship_user_id_away, round);
    };
    for (const auto& match : campaign.matches)
        updateMatch(*match, {.type = League, .number = match->match_no});
    for (const auto& match : campaign.cup) updateMatch(*match, {.type = Cup, .number = match->round});
}

// Brings a campaign up to date by simulating its due matches. If `World::matchOverrides` specifies a result
// or events, they apply to each of the club's own matches, and are then reset.
void AdvanceCampaign(World& world, Club& club, Campaign& campaign, const SeasonCalendar& calendar,
                     std::int64_t now) {
    const std::size_t oldFixtureCount = campaign.fixtures.size();
    // In worlds saved by older versions, computer-controlled clubs refer to matches in challenge mode.
    for (const auto& members : {campaign.members, campaign.cup_members})
        for (const auto& entry : members) entry->challenge_team_id = ComputerMatchIdOf(entry->id);
    UpdatePower(world, campaign);
    PlayDueMatches(world, club, campaign, calendar, now);
    if (campaign.fixtures.size() == oldFixtureCount) return;

    world.matchOverrides = {};
    world.isDirty = true;
}

// Chooses the clubs in the league group of `club`. Skips clubs whose emblem is already taken by another club
// in the group.
void ChooseLeagueMembers(const World& world, const Club& club, Campaign& campaign) {
    campaign.members.push_back(MakeEntry(club, campaign.season, campaign.division));
    std::set<int> emblems = {club.user->equip_emblem_id};
    for (int id : PossibleOpponents(world, club, campaign)) {
        if (campaign.members.size() >= clubsPerGroup - 1) break;
        const auto other = world.Find(id);
        const bool hasNewEmblem = emblems.insert(other->user->equip_emblem_id).second;
        if (hasNewEmblem) campaign.members.push_back(MakeEntry(*other, campaign.season, campaign.division));
    }
    for (int number = 0; campaign.members.size() < clubsPerGroup; number++)
        campaign.members.push_back(MakeComputerEntry(campaign.season, campaign.division, number));
}

// Removes data that screens no longer show. Called before a club enters a new season. Seasons before the
// previous one only keep the league table, the clubs in the cup and the club's own cup results. Its league
// matches also stay until it has been rewarded for them.
void RemoveOldMatches(const Club& club) {
    auto isPlayed = [](const auto& match) { return match->match_result != NotPlayed; };
    for (const auto& campaign : club.campaigns) {
        if (campaign == club.campaigns.back()) break;
        auto isBetweenOthers = [&](const auto& match) { return !campaign->IsOwn(*match); };
        std::erase_if(campaign->matches, isBetweenOthers);
        std::erase_if(campaign->cup, isBetweenOthers);
        const bool isRewarded = std::ranges::count_if(campaign->matches, isPlayed) <= campaign->paid_matches;
        if (isRewarded) std::erase_if(campaign->matches, isPlayed);
        campaign->records = Empty;
        campaign->rating_sums = Empty;
        campaign->fixtures = Empty;
    }
}

List<ChampionshipProfile> SeasonResultsOfSimulatedClub(int clubId, int currentSeason,
                                                       const Club& playerClub) {
    const int usualDivision = SimulatedClubs::DivisionOf(clubId);
    const int entryId = EntryIdOf(currentSeason, clubId);
    const List<Campaign>& campaigns = playerClub.campaigns;

    // After the league, the results in the current season are known for all clubs. Their cup results are only
    // known for clubs in the player's cup.
    if (const Campaign* campaign = FindFinishedCampaign(campaigns, currentSeason)) {
        auto seasons = HistoryOf(clubId, usualDivision, currentSeason + 1, campaigns).seasons;
        if (seasons.empty()) return seasons;
        const int cupRank = CupRankOf(*campaign, entryId);
        seasons.back()->tournament_ranking = cupRank ? std::optional(cupRank) : std::nullopt;
        return seasons;
    }

    // During the league, they are only known for clubs in the player's league group.
    auto seasons = HistoryOf(clubId, usualDivision, currentSeason, campaigns).seasons;
    if (campaigns.empty()) return seasons;
    const Campaign& latest = *campaigns.back();
    const auto entry = FindEntry(latest.members, entryId);
    if (entry && latest.season == currentSeason) seasons.push_back(SeasonResultOf(latest, *entry));
    return seasons;
}

// Returns the league rank of a simulated club that isn't in the player's league group.
int GeneratedRankOf(int clubId, int season, const Club& playerClub) {
    const int usualDivision = SimulatedClubs::DivisionOf(clubId);
    const auto seasons = HistoryOf(clubId, usualDivision, season + 1, playerClub.campaigns).seasons;
    const bool hasRank = !seasons.empty() && seasons.back()->division_rank;  // beginners have no ranking
    return hasRank ? seasons.back()->group_ranking.value_or(0) : 0;
}

}  // namespace

constexpr int entriesPerSeason = 100000;
int EntryIdOf(int season, int clubId) { return season * entriesPerSeason + clubId; }
int ClubIdOfEntry(int entryId) { return entryId % entriesPerSeason; }

SeasonCalendar::SeasonCalendar(std::int64_t firstStart, std::int64_t now) {
    const std::int64_t pastSeasons = std::max<std::int64_t>(0, now - firstStart) / length;
    season = firstSeason + static_cast<int>(pastSeasons);
    start = firstStart + pastSeasons * length;
    for (const auto& row : ChampionshipSequenceDatabase::GetAll())
        if (start + OffsetOf(row) <= now) step = row.Id;
}

std::int64_t SeasonCalendar::StartOfStep(int step) const {
    return start + OffsetOf(ChampionshipSequenceDatabase::Get(step));
}

std::int64_t SeasonCalendar::EndOfStep(int step) const {
    return ChampionshipSequenceDatabase::TryGet(step + 1) ? StartOfStep(step + 1) : End();
}

std::int64_t SeasonCalendar::StartOf(Phase phase, int number) const {
    for (const auto& row : ChampionshipSequenceDatabase::GetAll())
        if (static_cast<Phase>(row.Phase) == phase && row.PhaseSequence == number)
            return start + OffsetOf(row);
    return End();
}

std::int64_t SeasonCalendar::End() const { return start + length; }

int DivisionOf(const Club& club, int season, const Club& playerClub) {
    if (SimulatedClubs::Contains(club.Id())) {
        const int usualDivision = SimulatedClubs::DivisionOf(club.Id());
        return HistoryOf(club.Id(), usualDivision, season, playerClub.campaigns).nextDivision;
    }
    if (club.campaigns.empty()) return club.division_rank;
    const Campaign& latest = *club.campaigns.back();
    return latest.season < season ? latest.Self().next_division : club.division_rank;
}

int RankOf(const Club& club, int season, const Club& playerClub) {
    // Simulated clubs have no campaigns of their own.
    const auto& campaigns = club.campaigns.empty() ? playerClub.campaigns : club.campaigns;
    if (!campaigns.empty()) {
        const Campaign& latest = *campaigns.back();
        const auto entry = FindEntry(latest.members, EntryIdOf(season, club.Id()));
        if (entry) return latest.division && !latest.is_given_up ? entry->group_ranking : 0;
    }
    return SimulatedClubs::Contains(club.Id()) ? GeneratedRankOf(club.Id(), season, playerClub) : 0;
}

std::shared_ptr<Campaign> JoinSeason(World& world, Club& club, std::int64_t now,
                                     List<ChampionshipTeamOrder> orders, std::int64_t joinTime) {
    const SeasonCalendar calendar = world.Calendar(now);
    club.division_rank = DivisionOf(club, calendar.Season(), club);
    RemoveOldMatches(club);

    auto campaign = std::make_shared<Campaign>();
    campaign->season = calendar.Season();
    campaign->division = club.division_rank;
    campaign->orders = std::move(orders);
    ChooseLeagueMembers(world, club, *campaign);
    ScheduleLeague(*campaign);
    RemoveOwnMatches(*campaign, calendar, joinTime);

    club.campaigns.push_back(campaign);
    AdvanceCampaign(world, club, *campaign, calendar, now);
    return campaign;
}

void AdvanceSeasons(World& world, Club& club, std::int64_t now) {
    const SeasonCalendar current = world.Calendar(now);
    for (auto& campaign : club.campaigns) {
        if (campaign->is_given_up) continue;
        // Seasons are finished when all rewards have been paid: no more matches need to be simulated.
        const bool isOver = campaign->season < current.Season();
        const bool isPaid = campaign->is_league_paid && (campaign->is_cup_paid || !campaign->division);
        if (isOver && isPaid) continue;
        AdvanceCampaign(world, club, *campaign, isOver ? world.CalendarOf(campaign->season) : current, now);
    }

    // A club that has taken part in a season automatically enters the next one.
    if (!club.campaigns.empty()) {
        const Campaign& latest = *club.campaigns.back();
        if (!latest.is_given_up && latest.season < current.Season()) JoinSeason(world, club, now);
    }
    club.RecoverStamina(now);
}

void RejoinSeason(World& world, Club& club, Campaign& campaign, std::int64_t now) {
    RemoveOwnMatches(campaign, world.CalendarOf(campaign.season), now);
    campaign.is_given_up = false;
    AdvanceSeasons(world, club, now);
}

bool WithdrawFromSeason(World& world, Club& club, std::int64_t withdrawalTime) {
    AdvanceSeasons(world, club, withdrawalTime);
    if (club.campaigns.empty()) return false;
    Campaign& campaign = *club.campaigns.back();
    if (campaign.is_given_up) return false;

    if (campaign.IsLeagueOver()) CloseLeague(campaign);  // even if the ranks aren't announced yet
    campaign.is_given_up = true;
    return true;
}

List<MasterChallengeFootballer> ComputerFootballersOf(int entryId, const MatchSide& opponent) {
    const int teamId = ComputerTeamIdOf(entryId);
    if (!teamId) return Empty;

    const auto footballers = ComputerTeams::Footballers(PersonsOf(opponent), teamId);
    for (const auto& team : ComputerTeams::Teams())
        if (team->id == teamId) return team->PickedOutChallengeFootballers(footballers);
    return Empty;
}

std::pair<MatchSide, MatchSide> SidesOf(const World& world, const Fixture& fixture, std::int64_t now) {
    if (fixture.playedFixture) return {*fixture.playedFixture->home, *fixture.playedFixture->away};
    constexpr const Campaign* noCampaign = nullptr;  // both clubs use their current squads
    return MakeSides(world, noCampaign, fixture.homeEntryId, fixture.awayEntryId, {.kickOff = now});
}

PlayedMatch ReplayMatch(const World& world, const Fixture& fixture, std::int64_t now) {
    const auto [home, away] = SidesOf(world, fixture, now);
    MatchOptions options{.id = fixture.id, .isCup = fixture.type == Cup};
    auto play = [&] {
        std::mt19937 random(fixture.id);
        return PlayMatch(home, away, options, random);
    };

    if (fixture.playedFixture) {
        options.overrides = *fixture.playedFixture->wishes;
        PlayedMatch match = play();
        const bool hasSameResult =
            match.HomeGoals() == fixture.homeScore && match.AwayGoals() == fixture.awayScore;
        if (hasSameResult) return match;
    }

    // Forces the recorded result. Otherwise, the replay could end differently, because the squads or the
    // rules of the simulation may have changed since the match.
    options.overrides.home_goals = fixture.homeScore;
    options.overrides.away_goals = fixture.awayScore;
    return play();
}

List<ChampionshipProfile> SeasonResultsOf(const Club& club, int currentSeason, const Club& playerClub) {
    if (SimulatedClubs::Contains(club.Id()))
        return SeasonResultsOfSimulatedClub(club.Id(), currentSeason, playerClub);

    List<ChampionshipProfile> seasons = Empty;
    const bool isSampleClub = club.win > 0;  // no other club has any results from before it was created
    if (isSampleClub && !club.campaigns.empty()) {
        constexpr int sampleClubSeed = 27;  // the club has the same past in every world
        const Campaign& firstCampaign = *club.campaigns.front();
        seasons = HistoryOf(sampleClubSeed, firstCampaign.division, firstCampaign.season).seasons;
    }
    for (const auto& campaign : club.campaigns) {
        const ChampionshipUser& self = campaign->Self();
        auto season = SeasonResultOf(*campaign, self);
        const bool isOver = campaign->season < currentSeason;
        if (self.tournament_ranking)
            season->tournament_ranking = self.tournament_ranking;
        else if (campaign->is_given_up && isOver && campaign->division)
            season->tournament_ranking = RankAfterWithdrawal(*campaign);
        seasons.push_back(season);
    }
    return seasons;
}

}  // namespace sample
