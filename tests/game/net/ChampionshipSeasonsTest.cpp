/*
 * Tests the rules that choose a championship's season, entry and matches from plain records. A
 * season refers to a sequence by ID, and the phase of that sequence is looked up in a master
 * table, which the tests must fill before they ask anything that depends on the phase. The
 * remaining functions work on lists of seasons, entries or matches in any order and return null if
 * nothing fits. Most cases are tables of inputs and expected results checked in a loop.
 */
#include "game/net/ChampionshipSeasons.h"

#include <gtest/gtest.h>

#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

// Values of Phase in the table m_championship_sequence.
constexpr int seasonStart = 1, groupLeagueInit = 2, groupLeagueMatch = 3, groupLeagueResult = 4,
              tournamentInit = 5, tournamentMatch = 6, tournamentResult = 7, seasonResult = 8;
constexpr int started = 0, inProgress = 1, ended = 2;  // values of sequence_state
constexpr int beginners = 0, divisionA = 3;            // values of division_rank

// Replaces the whole sequence table by one row with the ID 7 and returns a season that refers to
// it. The phase isn't stored in the season, so a season from an earlier call would take on the
// phase of the latest one.
ChampionshipSeason SeasonAt(int phase, int state) {
    SetTable("m_championship_sequence", "[{Id: 7, Phase: " + std::to_string(phase) + "}]");
    return {.id = 12, .sequence_id = 7, .sequence_state = state};
}

TEST(ChampionshipSeasons, TheNextMatchDependsOnPhaseStateAndDivision) {
    using enum NextMatchKind;
    constexpr int unknownPhase = 0;
    struct {
        int phase;
        // Cases that leave out the state use this one.
        int state = started;
        int division;
        NextMatchKind next;
    } cases[] = {
        {.phase = seasonStart, .state = ended, .division = divisionA, .next = None},
        {.phase = groupLeagueInit, .state = inProgress, .division = divisionA, .next = None},
        {.phase = groupLeagueInit, .state = ended, .division = divisionA, .next = GroupLeague},
        {.phase = groupLeagueMatch, .division = beginners, .next = GroupLeague},
        {.phase = groupLeagueResult, .division = divisionA, .next = None},
        {.phase = tournamentInit, .state = inProgress, .division = divisionA, .next = None},
        {.phase = tournamentInit, .state = ended, .division = divisionA, .next = Tournament},
        {.phase = tournamentMatch, .division = divisionA, .next = Tournament},
        {.phase = tournamentMatch, .division = beginners, .next = None},
        {.phase = tournamentResult, .division = divisionA, .next = Tournament},
        {.phase = unknownPhase, .division = divisionA, .next = None},
    };

    for (const auto& c : cases) {
        const ChampionshipUser entry{.division_rank = c.division};
        // The arguments are evaluated before the call, so the table already holds the phase of
        // this case when the function looks it up.
        EXPECT_EQ(NextMatchKindOf(SeasonAt(c.phase, c.state), entry), c.next)
            << "phase " << c.phase << " state " << c.state << " division " << c.division;
    }
}

TEST(ChampionshipSeasons, ClubsCanEnterOnlyARunningSeason) {
    // The first and the last phase are closed for entries, and a phase in between is open.
    EXPECT_FALSE(IsOpenForEntries(SeasonAt(seasonStart, started)));
    EXPECT_TRUE(IsOpenForEntries(SeasonAt(groupLeagueMatch, started)));
    EXPECT_FALSE(IsOpenForEntries(SeasonAt(seasonResult, started)));
}

TEST(ChampionshipSeasons, OnlyAnEntryInTheCurrentSeasonCounts) {
    // The season with the highest ID is the current one. It stands in the middle of the list, so
    // neither taking the first nor the last element would do.
    const auto season =
        CurrentSeason({Clone(ChampionshipSeason{.id = 11}), Clone(ChampionshipSeason{.id = 12}),
                       Clone(ChampionshipSeason{.id = 10})});
    ASSERT_TRUE(season);
    EXPECT_EQ(season->id, 12);
    EXPECT_FALSE(CurrentSeason({}));

    // The entry IDs run against the season IDs: the entry for season 11 has the higher ID 5. This
    // shows whether a function goes by the entry's ID or by its season.
    const auto previousEntry = Clone(ChampionshipUser{.id = 5, .championship_season_id = 11});
    const auto currentEntry = Clone(ChampionshipUser{.id = 4, .championship_season_id = 12});
    // An entry for season 11 doesn't count in season 12, even if it is the only one.
    EXPECT_FALSE(FindSeasonEntry(*season, {previousEntry}));
    EXPECT_EQ(FindSeasonEntry(*season, {previousEntry, currentEntry}), currentEntry);
    EXPECT_EQ(FindPreviousEntry(*previousEntry, {previousEntry, currentEntry}), currentEntry)
        << "the entry with the next lower ID, regardless of the season";
}

TEST(ChampionshipSeasons, TheSourcesOfTheLastMatchDependOnThePhase) {
    using enum LastMatchSource;
    struct {
        int phase;
        int state = started;
        int division;
        // The order matters, because the vectors are compared element by element: the most recent
        // competition comes first.
        std::vector<LastMatchSource> sources;
    } cases[] = {
        {.phase = seasonStart, .state = ended, .division = divisionA, .sources = {PreviousSeason}},
        {.phase = seasonStart, .state = ended, .division = beginners, .sources = {}},
        {.phase = groupLeagueInit, .state = inProgress, .division = divisionA, .sources = {PreviousSeason}},
        {.phase = groupLeagueInit,
         .state = ended,
         .division = divisionA,
         .sources = {GroupLeague, PreviousSeason}},
        {.phase = groupLeagueMatch, .division = beginners, .sources = {GroupLeague}},
        {.phase = tournamentInit,
         .state = inProgress,
         .division = divisionA,
         .sources = {GroupLeague, PreviousSeason}},
        {.phase = tournamentInit,
         .state = ended,
         .division = divisionA,
         .sources = {Tournament, GroupLeague}},
        {.phase = tournamentMatch, .division = beginners, .sources = {GroupLeague}},
        {.phase = seasonResult, .state = ended, .division = divisionA, .sources = {Tournament, GroupLeague}},
    };

    // Division A goes back to the previous season until the tournament is ready, which then takes
    // its place in front of the group league. For beginners, neither the previous season nor the
    // tournament is a source in these cases.
    for (const auto& c : cases) {
        const ChampionshipUser entry{.division_rank = c.division};
        EXPECT_EQ(LastMatchSourcesOf(SeasonAt(c.phase, c.state), entry), c.sources)
            << "phase " << c.phase << " state " << c.state << " division " << c.division;
    }
}

TEST(ChampionshipSeasons, TheNextMatchIsTheFirstWithoutAResult) {
    struct {
        std::vector<int> results;  // match_result of matches 1, 2, 3 …; 0 if not played yet
        // Results are read up to the first gap. With {1, 0, 2}, match 2 is next and match 1 is the
        // last one played, although match 3 already has a result.
        int last, next;  // expected numbers of the last match played and the next match; 0 if there is none
    } cases[] = {
        {.results = {}, .last = 0, .next = 0},           {.results = {0, 0}, .last = 0, .next = 1},
        {.results = {1, 3, 2, 0}, .last = 3, .next = 4}, {.results = {1, 0, 2}, .last = 1, .next = 2},
        {.results = {2, 2}, .last = 2, .next = 0},
    };

    for (const auto& [results, last, next] : cases) {
        List<ChampionshipMatch> matches;
        // The counter is unsigned and runs from the size down to 1, so it serves directly as the
        // match number and can't wrap around; the result is at i - 1.
        for (std::size_t i = results.size(); i > 0; i--)  // in reverse, because the order doesn't matter
            matches.push_back(
                Clone(ChampionshipMatch{.match_no = static_cast<int>(i), .match_result = results[i - 1]}));

        // Turns a missing match into 0, the value that the cases use for none.
        auto number = [](const auto& match) { return match ? match->match_no : 0; };
        EXPECT_EQ(number(LastGroupMatch(matches)), last) << testing::PrintToString(results);
        EXPECT_EQ(number(NextGroupMatch(matches)), next) << testing::PrintToString(results);
    }
}

TEST(ChampionshipSeasons, TheNextTournamentMatchNeedsTwoClubs) {
    // A club ID of 0 marks a side that isn't known yet, and a result of 0 marks a match that
    // hasn't been played.
    const auto match = [](int round, int homeClub, int awayClub, int result) {
        return Clone(ChampionshipTournament{.round = round,
                                            .championship_user_id_home = homeClub,
                                            .championship_user_id_away = awayClub,
                                            .match_result = result});
    };
    const auto won = match(1, 5, 6, 1);
    const auto next = match(2, 5, 7, 0);

    EXPECT_EQ(NextTournamentMatch({next, won}), next);
    EXPECT_EQ(LastTournamentMatch({next, won}), won);
    EXPECT_FALSE(NextTournamentMatch({won})) << "the next round hasn't been drawn yet";
    // An unplayed match with only one club isn't the next match yet; both the home and the away
    // side are checked.
    EXPECT_FALSE(NextTournamentMatch({match(2, 5, 0, 0), won}));
    EXPECT_FALSE(NextTournamentMatch({match(2, 0, 5, 0), won}));
}

TEST(ChampionshipSeasons, ThePreviousSeasonIsShownWhileTheNextIsPrepared) {
    constexpr int prepared = 1, running = 2, finished = 3;  // IDs of the sequences
    // The phases are the start of a season, the matches of the group league and the result of the
    // season.
    SetTable("m_championship_sequence", "[{Id: 1, Phase: 1}, {Id: 2, Phase: 3}, {Id: 3, Phase: 8}]");
    auto season = [](int id, int sequence) {
        return Clone(ChampionshipSeason{.id = id, .sequence_id = sequence});
    };

    // Season 12 is newer but still in its first phase, so the finished season 11 is shown. Once 12
    // has reached the group league, it takes over.
    EXPECT_EQ(SeasonToShow({season(12, prepared), season(11, finished)})->id, 11);
    EXPECT_EQ(SeasonToShow({season(11, finished), season(12, running)})->id, 12);
    // Without an older season to fall back on, the one in preparation is shown itself.
    EXPECT_EQ(SeasonToShow({season(12, prepared)})->id, 12);
    EXPECT_FALSE(SeasonToShow({}));
}

}  // namespace
