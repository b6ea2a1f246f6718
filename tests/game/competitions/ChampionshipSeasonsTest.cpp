/*
 * Checks how the next match, the period for entries and the player's current entry are derived
 * from a season. The phase isn't stored in the season but in the table m_championship_sequence,
 * which SeasonAt sets anew on each call. A season must therefore be evaluated before the next
 * call.
 */
#include "game/competitions/ChampionshipSeasons.h"

#include <gtest/gtest.h>

#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

ChampionshipSeason SeasonAt(int phase, int state) {
    SetTable("m_championship_sequence", "[{Id: 7, Phase: " + std::to_string(phase) + "}]");
    ChampionshipSeason season;
    // sequence_id must equal the Id of the table row above, as it links the season to its phase.
    season.id = 12, season.sequence_id = 7, season.sequence_state = state;
    return season;
}

TEST(ChampionshipSeasons, TheNextMatchFollowsFromPhaseStateAndDivision) {
    using enum NextMatchKind;
    // The state decides in phases 2 and 5: state 1 gives no match, state 2 does. Division 0
    // doesn't prevent a group match in phase 3, but rules out the tournament in phase 6. A place
    // other than 0 means that the club's tournament is over.
    struct {
        int phase, state, division, place;
        NextMatchKind next;
    } cases[] = {
        {1, 2, 3, 0, None}, {2, 1, 3, 0, None}, {2, 2, 3, 0, GroupLeague}, {3, 0, 0, 0, GroupLeague},
        {4, 0, 3, 0, None}, {5, 1, 3, 0, None}, {5, 2, 3, 0, Tournament},  {6, 0, 3, 0, Tournament},
        {6, 0, 0, 0, None}, {6, 0, 3, 8, None}, {7, 0, 3, 1, None},        {0, 0, 3, 0, None},
    };
    for (auto [phase, state, division, place, next] : cases) {
        ChampionshipUser entry;
        entry.division_rank = division, entry.tournament_ranking = place;
        EXPECT_EQ(NextMatchOf(SeasonAt(phase, state), entry), next)
            << "phase " << phase << " state " << state << " division " << division << " place " << place;
    }
    EXPECT_FALSE(IsOpenForEntries(SeasonAt(1, 0)));
    EXPECT_TRUE(IsOpenForEntries(SeasonAt(3, 0)));
    EXPECT_FALSE(IsOpenForEntries(SeasonAt(8, 0)));
}

TEST(ChampionshipSeasons, OnlyAnEntryInTheCurrentSeasonCounts) {
    List<ChampionshipSeason> seasons;
    // The highest ID is in the middle, so taking the first or the last season would fail.
    for (int id : {11, 12, 10}) {
        seasons.push_back(std::make_shared<ChampionshipSeason>());
        seasons.back()->id = id;
    }
    auto season = CurrentSeason(seasons);
    ASSERT_TRUE(season);
    EXPECT_EQ(season->id, 12);
    auto old = std::make_shared<ChampionshipUser>();
    // The old entry has the higher ID, 5 against 4, so only a comparison of the season IDs finds
    // the right one.
    old->id = 5, old->championship_season_id = 11;
    List<ChampionshipUser> entries;
    entries.push_back(old);
    EXPECT_FALSE(EntryIn(*season, entries));
    auto present = std::make_shared<ChampionshipUser>();
    present->id = 4, present->championship_season_id = 12;
    entries.push_back(present);
    EXPECT_EQ(EntryIn(*season, entries), present);
    EXPECT_FALSE(CurrentSeason({}));
}

}  // namespace
