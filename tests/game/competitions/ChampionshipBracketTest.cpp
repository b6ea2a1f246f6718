#include "game/competitions/ChampionshipBracket.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

// A tournament with clubs that have the IDs 1 to `count`. In each match, the club with the lower ID wins.
struct Tournament {
    List<ChampionshipTournament> matches = Empty;
    List<ChampionshipUser> clubs = Empty;

    explicit Tournament(int count) {
        for (int id = 1; id <= count; id++) {
            clubs.push_back(std::make_shared<ChampionshipUser>());
            clubs.back()->id = id;
        }
    }
    void Add(int number, int round, int home, int away, bool isPlayed = true) {
        auto match = std::make_shared<ChampionshipTournament>();
        match->match_no = number;
        match->round = round;
        match->championship_user_id_home = home;
        match->championship_user_id_away = away;
        if (isPlayed) {
            match->match_result = home < away ? 1 : 2;
            match->home_score = home < away;
            match->away_score = home > away;
            clubs[static_cast<std::size_t>(std::max(home, away)) - 1]->tournament_ranking = 16 >> (round - 1);
        }
        matches.push_back(match);
    }
    // The final is match 1, the semi-finals are matches 2 and 3, the quarter-finals 4 to 7, and so on.
    void AddRound(int round, bool isPlayed = true) {
        const int matchCount = 16 >> round, first = matchCount;
        for (int i = 0; i < matchCount; i++) {
            const int step = 1 << (round - 1);
            Add(first + i, round, 1 + 2 * i * step, 1 + (2 * i + 1) * step, isPlayed);
        }
    }
    ChampionshipBracket Show() const { return ChampionshipBracket::Of(matches, clubs).value(); }
};

int IdOf(const ChampionshipBracket::Club& club) { return club.entry ? club.entry->id : 0; }

TEST(ChampionshipBracket, ShowsTheRemainingClubsBetweenRounds) {
    Tournament tournament(16);
    EXPECT_FALSE(ChampionshipBracket::Of(tournament.matches, tournament.clubs));
    tournament.AddRound(1);
    tournament.AddRound(2);
    tournament.AddRound(3, false);
    const auto bracket = tournament.Show();
    EXPECT_EQ(IdOf(bracket.winners[0]), 0);
    EXPECT_EQ(IdOf(bracket.winners[1]), 0) << "the semi-final hasn't been played";
    EXPECT_EQ(IdOf(bracket.winners[4]), 5);
    EXPECT_TRUE(bracket.winners[4].isRemaining && bracket.winners[4].isWin);
    EXPECT_EQ(IdOf(bracket.winners[8]), 3);
    EXPECT_FALSE(bracket.winners[8].isRemaining) << "the club lost in the second round";
    EXPECT_FALSE(bracket.firstRoundClubs[1].isRemaining);
    EXPECT_TRUE(bracket.matches[4].isScheduled);
}

TEST(ChampionshipBracket, ShowsThePairingsAfterTheDraw) {
    Tournament tournament(16);
    tournament.AddRound(1, false);
    const auto bracket = tournament.Show();
    EXPECT_EQ(IdOf(bracket.firstRoundClubs[3]), 4);
    EXPECT_TRUE(bracket.firstRoundClubs[3].isRemaining);
    EXPECT_EQ(IdOf(bracket.winners[7]), 0);
}

TEST(ChampionshipBracket, MatchWithoutAResultHasNoWinner) {
    Tournament tournament(16);
    tournament.Add(8, 1, 1, 2);
    tournament.Add(9, 1, 3, 4, false);
    const auto bracket = tournament.Show();
    EXPECT_EQ(IdOf(bracket.winners[7]), 1);
    EXPECT_EQ(IdOf(bracket.winners[8]), 0);
    EXPECT_TRUE(bracket.firstRoundClubs[2].isRemaining && bracket.firstRoundClubs[3].isRemaining);
}

TEST(ChampionshipBracket, ChampionIsMarkedInAllRounds) {
    Tournament tournament(16);
    for (int round = 1; round <= 4; round++) tournament.AddRound(round);
    tournament.clubs[0]->tournament_ranking = 1;
    const auto bracket = tournament.Show();
    for (int number : {1, 2, 4, 8}) {
        EXPECT_EQ(IdOf(bracket.winners[number - 1]), 1);
        EXPECT_TRUE(bracket.winners[number - 1].isChampion && bracket.matches[number - 1].isChampion);
    }
    EXPECT_TRUE(bracket.firstRoundClubs[0].isChampion);
    EXPECT_FALSE(bracket.winners[2].isRemaining) << "the club lost the final";
}

// A club that has a bye and hasn't played yet isn't displayed as eliminated.
TEST(ChampionshipBracket, ClubWithAByeAdvances) {
    Tournament tournament(16);
    tournament.Add(8, 1, 1, 2);
    tournament.Add(4, 2, 1, 3, false);  // club 3 has a bye, because match 9 doesn't exist
    const auto bracket = tournament.Show();
    EXPECT_EQ(IdOf(bracket.winners[8]), 3);
    EXPECT_TRUE(bracket.winners[8].isRemaining);
    EXPECT_EQ(IdOf(bracket.firstRoundClubs[2]), 3);
    EXPECT_TRUE(bracket.firstRoundClubs[2].isRemaining);
    EXPECT_EQ(IdOf(bracket.firstRoundClubs[3]), 0);
    EXPECT_FALSE(bracket.matches[8].isScheduled);
    EXPECT_EQ(bracket.matches[8].winner, ChampionshipBracket::Match::Winner::Home);
}

TEST(ChampionshipBracket, ShowsWhetherAClubWonItsFirstMatchAfterABye) {
    Tournament tournament(16);
    tournament.AddRound(1);
    std::erase_if(tournament.matches, [](const auto& match) { return match->match_no >= 10; });
    tournament.Add(5, 2, 9, 13);  // both clubs have a bye in the first round, and club 9 wins
    tournament.Add(3, 3, 1, 9);   // club 9 loses the next match
    const auto bracket = tournament.Show();
    EXPECT_TRUE(bracket.winners[9].isWin) << "club 9 won its first match";
    EXPECT_FALSE(bracket.winners[10].isWin) << "club 13 lost it";
}

// After a tied match, the server decides which club advances, for example by a penalty shoot-out.
TEST(ChampionshipBracket, ClubWithTheBetterRankingAdvancesAfterADraw) {
    Tournament tournament(16);
    tournament.AddRound(1);
    auto& drawn = *tournament.matches.front();
    drawn.home_score = drawn.away_score = 1;
    drawn.match_result = 3;
    const auto bracket = tournament.Show();
    EXPECT_EQ(IdOf(bracket.winners[7]), 1);
    EXPECT_EQ(bracket.matches[7].winner, ChampionshipBracket::Match::Winner::Home);
    EXPECT_TRUE(bracket.firstRoundClubs[0].isWin && bracket.firstRoundClubs[0].isRemaining);
    EXPECT_FALSE(bracket.firstRoundClubs[1].isWin || bracket.firstRoundClubs[1].isRemaining);
}

TEST(ChampionshipBracket, SmallTournamentHasEmptyBranches) {
    Tournament tournament(2);
    tournament.Add(1, 1, 1, 2);
    const auto bracket = tournament.Show();
    EXPECT_FALSE(bracket.IsBranchEmpty(3)) << "the home club reaches the final through match 4";
    EXPECT_TRUE(bracket.IsBranchEmpty(4) && bracket.IsBranchEmpty(6));
}

}  // namespace
