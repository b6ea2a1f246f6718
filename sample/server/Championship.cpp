#include "sample/server/Championship.h"

#include <algorithm>
#include <bit>
#include <cstdio>
#include <set>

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
enum Result { NotPlayed = 0, HomeWin = 1, AwayWin = 2, DrawnMatch = 3 };

std::int64_t OffsetOf(const ChampionshipSequenceMaster& row) {
    int hour = 0, minute = 0;
    std::sscanf(row.StartTime.c_str(), "%d:%d", &hour, &minute);
    return (row.StartDay - 1) * secondsPerDay + hour * 3600 + minute * 60;
}

int ResultOf(int home, int away) { return home > away ? HomeWin : away > home ? AwayWin : DrawnMatch; }

// Computer-controlled clubs fill the free places in league groups and cups. Their club ids start at this
// number.
constexpr int firstComputerClub = 90000;

int ComputerTeamOf(int entry) {
    if (ClubOfEntry(entry) < firstComputerClub) return 0;
    const auto row = ChampionshipDatabase::Get(1);
    const int teams[] = {row.Division0TeamId, row.Division1TeamId, row.Division2TeamId, row.Division3TeamId,
                         row.Division4TeamId};
    return teams[(ClubOfEntry(entry) - firstComputerClub) / clubsPerGroup % std::size(teams)];
}

// Returns the line-up of a computer-controlled club. These clubs are the opponents from challenge mode.
MatchSide ComputerSide(int teamId, const std::set<int>& opponentPersons) {
    for (const auto& team : ComputerTeams::Teams())
        if (team->id == teamId) return SideOf(*team, ComputerTeams::Footballers(opponentPersons, teamId));
    throw std::runtime_error("unknown computer-controlled team " + std::to_string(teamId));
}

std::shared_ptr<ChampionshipUser> MakeComputerEntry(int season, int division, int number) {
    auto entry = std::make_shared<ChampionshipUser>();
    entry->id = EntryOf(season, firstComputerClub + division * clubsPerGroup + number);
    entry->championship_season_id = entry->championship_group_id = season;
    entry->type = ChampionshipUser::TeamType::CPUData;
    entry->challenge_team_id = ComputerTeamOf(entry->id);
    entry->division_rank = entry->next_division = division;
    entry->ovr = ComputerTeams::Powers()[entry->challenge_team_id];
    return entry;
}

// Returns the squad that the player has chosen for a match, or the club's current squad if they haven't
// chosen any.
std::shared_ptr<UserTeam> TeamFor(const Club& club, const Campaign* campaign, int entry, int type,
                                  int matchNo) {
    auto team = club.CurrentTeam(TeamType::Championship);
    if (campaign)
        for (const auto& order : campaign->orders)
            if (order->championship_user_id == entry && order->type == type && order->match_no == matchNo)
                if (auto chosenTeam = club.Team(order->user_team_id)) team = chosenTeam;
    return team;
}

MatchSide SideOfEntry(const World& world, const Campaign* campaign, int entry, std::int64_t kickOff, int type,
                      int matchNo, const std::set<int>& opponentPersons) {
    if (int team = ComputerTeamOf(entry)) return ComputerSide(team, opponentPersons);
    auto club = world.Find(ClubOfEntry(entry));
    return SideOf(*club, *TeamFor(*club, campaign, entry, type, matchNo), kickOff, opponentPersons);
}

// Returns the line-ups of two clubs. Nobody can play for both: if both clubs have chosen the same person, he
// is replaced in one of them, preferably in a computer-controlled club, otherwise in a simulated one.
std::pair<MatchSide, MatchSide> MakeSides(const World& world, const Campaign* campaign, int home, int away,
                                          std::int64_t kickOff, int type = 0, int matchNo = 0) {
    auto replacementPriority = [&](int entry) {
        return ComputerTeamOf(entry) ? 2 : static_cast<int>(world.Find(ClubOfEntry(entry))->devices.empty());
    };
    auto sideOf = [&](int entry, const std::set<int>& opponentPersons) {
        return SideOfEntry(world, campaign, entry, kickOff, type, matchNo, opponentPersons);
    };
    if (replacementPriority(home) > replacementPriority(away)) {
        MatchSide first = sideOf(away, {});
        return {sideOf(home, PersonsOf(first)), first};
    }
    MatchSide first = sideOf(home, {});
    return {first, sideOf(away, PersonsOf(first))};
}

std::shared_ptr<ChampionshipUser> MakeEntry(const Club& club, int season, int division) {
    auto entry = std::make_shared<ChampionshipUser>();
    entry->id = EntryOf(season, club.Id());
    entry->championship_season_id = season;
    entry->championship_group_id = season;
    entry->user_id = club.Id();
    entry->division_rank = entry->next_division = division;
    if (auto team = club.CurrentTeam(TeamType::Championship)) entry->ovr = club.Power(*team);
    return entry;
}

// Creates the league fixtures with the circle method for round-robin tournaments. `start` is chosen so that
// the player's club meets the computer-controlled clubs in the middle of the season.
void DrawLeague(Campaign& campaign) {
    const int count = static_cast<int>(campaign.members.size()) / 2 * 2, start = count / 2;
    for (int round = 1; round <= leagueMatches && count > 1; round++) {
        auto at = [&](int index) {
            return index == 0 ? campaign.members[0]
                              : campaign.members[1 + (index - 1 + start + round) % (count - 1)];
        };
        for (int pair = 0; pair < count / 2; pair++) {
            auto home = at(pair), away = at(count - 1 - pair);
            if (round % 2) std::swap(home, away);
            auto match = std::make_shared<ChampionshipMatch>();
            match->id = campaign.season * 1000 + round * 10 + pair;
            match->championship_season_id = match->championship_group_id = campaign.season;
            match->match_no = round;
            match->championship_user_id_home = home->id;
            match->championship_user_id_away = away->id;
            match->ovr_home = home->ovr;
            match->ovr_away = away->ovr;
            campaign.matches.push_back(match);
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

// Simulates one match and stores the result in `record`, a ChampionshipMatch (league) or
// ChampionshipTournament (cup).
template <class Record>
PlayedMatch Play(World& world, Campaign& campaign, Record& record, int type, int matchNo,
                 std::int64_t kickOff) {
    const int self = campaign.Self().id;
    const bool isOwn = campaign.IsOwn(record), isHome = record.championship_user_id_home == self;
    const auto club = world.Find(ClubOfEntry(self));
    if (isOwn) club->RecoverStamina(kickOff);
    auto [home, away] = MakeSides(world, &campaign, record.championship_user_id_home,
                                  record.championship_user_id_away, kickOff, type, matchNo);
    MatchOptions options{record.id, type == Cup};
    if (isOwn) {
        options.overrides = world.nextMatch.WithHomeFirst(isHome);
        auto playedFixture = std::make_shared<PlayedFixture>();
        playedFixture->match_id = record.id;
        playedFixture->home = Clone(home);
        playedFixture->away = Clone(away);
        playedFixture->wishes = Clone(options.overrides);
        campaign.fixtures.push_back(playedFixture);
    }
    std::mt19937 random(record.id);
    PlayedMatch match = PlayMatch(home, away, options, random);
    record.home_score = match.HomeGoals();
    record.away_score = match.AwayGoals();
    record.match_result = ResultOf(record.home_score, record.away_score);
    if (isOwn) {
        const auto& players = isHome ? match.home_players : match.away_players;
        club->CountMatch(players);
        club->SpendStamina(players, isHome ? home.tactic : away.tactic);
        CountMissionEvent(*club, MissionEvent::PlayMatch, kickOff);
        if (record.match_result == (isHome ? HomeWin : AwayWin))
            CountMissionEvent(*club, MissionEvent::WinMatch, kickOff);
    }
    const MatchReview &own = match.homeReview, &other = match.awayReview;
    record.home_result_text_key = own.result_text_key;
    record.away_result_text_key = other.result_text_key;
    record.home_good_text_key = own.good_text_key;
    record.away_good_text_key = other.good_text_key;
    record.home_bad_text_key = own.bad_text_key;
    record.away_bad_text_key = other.bad_text_key;
    record.home_good_footballer_id = own.good_footballer_id;
    record.home_bad_footballer_id = own.bad_footballer_id;
    record.away_good_footballer_id = other.good_footballer_id;
    record.away_bad_footballer_id = other.bad_footballer_id;
    return match;
}

// Adds a match to the season statistics of one side's footballers.
void UpdateFootballerRecords(Campaign& campaign, int entry,
                             const List<MatchApiReceiveData::UserFootballeGameResult>& players) {
    for (const auto& player : players) {
        if (!player->is_participated) continue;
        int id = player->user_footballer->id;
        auto found = std::ranges::find_if(
            campaign.records, [id](const auto& record) { return record->user_footballer_id == id; });
        if (found == campaign.records.end()) {
            auto record = std::make_shared<ChampionshipFootballerRecord>();
            record->id = static_cast<int>(campaign.records.size()) + 1;
            record->championship_group_id = campaign.season;
            record->championship_user_id = entry;
            record->user_id = ComputerTeamOf(entry) ? 0 : ClubOfEntry(entry);
            record->user_footballer_id = id;
            record->footballer_id = player->user_footballer->footballer_id;
            record->base_position = static_cast<int>(
                FootballerDatabaseExtension::GetBasePosition(FootballerDatabase::Get(record->footballer_id)));
            found = campaign.records.insert(campaign.records.end(), record);
        }
        auto& record = **found;
        // `rate` is the footballer's average match rating in tenths: 65 means 6.5.
        record.rate = static_cast<int>((record.rate * record.match_count + player->rating * 10) /
                                       static_cast<float>(record.match_count + 1));
        record.match_count++;
        record.goal_count += player->shoot_count;
        record.mom_count += player->is_mom;
        record.foul_count += player->foul_count;
    }
}

void AddResultToTable(ChampionshipUser& entry, int scored, int conceded) {
    entry.win_num += scored > conceded;
    entry.draw_num += scored == conceded;
    entry.lose_num += scored < conceded;
    entry.group_point += scored > conceded ? 3 : scored == conceded;
    entry.goal_num += scored;
    entry.goal_difference += scored - conceded;
}

// Clubs are never relegated to the beginners' division.
int NextDivision(int division, int rank) {
    const int top = ConfigDatabase::GetConfig<int>("CS_DIVISION_MAX");
    return std::clamp(division + (rank <= promotedClubs) - (rank > clubsPerGroup - promotedClubs), 1, top);
}

// Returns a club's results in a season, taken from the league table. The rank is only set if the league is
// over.
std::shared_ptr<ChampionshipProfile> SeasonOf(const Campaign& campaign, const ChampionshipUser& entry) {
    auto season = std::make_shared<ChampionshipProfile>();
    season->championship_season_id = campaign.season;
    season->division_rank = campaign.division;
    season->win_num = entry.win_num;
    season->lose_num = entry.lose_num;
    season->draw_num = entry.draw_num;
    season->goal_num = entry.goal_num;
    season->goal_difference = entry.goal_difference;
    if (campaign.IsLeagueOver() && entry.win_num + entry.draw_num + entry.lose_num > 0)
        season->group_ranking = entry.group_ranking;
    return season;
}

// Generates a club's results in a past season that it played in `division`. If `knownRank` is 0, the club
// gets a random rank that moves it towards its usual division, `home`, or keeps it there.
std::shared_ptr<ChampionshipProfile> GenerateSeason(std::mt19937& random, int division, int home,
                                                    int knownRank) {
    // How many matches a club wins in a generated season, for ranks 1 to 16.
    static constexpr int wins[] = {11, 10, 9, 8, 8, 7, 7, 6, 6, 5, 5, 4, 4, 3, 3, 2};
    const int top = ConfigDatabase::GetConfig<int>("CS_DIVISION_MAX");
    auto below = [&random](int limit) { return static_cast<int>(random() % limit); };
    const int rank = knownRank         ? knownRank
                     : !division       ? 4 + below(12)
                     : division < home ? 1 + below(promotedClubs)
                     : division > home ? clubsPerGroup - promotedClubs + 1 + below(promotedClubs)
                     : division < top  ? promotedClubs + 1 + below(clubsPerGroup - 2 * promotedClubs)
                                       : 1 + below(clubsPerGroup - promotedClubs);
    auto season = std::make_shared<ChampionshipProfile>();
    season->division_rank = division;
    season->win_num = wins[rank - 1];
    season->draw_num = below(4);
    season->lose_num = leagueMatches - season->win_num - season->draw_num;
    season->goal_num = season->win_num * 2 + season->draw_num + season->lose_num / 2;
    season->goal_difference =
        season->goal_num - season->lose_num * 2 - season->draw_num - season->win_num / 2;
    season->group_ranking = rank;
    return season;
}

const ChampionshipUser* FindEntry(const List<ChampionshipUser>& members, int entry) {
    auto found = std::ranges::find_if(members, [entry](const auto& member) { return member->id == entry; });
    return found == members.end() ? nullptr : found->get();
}

// Returns the league rank of a club that isn't in the player's league group, or 0 if it is unknown. The rank
// is known for clubs in the player's cup, and for clubs that swap divisions with a club of the player's
// group: the best promoted club replaces the best relegated club, and so on.
int InferRank(const Campaign& campaign, int entry) {
    constexpr int lastSafeRank = clubsPerGroup - promotedClubs;
    if (auto cupEntry = FindEntry(campaign.cup_members, entry)) return cupEntry->group_ranking;
    auto below = FindEntry(campaign.members, entry - SimulatedClubs::idsPerDivision);
    if (below && below->group_ranking <= promotedClubs) return lastSafeRank + below->group_ranking;
    auto above = FindEntry(campaign.members, entry + SimulatedClubs::idsPerDivision);
    return above ? std::max(0, above->group_ranking - lastSafeRank) : 0;
}

// Returns a club's results in the seasons before `until`, and its division in the season `until`. Results
// of seasons in which the club was in the player's league group come from `playerSeasons`. All others are
// generated.
std::pair<List<ChampionshipProfile>, int> HistoryOf(int clubId, int home, int until,
                                                    const List<Campaign>& playerSeasons = Empty) {
    constexpr int foundingSeason = firstSeason - 7;
    List<ChampionshipProfile> seasons = Empty;
    int division = 0;
    for (int season = foundingSeason; season < until; season++) {
        const int entry = EntryOf(season, clubId);
        const auto campaign = std::ranges::find_if(playerSeasons, [=](const auto& campaign) {
            return campaign->season == season && campaign->IsLeagueOver();
        });
        const bool hasCampaign = campaign != playerSeasons.end();
        const auto leagueEntry = hasCampaign ? FindEntry((*campaign)->members, entry) : nullptr;
        const auto cupEntry = hasCampaign ? FindEntry((*campaign)->cup_members, entry) : nullptr;
        // The history of a club from the beginners' division starts with its first season in the player's
        // league group.
        if (!home && !leagueEntry && seasons.empty()) continue;
        std::mt19937 random(entry);
        auto pastSeason = leagueEntry ? SeasonOf(**campaign, *leagueEntry)
                                      : GenerateSeason(random, division, std::max(1, home),
                                                       hasCampaign ? InferRank(**campaign, entry) : 0);
        pastSeason->championship_season_id = season;
        // A random cup rank: 16, 8, 4, 2 or 1, because each round eliminates half of the clubs.
        const int cupRank = clubsPerGroup >> std::countr_one(random() % clubsPerGroup);
        if (pastSeason->division_rank)
            pastSeason->tournament_ranking =
                cupEntry && cupEntry->tournament_ranking ? cupEntry->tournament_ranking : cupRank;
        division =
            NextDivision(pastSeason->division_rank, pastSeason->group_ranking.value_or(clubsPerGroup / 2));
        seasons.push_back(pastSeason);
    }
    return {seasons, division};
}

// Ranks the clubs of the league group by points, then goal difference, then goals scored.
void RankGroup(Campaign& campaign) {
    std::vector<std::shared_ptr<ChampionshipUser>> table(campaign.members);
    std::ranges::stable_sort(table, [](const auto& a, const auto& b) {
        return std::tie(b->group_point, b->goal_difference, b->goal_num) <
               std::tie(a->group_point, a->goal_difference, a->goal_num);
    });
    int rank = 1;
    for (const auto& entry : table) {
        entry->previous_group_ranking = entry->group_ranking ? entry->group_ranking : rank;
        entry->group_ranking = rank++;
    }
}

ChampionshipUser& FindMember(Campaign& campaign, int entry) {
    return **std::ranges::find_if(campaign.members,
                                  [entry](const auto& member) { return member->id == entry; });
}

// Records a 3-0 win for the club with the entry ID `winner`, because its opponent has forfeited the match.
void Forfeit(ChampionshipMatch& match, int winner) {
    match.is_forfeited = 1;
    (match.championship_user_id_home == winner ? match.home_score : match.away_score) = 3;
    match.match_result = ResultOf(match.home_score, match.away_score);
}

void PlayLeague(World& world, Campaign& campaign, const SeasonCalendar& calendar, std::int64_t now) {
    for (int round = 1; round <= leagueMatches; round++) {
        std::int64_t kickOff = calendar.StartOf(SequencePhase::GroupLeagueMatch, round);
        if (kickOff > now) return;
        bool isNew = false, isLast = calendar.StartOf(SequencePhase::GroupLeagueMatch, round + 1) > now;
        for (auto& match : campaign.matches) {
            if (match->match_no != round || match->match_result != NotPlayed) continue;
            isNew = true;
            const bool isForfeited =
                campaign.IsOwn(*match) && isLast && std::exchange(world.season.isForfeited, false);
            PlayedMatch played;
            if (isForfeited)
                Forfeit(*match, campaign.Self().id);
            else
                played = Play(world, campaign, *match, League, round, kickOff);
            AddResultToTable(FindMember(campaign, match->championship_user_id_home), match->home_score,
                             match->away_score);
            AddResultToTable(FindMember(campaign, match->championship_user_id_away), match->away_score,
                             match->home_score);
            UpdateFootballerRecords(campaign, match->championship_user_id_home, played.home_players);
            UpdateFootballerRecords(campaign, match->championship_user_id_away, played.away_players);
        }
        if (isNew) RankGroup(campaign);
    }
}

// Chooses the top scorers, the most valuable footballer and the best eleven of the league. The best eleven
// are the footballers with the highest average ratings who played in at least half of the matches.
void ChooseBestFootballers(Campaign& campaign) {
    List<ChampionshipFootballerRecord> best(campaign.records);
    std::erase_if(best, [](const auto& record) { return record->match_count < leagueMatches / 2; });
    std::ranges::stable_sort(best, std::greater(), [](const auto& record) { return record->rate; });
    int topGoals = 1, number = 0;
    for (const auto& record : campaign.records) {
        record->is_mvp = record->is_best_scorer = record->best_eleven_no = 0;
        topGoals = std::max(topGoals, record->goal_count);
    }
    for (const auto& record : campaign.records) record->is_best_scorer = record->goal_count == topGoals;
    std::map<FootballerPositionType, int> freePositions = {{FootballerPositionType::Gk, 1},
                                                           {FootballerPositionType::Df, 4},
                                                           {FootballerPositionType::Mf, 3},
                                                           {FootballerPositionType::Fw, 3}};
    for (const auto& record : best)
        if (freePositions[static_cast<FootballerPositionType>(record->base_position)]-- > 0)
            record->best_eleven_no = ++number;
    for (const auto& record : best) record->is_mvp = record->best_eleven_no == 1;
}

void CloseLeague(Campaign& campaign) {
    for (auto& entry : campaign.members)
        entry->next_division = NextDivision(campaign.division, entry->group_ranking);
    if (!campaign.HasPlayed()) campaign.Self().next_division = campaign.division;
    ChooseBestFootballers(campaign);
}

// Cup matches are numbered like the nodes of a binary heap: match n is between the winners of the matches 2n
// and 2n + 1, and match 1 is the final.
void AddCupMatch(Campaign& campaign, int matchNo, int round, int home, int away) {
    auto match = std::make_shared<ChampionshipTournament>();
    match->id = campaign.season * 1000 + 500 + matchNo;
    match->championship_season_id = campaign.season;
    match->division_rank = campaign.division;
    match->group_ranking = campaign.Self().group_ranking;
    match->match_no = matchNo;
    match->round = round;
    match->championship_user_id_home = home;
    match->championship_user_id_away = away;
    for (const auto& member : campaign.cup_members) {
        if (member->id == home) match->ovr_home = member->ovr;
        if (member->id == away) match->ovr_away = member->ovr;
    }
    campaign.cup.push_back(match);
}

// Returns the pairings for the first round of the cup, as ids of entries. If there are fewer than 16 clubs,
// some get a bye: the second id of their pairing is 0.
std::vector<std::pair<int, int>> FirstRound(const Campaign& campaign) {
    static constexpr int byePairs[] = {7, 5, 3, 1, 6, 4, 2, 0};
    std::vector<std::pair<int, int>> pairs(clubsPerGroup / 2, {1, 1});
    for (int i = 0; i < clubsPerGroup - std::ssize(campaign.cup_members); i++) pairs[byePairs[i]].second = 0;
    auto club = campaign.cup_members.begin();
    for (auto& [home, away] : pairs) {
        home = (*club++)->id;
        if (away) away = (*club++)->id;
    }
    return pairs;
}

// Returns the ids of the simulated clubs in the player's division, in the order in which they are chosen as
// opponents.
std::vector<int> ClubsOfDivision(const World& world, const Club& player, const Campaign& campaign) {
    return SimulatedClubs::FindOpponents(
        world.Clubs(), campaign.division, campaign.Self().ovr,
        [&](const Club& club) { return DivisionOf(club, campaign.season, player); });
}

// Draws the first round of the cup. The participants are clubs of the same division that finished their
// league groups at the same rank.
void DrawCup(const World& world, const Club& player, Campaign& campaign, bool isSmall) {
    const std::size_t count = isSmall ? 11 : clubsPerGroup;
    campaign.cup_members.push_back(Clone(campaign.Self()));
    auto isWanted = [&](int entry) {
        return campaign.cup_members.size() < count &&
               std::ranges::none_of(campaign.members,
                                    [entry](const auto& member) { return member->id == entry; });
    };
    for (int id : ClubsOfDivision(world, player, campaign))
        if (isWanted(EntryOf(campaign.season, id)))
            if (auto other = world.Find(id); other->user->equip_emblem_id != player.user->equip_emblem_id)
                campaign.cup_members.push_back(MakeEntry(*other, campaign.season, campaign.division));
    for (int number = 0; campaign.cup_members.size() < count; number++)
        if (auto entry = MakeComputerEntry(campaign.season, campaign.division, number); isWanted(entry->id))
            campaign.cup_members.push_back(entry);
    for (const auto& entry : campaign.cup_members) entry->group_ranking = campaign.Self().group_ranking;
    int matchNo = clubsPerGroup / 2;
    for (auto [home, away] : FirstRound(campaign)) {
        if (away) AddCupMatch(campaign, matchNo, 1, home, away);
        matchNo++;
    }
}

// Simulates the rounds of the cup that should have been played by now. Clubs get their rank as soon as they
// are eliminated.
void PlayCup(World& world, Campaign& campaign, const SeasonCalendar& calendar, std::int64_t now) {
    std::map<int, int> winners;  // entry IDs of the winners, by match number
    int first = clubsPerGroup / 2;
    for (auto [home, away] : FirstRound(campaign)) {
        if (!away) winners[first] = home;
        first++;
    }
    for (int round = 1; round <= cupRounds; round++) {
        std::int64_t kickOff = calendar.StartOf(SequencePhase::TournamentMatch, round);
        if (kickOff > now) break;
        bool isNew = false;
        for (auto& match : List<ChampionshipTournament>(campaign.cup)) {
            if (match->round != round) continue;
            isNew |= match->match_result == NotPlayed;
            if (match->match_result == NotPlayed) Play(world, campaign, *match, Cup, round, kickOff);
            bool isHome = match->match_result == HomeWin;
            int winner = isHome ? match->championship_user_id_home : match->championship_user_id_away;
            winners[match->match_no] = winner;
            for (auto& member : campaign.cup_members) {
                bool isParticipant = member->id == match->championship_user_id_home ||
                                     member->id == match->championship_user_id_away;
                if (isParticipant && member->id != winner)
                    member->tournament_ranking = clubsPerGroup >> (round - 1);
                if (isParticipant && member->id == winner && round == cupRounds)
                    member->tournament_ranking = 1;
            }
        }
        for (int matchNo = clubsPerGroup >> (round + 1);
             isNew && matchNo > 0 && matchNo < clubsPerGroup >> round; matchNo++)
            AddCupMatch(campaign, matchNo, round + 1, winners[2 * matchNo], winners[2 * matchNo + 1]);
    }
    campaign.Self().tournament_ranking = campaign.cup_members[0]->tournament_ranking;
}

// Returns the cup rank of a club that was withdrawn because its player was absent. It counts as eliminated in
// the round that it had reached.
int RankAfterWithdrawal(const Campaign& campaign) {
    int round = 1;
    for (const auto& match : campaign.cup)
        if (campaign.IsOwn(*match)) round = std::max(round, match->round);
    return clubsPerGroup >> (round - 1);
}

void PlayDueMatches(World& world, Club& club, Campaign& campaign, const SeasonCalendar& calendar,
                    std::int64_t now) {
    PlayLeague(world, campaign, calendar, now);
    if (calendar.StartOf(SequencePhase::GroupLeagueResult) > now) return;
    CloseLeague(campaign);
    if (!campaign.division || !campaign.HasPlayed()) return;
    if (calendar.StartOf(SequencePhase::TournamentInit) > now) return;
    if (campaign.cup.empty()) DrawCup(world, club, campaign, std::exchange(world.season.isCupSmall, false));
    PlayCup(world, campaign, calendar, now);
}

// Updates the club's total power in the records of its future matches. Each match uses the squad that is
// planned for it.
void UpdatePower(const Club& club, Campaign& campaign) {
    const int self = campaign.Self().id;
    campaign.Self().ovr = club.Power(*club.CurrentTeam(TeamType::Championship));
    if (!campaign.cup_members.empty()) campaign.cup_members[0]->ovr = campaign.Self().ovr;
    auto updateMatch = [&](const auto& match, int type, int matchNo) {
        if (match->match_result != NotPlayed || !campaign.IsOwn(*match)) return;
        (match->championship_user_id_home == self ? match->ovr_home : match->ovr_away) =
            club.Power(*TeamFor(club, &campaign, self, type, matchNo));
    };
    for (const auto& match : campaign.matches) updateMatch(match, League, match->match_no);
    for (const auto& match : campaign.cup) updateMatch(match, Cup, match->round);
}

// Simulates all matches that should have been played by now. If `World::nextMatch` specifies a result or
// events, they apply to each of the club's own matches.
void Advance(World& world, Club& club, Campaign& campaign, const SeasonCalendar& calendar, std::int64_t now) {
    std::size_t played = campaign.fixtures.size();
    UpdatePower(club, campaign);
    PlayDueMatches(world, club, campaign, calendar, now);
    if (campaign.fixtures.size() > played) {
        world.nextMatch = {};
        world.isDirty = true;
    }
}

// Removes data that screens no longer show. Called before a club enters a new season. Seasons before the
// previous one only keep the league table, the clubs in the cup and the club's own results.
void RemoveOldMatches(const Club& club) {
    for (const auto& campaign : club.campaigns) {
        if (campaign == club.campaigns.back()) break;
        auto isBetweenOthers = [&](const auto& match) { return !campaign->IsOwn(*match); };
        std::erase_if(campaign->matches, isBetweenOthers);
        std::erase_if(campaign->cup, isBetweenOthers);
        campaign->records = Empty;
        campaign->fixtures = Empty;
    }
}

}  // namespace

int EntryOf(int season, int userId) { return season * 100000 + userId; }
int ClubOfEntry(int entry) { return entry % 100000; }

SeasonCalendar::SeasonCalendar(std::int64_t firstStart, std::int64_t now) {
    std::int64_t passed = std::max<std::int64_t>(0, now - firstStart) / length;
    season = firstSeason + static_cast<int>(passed);
    start = firstStart + passed * length;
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

int DivisionOf(const Club& club, int season, const Club& player) {
    if (!SimulatedClubs::Contains(club.Id())) {
        const bool isFromEarlierSeason = !club.campaigns.empty() && club.campaigns.back()->season < season;
        return isFromEarlierSeason ? club.campaigns.back()->Self().next_division : club.division_rank;
    }
    return HistoryOf(club.Id(), SimulatedClubs::DivisionOf(club.Id()), season, player.campaigns).second;
}

int RankOf(const Club& club, int season, const Club& player) {
    const auto& campaigns = club.campaigns.empty() ? player.campaigns : club.campaigns;
    if (campaigns.empty() || !campaigns.back()->division || campaigns.back()->is_given_up) return 0;
    const auto entry = FindEntry(campaigns.back()->members, EntryOf(season, club.Id()));
    return entry ? entry->group_ranking : 0;
}

std::shared_ptr<Campaign> JoinSeason(World& world, Club& club, std::int64_t now,
                                     List<ChampionshipTeamOrder> orders, std::int64_t entered) {
    SeasonCalendar calendar = world.Calendar(now);
    club.division_rank = DivisionOf(club, calendar.Season(), club);
    RemoveOldMatches(club);
    auto campaign = std::make_shared<Campaign>();
    campaign->season = calendar.Season();
    campaign->division = club.division_rank;
    campaign->members.push_back(MakeEntry(club, campaign->season, campaign->division));
    // Skips clubs whose emblem is already taken by another club in the league group.
    std::set<int> emblems = {club.user->equip_emblem_id};
    for (int id : ClubsOfDivision(world, club, *campaign)) {
        if (campaign->members.size() >= clubsPerGroup - 1) break;
        auto other = world.Find(id);
        if (emblems.insert(other->user->equip_emblem_id).second)
            campaign->members.push_back(MakeEntry(*other, campaign->season, campaign->division));
    }
    for (int number = 0; campaign->members.size() < clubsPerGroup; number++)
        campaign->members.push_back(MakeComputerEntry(campaign->season, campaign->division, number));
    DrawLeague(*campaign);
    RemoveOwnMatches(*campaign, calendar, entered);
    campaign->orders = std::move(orders);
    club.campaigns.push_back(campaign);
    Advance(world, club, *campaign, calendar, now);
    return campaign;
}

void AdvanceSeasons(World& world, Club& club, std::int64_t now) {
    SeasonCalendar current = world.Calendar(now);
    for (auto& campaign : club.campaigns) {
        if (campaign->is_given_up) continue;
        bool isOver = campaign->season < current.Season();
        if (isOver && campaign->is_league_paid && (campaign->is_cup_paid || !campaign->division)) continue;
        Advance(world, club, *campaign, isOver ? world.CalendarOf(campaign->season) : current, now);
    }
    // A club that has taken part in a season automatically enters the next one.
    if (!club.campaigns.empty() && !club.campaigns.back()->is_given_up &&
        club.campaigns.back()->season < current.Season())
        JoinSeason(world, club, now);
    club.RecoverStamina(now);
}

void RejoinSeason(World& world, Club& club, Campaign& campaign, std::int64_t now) {
    RemoveOwnMatches(campaign, world.CalendarOf(campaign.season), now);
    campaign.is_given_up = false;
    AdvanceSeasons(world, club, now);
}

bool WithdrawFromSeason(World& world, Club& club, std::int64_t withdrawalTime) {
    AdvanceSeasons(world, club, withdrawalTime);
    if (club.campaigns.empty() || club.campaigns.back()->is_given_up) return false;
    Campaign& campaign = *club.campaigns.back();
    if (campaign.IsLeagueOver()) CloseLeague(campaign);  // even if the ranks aren't announced yet
    return campaign.is_given_up = true;
}

List<MasterChallengeFootballer> ComputerFootballersOf(int entry, const MatchSide& opponent) {
    const auto footballers = ComputerTeams::Footballers(PersonsOf(opponent), ComputerTeamOf(entry));
    for (const auto& team : ComputerTeams::Teams())
        if (team->id == ComputerTeamOf(entry)) return team->PickedOutChallengeFootballers(footballers);
    return Empty;
}

std::pair<MatchSide, MatchSide> SidesOf(const World& world, const Fixture& fixture, std::int64_t now) {
    if (fixture.playedFixture) return {*fixture.playedFixture->home, *fixture.playedFixture->away};
    return MakeSides(world, nullptr, fixture.home, fixture.away, now);
}

PlayedMatch ReplayMatch(const World& world, const Fixture& fixture, std::int64_t now) {
    auto [home, away] = SidesOf(world, fixture, now);
    MatchOptions options{fixture.id, fixture.type == Cup};
    auto play = [&] {
        std::mt19937 random(fixture.id);
        return PlayMatch(home, away, options, random);
    };
    if (fixture.playedFixture) {
        options.overrides = *fixture.playedFixture->wishes;
        PlayedMatch match = play();
        if (match.HomeGoals() == fixture.homeScore && match.AwayGoals() == fixture.awayScore) return match;
    }
    // Forces the recorded result. Otherwise, the replay could end differently, because the squads or the
    // rules of the simulation may have changed since the match.
    options.overrides.home_goals = fixture.homeScore;
    options.overrides.away_goals = fixture.awayScore;
    return play();
}

List<ChampionshipProfile> SeasonsOf(const Club& club, int currentSeason, const Club& player) {
    constexpr int sampleClubSeed = 27;  // random seed for the sample club's history, the same in every world
    List<ChampionshipProfile> seasons = Empty;
    if (SimulatedClubs::Contains(club.Id())) {
        seasons = HistoryOf(club.Id(), SimulatedClubs::DivisionOf(club.Id()), currentSeason, player.campaigns)
                      .first;
        if (!player.campaigns.empty() && player.campaigns.back()->season == currentSeason)
            if (auto entry = FindEntry(player.campaigns.back()->members, EntryOf(currentSeason, club.Id())))
                seasons.push_back(SeasonOf(*player.campaigns.back(), *entry));
    } else if (club.win > 0 && !club.campaigns.empty()) {
        // Generates past seasons for the sample club, the only one with `win` > 0.
        seasons =
            HistoryOf(sampleClubSeed, club.campaigns.front()->division, club.campaigns.front()->season).first;
    }
    for (const auto& campaign : club.campaigns) {
        const ChampionshipUser& self = campaign->Self();
        auto season = SeasonOf(*campaign, self);
        if (self.tournament_ranking)
            season->tournament_ranking = self.tournament_ranking;
        else if (campaign->is_given_up && campaign->season < currentSeason && campaign->division)
            season->tournament_ranking = RankAfterWithdrawal(*campaign);
        seasons.push_back(season);
    }
    return seasons;
}

}  // namespace sample
