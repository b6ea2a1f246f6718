#include <gtest/gtest.h>

#include "game/competitions/ChampionshipMatchFixtureItemData.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

constexpr int own = 41, computer = 17, rival = 18;

List<ChampionshipUser> Clubs() {
    List<ChampionshipUser> clubs;
    for (int id : {own, computer, rival}) {
        clubs.push_back(std::make_shared<ChampionshipUser>());
        clubs.back()->id = id;
        clubs.back()->ovr = 800 + id;
        clubs.back()->user_id = id == computer ? 0 : 1000 + id;
        if (id == computer) clubs.back()->type = ChampionshipUser::TeamType::CPUData;
    }
    return clubs;
}

List<UserProfile> Profiles() {
    auto profile = std::make_shared<UserProfile>();
    profile->user_id = 1000 + rival;
    profile->name = "Port Halvek";
    return {profile};
}

List<ChampionshipTeamOrder> Orders() {
    List<ChampionshipTeamOrder> orders;
    for (auto [type, number, team] : {std::array{2, 2, 54}, {1, 2, 55}}) {
        orders.push_back(std::make_shared<ChampionshipTeamOrder>());
        orders.back()->type = type;
        orders.back()->match_no = number;
        orders.back()->user_team_id = team;
    }
    return orders;
}

List<UserTeam> Squads() {
    List<UserTeam> squads;
    for (int set : {1, 2}) {
        squads.push_back(std::make_shared<UserTeam>());
        squads.back()->id = 53 + set;
        squads.back()->team_set_id = set;
    }
    return squads;
}

template <class Match>
std::shared_ptr<Match> Play(int number, int home, int away, int result) {
    auto match = std::make_shared<Match>();
    match->id = 900 + number;
    match->match_no = number;
    match->match_result = result;
    match->championship_user_id_home = home;
    match->championship_user_id_away = away;
    match->home_result_text_key = "HOME";
    match->away_result_text_key = "AWAY";
    match->home_good_footballer_id = 8;
    match->home_bad_footballer_id = 9;
    return match;
}

TEST(ChampionshipFixtures, GroupMatchesAreShownFromTheClubsPerspective) {
    SetSampleTables();
    GroupMatchList list;
    list.match_members = Clubs();
    list.team_orders = Orders();
    list.championship_matches = {
        Play<ChampionshipMatch>(3, rival, own, 0), Play<ChampionshipMatch>(2, own, rival, 2),
        Play<ChampionshipMatch>(1, computer, own, 2), Play<ChampionshipMatch>(4, own, 99, 0)};
    list.schedules[1] = "2026-12-23 12:00:00";
    const auto rows = ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(list, own, Profiles(), Squads());
    ASSERT_EQ(rows.size(), 3u) << "a match against an unknown opponent has no row";

    EXPECT_FALSE(rows[0].IsHome);
    EXPECT_EQ(rows[0].ResultType, ResultType::Win);
    EXPECT_EQ(rows[0].Review.ResultTextKey, "AWAY");
    EXPECT_FALSE(rows[0].Opponent().Profile);
    EXPECT_TRUE(rows[0].kickofftime && !rows[1].kickofftime);
    const auto replay = rows[0].ToReplay();
    EXPECT_EQ(replay->ChampionshipMatchData.UserType, ChampionshipMatchDeliveryData::MatchUserType::CPU);
    EXPECT_EQ(replay->ChampionshipMatchData.Home.Over, 800 + computer);

    EXPECT_EQ(rows[1].ResultType, ResultType::Lose);
    EXPECT_EQ(rows[1].Opponent().Name, "Port Halvek");
    EXPECT_EQ(rows[1].Review.GoodFootballerID, 8);
    EXPECT_EQ(rows[1].ToReplay()->UserID, 1000 + rival);
    EXPECT_EQ(rows[1].SquadNum, 2) << "must not be the squad selected for the second round of the tournament";
    EXPECT_TRUE(rows[2].IsCurrent && !rows[1].IsCurrent);
}

TEST(ChampionshipFixtures, TournamentMatchesAreIdentifiedByRound) {
    SetSampleTables();
    TournamentMatchList list;
    list.first_round = 2;
    list.tournament_members = Clubs();
    list.team_orders = Orders();
    for (auto [number, round] : {std::pair{3, 4}, {12, 2}, {6, 3}}) {
        list.championship_tournaments.push_back(Play<ChampionshipTournament>(number, own, rival, 1));
        list.championship_tournaments.back()->round = round;
    }
    const auto rows =
        ChampionshipFixtureApiHelper::CsMatchDataToFixtureItem(list, own, Profiles(), Squads(), 5);
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(rows[0].MatchID, 912);
    EXPECT_EQ(rows[0].SquadNum, 1);
    EXPECT_EQ(rows[2].SquadNum, 0);
    EXPECT_EQ(rows[0].MatchName, RoundName(2, 2, 5));
    EXPECT_EQ(rows[0].ToReplay()->ChampionshipType, MatchDeliveryData::ChampionshipMatchType::Tournament);
}

}  // namespace
