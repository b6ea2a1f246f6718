/*
 * Builds match lists by hand, converts them with
 * ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem and checks the resulting rows from the
 * point of view of the club with entry ID 41. The group and the tournament test share the same
 * clubs, profile, orders and squads, so the expected numbers follow from the ID arithmetic in the
 * builder functions. The fixture class fills the texts of the shared TextManager before a test and
 * resets them afterwards. The last test covers TournamentProgress, which works from the listed
 * rounds and a ranking.
 */
#include <gtest/gtest.h>

#include "game/competitions/ChampionshipMatchFixtureItemData.h"
#include "game/core/TextManager.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

// Entry IDs of the clubs. The user IDs of the player and the rival are higher by 1000.
constexpr int own = 41;
constexpr int computer = 17;
constexpr int rival = 18;

// The values go into match_result as the integers 0, 1 and 2, so the order matters. They name the
// winning side, not the outcome for the player's club.
enum Result { NotPlayed, HomeWin, AwayWin };

List<ChampionshipUser> Clubs() {
    List<ChampionshipUser> clubs;
    for (int id : {own, computer, rival}) {
        auto club = std::make_shared<ChampionshipUser>();
        club->id = id;
        // The strengths are 841, 817 and 818, so a number alone shows which club ended up on which
        // side of a match.
        club->ovr = 800 + id;
        // The computer's club has the user ID 0, which matches no profile.
        club->user_id = id == computer ? 0 : 1000 + id;
        if (id == computer) club->type = ChampionshipUser::TeamType::CPUData;
        clubs.push_back(club);
    }
    return clubs;
}

List<UserProfile> Profiles() {
    auto profile = std::make_shared<UserProfile>();
    profile->user_id = 1000 + rival;
    profile->name = "Port Halvek";
    return {profile};
}

// The player has selected squad 1 for match 2 of the tournament, and squad 2 for match 2 of the group league.
List<ChampionshipTeamOrder> Orders() {
    constexpr int groupLeague = 1;
    constexpr int tournament = 2;
    // user_team_id is the ID of a squad from Squads(), not its number: 54 is squad 1 and 55 is
    // squad 2. The tournament order comes first, so a lookup by match number alone would find the
    // wrong squad in the group test.
    return {Clone(ChampionshipTeamOrder{.type = tournament, .match_no = 2, .user_team_id = 54}),
            Clone(ChampionshipTeamOrder{.type = groupLeague, .match_no = 2, .user_team_id = 55})};
}

List<UserTeam> Squads() {
    List<UserTeam> squads;
    for (int number : {1, 2}) {
        auto squad = std::make_shared<UserTeam>();
        squad->id = 53 + number;
        squad->team_set_id = number;
        squads.push_back(squad);
    }
    return squads;
}

// Works for group and tournament matches because both types have these fields. The round of a
// tournament match must be set by the caller.
template <class Match>
std::shared_ptr<Match> CreateMatch(int number, int home, int away, Result result) {
    auto match = std::make_shared<Match>();
    match->id = 900 + number;
    match->match_no = number;
    match->match_result = result;
    match->championship_user_id_home = home;
    match->championship_user_id_away = away;
    // The texts differ by side, so a row reveals whether it took the home or the away text.
    match->home_result_text_key = "HOME";
    match->away_result_text_key = "AWAY";
    match->home_good_footballer_id = 8;
    match->home_bad_footballer_id = 9;
    return match;
}

class ChampionshipFixtures : public testing::Test {
protected:
    ChampionshipFixtures() {
        // The computer has one name for lists and another for panels, so that the test can tell
        // which of the two was used.
        TextManager::Instance().DicTexts = {{"CS_TOURNAMENT_MATCH_NUMBER", "Round {0}"},
                                            {"CS_CPU_NAME_TEXT", "Computer in lists"},
                                            {"CS_CPU_NAME", "Computer in panels"}};
    }
    // The instance outlives the test. Without the reset, later tests in the same program would
    // still see these texts.
    ~ChampionshipFixtures() override { TextManager::Instance().Initialize(); }
};

TEST_F(ChampionshipFixtures, GroupMatchesAreShownFromTheClubsPerspective) {
    SetSampleTables();
    GroupMatchList list;
    list.match_members = Clubs();
    list.team_orders = Orders();
    // The matches are out of order, and the rows are expected by match number: rows 0, 1 and 2 are
    // matches 1, 2 and 4. Match 3 is dropped because no member has the ID 99.
    list.championship_matches = {
        CreateMatch<ChampionshipMatch>(4, rival, own, NotPlayed),
        CreateMatch<ChampionshipMatch>(2, own, rival, AwayWin),
        CreateMatch<ChampionshipMatch>(1, computer, own, AwayWin),
        CreateMatch<ChampionshipMatch>(3, own, 99, NotPlayed),
    };
    // The key is the match number, so only match 1 gets a kick-off time.
    list.schedules[1] = "2026-12-23 12:00:00";

    const auto rows = ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(list, own, Profiles(), Squads());
    ASSERT_EQ(rows.size(), 3u) << "a match against an unknown opponent has no row";

    // The club is the away side of match 1, so AwayWin becomes a win and the away text applies.
    EXPECT_FALSE(rows[0].IsHome);
    EXPECT_EQ(rows[0].ResultType, ResultType::Win);
    EXPECT_EQ(rows[0].Review.ResultTextKey, "AWAY");
    EXPECT_FALSE(rows[0].Opponent().Profile);
    EXPECT_EQ(rows[0].AsListed().Opponent().Name, "Computer in lists");
    EXPECT_EQ(rows[0].Opponent().Name, "Computer in panels");
    EXPECT_TRUE(rows[0].kickofftime && !rows[1].kickofftime);

    const auto replay = rows[0].ToReplay();
    EXPECT_EQ(replay->ChampionshipMatchData.UserType, ChampionshipMatchDeliveryData::MatchUserType::CPU);
    // The replay keeps the sides of the match: the computer stays at home with 817, and the
    // player's club is away with 841.
    EXPECT_EQ(replay->ChampionshipMatchData.Home.Over, 800 + computer);
    EXPECT_EQ(replay->ChampionshipMatchData.Away.Over, 800 + own);

    // The same AwayWin is a defeat here, because the club plays match 2 at home.
    EXPECT_EQ(rows[1].ResultType, ResultType::Lose);
    EXPECT_EQ(rows[1].Opponent().Name, "Port Halvek");
    EXPECT_EQ(rows[1].Review.GoodFootballerID, 8);
    // The replay carries the user ID of the opponent, 1018, not that of the player.
    EXPECT_EQ(rows[1].ToReplay()->UserID, 1000 + rival);
    EXPECT_EQ(rows[1].SquadNum, 2) << "must not be the squad selected for the second round of the tournament";

    // Match 4 is the current one, although the dropped match 3 hasn't been played either and has a
    // lower number.
    EXPECT_TRUE(rows[2].IsCurrent && !rows[1].IsCurrent);
}

TEST_F(ChampionshipFixtures, TournamentMatchesAreIdentifiedByRound) {
    SetSampleTables();
    TournamentMatchList list;
    list.first_round = 2;
    list.tournament_members = Clubs();
    list.team_orders = Orders();
    // Each pair is a match number and a round. Sorted by round, the match IDs are 912, 906 and
    // 903, which is the reverse of the order by match number.
    for (auto [number, round] : {std::pair{3, 4}, {12, 2}, {6, 3}}) {
        auto match = CreateMatch<ChampionshipTournament>(number, own, rival, HomeWin);
        match->round = round;
        list.championship_tournaments.push_back(match);
    }

    const auto rows =
        ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(list, own, Profiles(), Squads(), 5);

    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(rows[0].MatchID, 912) << "the earliest round comes first";
    // In the tournament, match_no of an order is compared with the round: the order for 2 applies
    // to match 12 in round 2. Round 4 has no order, so its squad number is 0.
    EXPECT_EQ(rows[0].SquadNum, 1);
    EXPECT_EQ(rows[2].SquadNum, 0);
    EXPECT_EQ(rows[0].MatchName, RoundName(2, 2, 5));
    EXPECT_EQ(rows[0].ToReplay()->ChampionshipType, MatchDeliveryData::ChampionshipMatchType::Tournament);
}

// While the club is still in the tournament, its match list ends with the next round.
TEST_F(ChampionshipFixtures, TournamentProgressIsTheLastRoundThatTheClubHasPlayed) {
    constexpr int stillPlaying = 0;
    constexpr int firstRound = 2;
    constexpr int finalRound = 6;
    // With first round 2, a list of two matches covers rounds 2 and 3. A club that is still
    // playing has yet to play round 3, so its progress is round 2. A club that finished in place
    // 16 has already lost in round 3, so its progress is round 3.
    struct {
        int ranking, rounds, lastRound;
    } cases[] = {
        {.ranking = stillPlaying, .rounds = 2, .lastRound = 2},
        {.ranking = stillPlaying, .rounds = 4, .lastRound = 4},
        {.ranking = 16, .rounds = 2, .lastRound = 3},
        {.ranking = 8, .rounds = 3, .lastRound = 4},
        {.ranking = 4, .rounds = 4, .lastRound = 5},
    };

    for (const auto& c : cases) {
        TournamentMatchList list;
        list.first_round = firstRound;
        for (int i = 0; i < c.rounds; ++i)
            list.championship_tournaments.push_back(Clone(ChampionshipTournament{.round = firstRound + i}));
        EXPECT_EQ(TournamentProgress(list, c.ranking, finalRound),
                  RoundName(c.lastRound, firstRound, finalRound))
            << c.rounds << " rounds, ranking " << c.ranking;
    }

    // Second place has a text of its own instead of a round name, so the rounds are left at their
    // defaults.
    TournamentMatchList list;
    list.championship_tournaments.resize(2, Clone(ChampionshipTournament()));
    EXPECT_EQ(TournamentProgress(list, 2, finalRound), TextOf("CS_TOURNAMENT_RESULT_DIALOG_SEDOND"));
}

}  // namespace
