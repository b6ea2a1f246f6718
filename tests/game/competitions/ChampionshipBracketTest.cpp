/*
 * Builds the tournament data as the server would deliver it and checks the bracket derived from
 * it. Tournament collects clubs and matches, and Show turns its current state into a bracket, so
 * all changes must be made before Show is called. Matches are numbered like a binary tree: the
 * winner of match n goes on to match n / 2, up to match 1, the final. The tests cover unplayed
 * matches, byes, draws, the champion's path and a tournament that fills only part of the tree.
 */
#include "game/competitions/ChampionshipBracket.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

// A tournament with clubs that have the IDs 1 to `count`. In each match, the club with the lower ID wins.
struct Tournament {
    List<ChampionshipTournament> matches = Empty;
    // The club with ID n is at index n - 1. Add relies on this to find the loser.
    List<ChampionshipUser> clubs = Empty;

    explicit Tournament(int count) {
        for (int id = 1; id <= count; id++) {
            clubs.push_back(std::make_shared<ChampionshipUser>());
            clubs.back()->id = id;
        }
    }

    struct Pairing {
        int number, round, home, away;  // the clubs are given by their IDs
        bool isPlayed = true;
    };
    // A played match always ends 1-0 for the lower ID, wherever that club plays. An unplayed match
    // gets only its number, round and clubs.
    void Add(const Pairing& pairing) {
        const int home = pairing.home;
        const int away = pairing.away;
        auto match = std::make_shared<ChampionshipTournament>();
        match->match_no = pairing.number;
        match->round = pairing.round;
        match->championship_user_id_home = home;
        match->championship_user_id_away = away;
        if (pairing.isPlayed) {
            match->match_result = home < away ? 1 : 2;
            match->home_score = home < away;
            match->away_score = home > away;
            ChampionshipUser& loser = *clubs[static_cast<std::size_t>(std::max(home, away)) - 1];
            // The losers of rounds 1 to 4 are ranked 16, 8, 4 and 2. Winners get no ranking here,
            // so a test that needs a champion must set ranking 1 itself.
            loser.tournament_ranking = 16 >> (pairing.round - 1);
        }
        matches.push_back(match);
    }

    // Adds all matches of a round. The final is match 1, the semi-finals are matches 2 and 3, the
    // quarter-finals 4 to 7, and so on.
    void PlayRound(int round) { AddRound(round, true); }
    void ScheduleRound(int round) { AddRound(round, false); }
    // Meant for 16 clubs and rounds 1 to 4; with fewer clubs, a played match would index past the
    // end of `clubs`. Round 3, for example, has 16 >> 3 = 2 matches, numbered 2 and 3, with an ID
    // step of 4: club 1 plays 5, and 9 plays 13. These are the winners of round 2, since lower IDs
    // win.
    void AddRound(int round, bool isPlayed) {
        const int matchCount = 16 >> round;
        const int firstNumber = matchCount;
        const int idStep = 1 << (round - 1);  // difference between the IDs of neighbours in this round
        for (int i = 0; i < matchCount; i++)
            Add({.number = firstNumber + i,
                 .round = round,
                 .home = 1 + 2 * i * idStep,
                 .away = 1 + (2 * i + 1) * idStep,
                 .isPlayed = isPlayed});
    }

    // value() throws if there is no bracket, which is the case as long as no match has a result.
    ChampionshipBracket Show() const { return ChampionshipBracket::Of(matches, clubs).value(); }
};

// Club IDs start at 1, so 0 clearly marks an empty place.
int IdOf(const ChampionshipBracket::Club& club) { return club.entry ? club.entry->id : 0; }

// Match numbers start at 1, the array at 0. The returned reference points into `bracket`, which
// must outlive it.
const ChampionshipBracket::Club& WinnerOf(const ChampionshipBracket& bracket, int matchNumber) {
    return bracket.winners[static_cast<std::size_t>(matchNumber - 1)];
}
const ChampionshipBracket::Match& MatchOf(const ChampionshipBracket& bracket, int matchNumber) {
    return bracket.matches[static_cast<std::size_t>(matchNumber - 1)];
}

TEST(ChampionshipBracket, ShowsTheRemainingClubsBetweenRounds) {
    Tournament tournament(16);
    tournament.ScheduleRound(1);
    EXPECT_FALSE(ChampionshipBracket::Of(tournament.matches, tournament.clubs)) << "there are no results";

    // Adds the first round a second time, now with results. The unplayed entries with the same
    // numbers stay in the list.
    tournament.PlayRound(1);
    tournament.PlayRound(2);
    tournament.ScheduleRound(3);

    const auto bracket = tournament.Show();

    EXPECT_EQ(IdOf(WinnerOf(bracket, 1)), 0);
    EXPECT_EQ(IdOf(WinnerOf(bracket, 2)), 0) << "the semi-final hasn't been played";
    // Match 5 is club 5 against club 7, so club 5 won it and is now waiting for the semi-final.
    EXPECT_EQ(IdOf(WinnerOf(bracket, 5)), 5);
    EXPECT_TRUE(WinnerOf(bracket, 5).isRemaining && WinnerOf(bracket, 5).isWin);
    EXPECT_EQ(IdOf(WinnerOf(bracket, 9)), 3);
    EXPECT_FALSE(WinnerOf(bracket, 9).isRemaining) << "the club lost in the second round";
    EXPECT_FALSE(bracket.firstRoundClubs[1].isRemaining);
    // Match 5 counts as scheduled although it has been played.
    EXPECT_TRUE(MatchOf(bracket, 5).isScheduled);
}

TEST(ChampionshipBracket, MatchWithoutAResultHasNoWinner) {
    Tournament tournament(16);
    tournament.Add({.number = 8, .round = 1, .home = 2, .away = 1});
    tournament.Add({.number = 9, .round = 1, .home = 3, .away = 4, .isPlayed = false});

    const auto bracket = tournament.Show();

    EXPECT_EQ(IdOf(WinnerOf(bracket, 8)), 1);
    EXPECT_EQ(IdOf(WinnerOf(bracket, 9)), 0);
    // The places follow the matches, not the IDs: match 8 fills places 0 and 1 with its home and
    // away club. Club 2 plays at home, so the winner, club 1, is in place 1.
    EXPECT_TRUE(bracket.firstRoundClubs[1].isRemaining && !bracket.firstRoundClubs[0].isRemaining);
    EXPECT_TRUE(bracket.firstRoundClubs[2].isRemaining && bracket.firstRoundClubs[3].isRemaining);
}

TEST(ChampionshipBracket, ChampionIsMarkedInAllRounds) {
    Tournament tournament(16);
    for (int round = 1; round <= 4; round++) tournament.PlayRound(round);
    // Add ranks only losers, so the winner of the final has to be marked by hand.
    tournament.clubs[0]->tournament_ranking = 1;

    const auto bracket = tournament.Show();

    // These are the matches of club 1 from the final back to the first round, each number being
    // twice the one before.
    for (int number : {1, 2, 4, 8}) {
        EXPECT_EQ(IdOf(WinnerOf(bracket, number)), 1) << "match " << number;
        EXPECT_TRUE(WinnerOf(bracket, number).isChampion) << "match " << number;
        EXPECT_TRUE(MatchOf(bracket, number).isChampion) << "match " << number;
    }
    EXPECT_TRUE(bracket.firstRoundClubs[0].isChampion);
    EXPECT_FALSE(WinnerOf(bracket, 3).isRemaining) << "the club lost the final";
}

// A club that has a bye and hasn't played yet isn't displayed as eliminated.
TEST(ChampionshipBracket, ClubWithAByeAdvances) {
    Tournament tournament(16);
    tournament.Add({.number = 8, .round = 1, .home = 1, .away = 2});
    // Club 3 has a bye, because match 9 doesn't exist.
    tournament.Add({.number = 4, .round = 2, .home = 1, .away = 3, .isPlayed = false});

    const auto bracket = tournament.Show();

    // The away club of match 4 comes from match 9, so club 3 is shown as the winner of a match
    // that never took place.
    EXPECT_EQ(IdOf(WinnerOf(bracket, 9)), 3);
    EXPECT_TRUE(WinnerOf(bracket, 9).isRemaining);
    EXPECT_EQ(IdOf(bracket.firstRoundClubs[2]), 3);
    EXPECT_TRUE(bracket.firstRoundClubs[2].isRemaining);
    EXPECT_EQ(IdOf(bracket.firstRoundClubs[3]), 0);
    EXPECT_FALSE(MatchOf(bracket, 9).isScheduled);
    // With a bye, the club takes the home place, and place 3 next to it stays empty.
    EXPECT_EQ(MatchOf(bracket, 9).winner, ChampionshipBracket::Match::Winner::Home);
}

TEST(ChampionshipBracket, ShowsWhetherAClubWonItsFirstMatchAfterABye) {
    Tournament tournament(16);
    tournament.PlayRound(1);
    // Keeps just matches 8 and 9 of the first round. Clubs 9 and 13 had won theirs, so they carry
    // no ranking from the removed matches.
    std::erase_if(tournament.matches, [](const auto& match) { return match->match_no >= 10; });
    // Clubs 9 and 13 have a bye in the first round. Club 9 wins their match and loses the next one.
    tournament.Add({.number = 5, .round = 2, .home = 9, .away = 13});
    tournament.Add({.number = 3, .round = 3, .home = 1, .away = 9});

    const auto bracket = tournament.Show();

    // Match 5 is fed by matches 10 and 11, which therefore show clubs 9 and 13. After a bye, isWin
    // tells the result of the following match, and the later defeat of club 9 in match 3 doesn't
    // change it.
    EXPECT_TRUE(WinnerOf(bracket, 10).isWin) << "club 9 won its first match";
    EXPECT_FALSE(WinnerOf(bracket, 11).isWin) << "club 13 lost it";
}

// After a tied match, the server decides which club advances, for example by a penalty shoot-out.
TEST(ChampionshipBracket, ClubWithTheBetterRankingAdvancesAfterADraw) {
    Tournament tournament(16);
    tournament.PlayRound(1);
    // The first match is number 8, club 1 against club 2. Club 2 keeps the ranking 16 that it got
    // as the loser, which is all that separates the clubs once the score is level.
    auto& drawn = *tournament.matches.front();
    drawn.home_score = 1;
    drawn.away_score = 1;
    drawn.match_result = 3;

    const auto bracket = tournament.Show();

    EXPECT_EQ(IdOf(WinnerOf(bracket, 8)), 1);
    EXPECT_EQ(MatchOf(bracket, 8).winner, ChampionshipBracket::Match::Winner::Home);
    EXPECT_TRUE(bracket.firstRoundClubs[0].isWin && bracket.firstRoundClubs[0].isRemaining);
    EXPECT_FALSE(bracket.firstRoundClubs[1].isWin || bracket.firstRoundClubs[1].isRemaining);
}

TEST(ChampionshipBracket, SmallTournamentHasEmptyBranches) {
    Tournament tournament(2);
    tournament.Add({.number = 1, .round = 1, .home = 1, .away = 2});

    const auto bracket = tournament.Show();

    // IsBranchEmpty counts from 0, so 3 means match 4. Club 1 enters the final from match 2, which
    // is fed by match 4. The arguments 4 and 6 stand for matches 5 and 7, which no club passes
    // through.
    EXPECT_FALSE(bracket.IsBranchEmpty(3)) << "the home club reaches the final through match 4";
    EXPECT_TRUE(bracket.IsBranchEmpty(4) && bracket.IsBranchEmpty(6));
}

}  // namespace
