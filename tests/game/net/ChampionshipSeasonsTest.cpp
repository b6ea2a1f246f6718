#include "game/net/ChampionshipSeasons.h"

#include <gtest/gtest.h>

#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

ChampionshipSeason SeasonAt(int phase, int state) {
    SetTable("m_championship_sequence", "[{Id: 7, Phase: " + std::to_string(phase) + "}]");
    ChampionshipSeason season;
    season.id = 12;
    season.sequence_id = 7;
    season.sequence_state = state;
    return season;
}

TEST(ChampionshipSeasons, TheNextMatchDependsOnPhaseStateAndDivision) {
    using enum NextMatchKind;
    struct {
        int phase, state, division, ranking;
        NextMatchKind next;
    } cases[] = {
        {1, 2, 3, 0, None}, {2, 1, 3, 0, None}, {2, 2, 3, 0, GroupLeague}, {3, 0, 0, 0, GroupLeague},
        {4, 0, 3, 0, None}, {5, 1, 3, 0, None}, {5, 2, 3, 0, Tournament},  {6, 0, 3, 0, Tournament},
        {6, 0, 0, 0, None}, {6, 0, 3, 8, None}, {7, 0, 3, 1, None},        {0, 0, 3, 0, None},
    };
    for (auto [phase, state, division, ranking, next] : cases) {
        ChampionshipUser entry;
        entry.division_rank = division;
        entry.tournament_ranking = ranking;
        EXPECT_EQ(NextMatchKindOf(SeasonAt(phase, state), entry), next)
            << "phase " << phase << " state " << state << " division " << division << " ranking " << ranking;
    }
    EXPECT_FALSE(IsOpenForEntries(SeasonAt(1, 0)));
    EXPECT_TRUE(IsOpenForEntries(SeasonAt(3, 0)));
    EXPECT_FALSE(IsOpenForEntries(SeasonAt(8, 0)));
}

TEST(ChampionshipSeasons, OnlyAnEntryInTheCurrentSeasonCounts) {
    List<ChampionshipSeason> seasons;
    for (int id : {11, 12, 10}) {
        seasons.push_back(std::make_shared<ChampionshipSeason>());
        seasons.back()->id = id;
    }
    auto season = CurrentSeason(seasons);
    ASSERT_TRUE(season);
    EXPECT_EQ(season->id, 12);
    auto previousEntry = std::make_shared<ChampionshipUser>();
    previousEntry->id = 5;
    previousEntry->championship_season_id = 11;
    List<ChampionshipUser> entries;
    entries.push_back(previousEntry);
    EXPECT_FALSE(FindSeasonEntry(*season, entries));
    auto currentEntry = std::make_shared<ChampionshipUser>();
    currentEntry->id = 4;
    currentEntry->championship_season_id = 12;
    entries.push_back(currentEntry);
    EXPECT_EQ(FindSeasonEntry(*season, entries), currentEntry);
    EXPECT_EQ(FindPreviousEntry(*previousEntry, entries), currentEntry)
        << "the entry with the next lower ID, regardless of the season";
    EXPECT_FALSE(CurrentSeason({}));
}

TEST(ChampionshipSeasons, TheSourcesOfTheLastMatchDependOnThePhase) {
    using enum LastMatchSource;
    struct {
        int phase, state, division;
        std::vector<LastMatchSource> sources;
    } cases[] = {
        {1, 2, 3, {PreviousSeason}},
        {1, 2, 0, {}},
        {2, 1, 3, {PreviousSeason}},
        {2, 2, 3, {GroupLeague, PreviousSeason}},
        {3, 0, 0, {GroupLeague}},
        {5, 1, 3, {GroupLeague, PreviousSeason}},
        {5, 2, 3, {Tournament, GroupLeague}},
        {6, 0, 0, {GroupLeague}},
        {8, 2, 3, {Tournament, GroupLeague}},
    };
    for (const auto& [phase, state, division, sources] : cases) {
        ChampionshipUser entry;
        entry.division_rank = division;
        EXPECT_EQ(LastMatchSourcesOf(SeasonAt(phase, state), entry), sources)
            << "phase " << phase << " state " << state << " division " << division;
    }
}

TEST(ChampionshipSeasons, TheNextMatchIsTheFirstWithoutAResult) {
    struct {
        std::vector<int> results;  // match_result of matches 1, 2, 3 …; 0 if not played yet
        int last, next;  // expected numbers of the last match played and the next match; 0 if there is none
    } cases[] = {{{}, 0, 0}, {{0, 0}, 0, 1}, {{1, 3, 2, 0}, 3, 4}, {{1, 0, 2}, 1, 2}, {{2, 2}, 2, 0}};
    for (const auto& [results, last, next] : cases) {
        List<ChampionshipMatch> matches;
        for (std::size_t i = results.size(); i > 0; i--) {
            matches.push_back(std::make_shared<ChampionshipMatch>());
            matches.back()->match_no = static_cast<int>(i);
            matches.back()->match_result = results[i - 1];
        }
        auto number = [](const auto& match) { return match ? match->match_no : 0; };
        EXPECT_EQ(number(LastGroupMatch(matches)), last);
        EXPECT_EQ(number(NextGroupMatch(matches)), next);
    }
}

TEST(ChampionshipSeasons, ThePreviousSeasonIsShownWhileTheNextIsPrepared) {
    auto season = [](int id, int sequence) {
        auto result = std::make_shared<ChampionshipSeason>();
        result->id = id;
        result->sequence_id = sequence;
        return result;
    };
    SetTable("m_championship_sequence", "[{Id: 1, Phase: 1}, {Id: 2, Phase: 3}, {Id: 3, Phase: 8}]");
    EXPECT_EQ(SeasonToShow({season(12, 1), season(11, 3)})->id, 11);
    EXPECT_EQ(SeasonToShow({season(11, 3), season(12, 2)})->id, 12);
    EXPECT_EQ(SeasonToShow({season(12, 1)})->id, 12);
    EXPECT_FALSE(SeasonToShow({}));
}

}  // namespace
