#include "game/net/MatchCommonData.h"

#include <gtest/gtest.h>

#include "game/net/MatchMessages.h"

using namespace game;
using namespace game::MatchApiReceiveData;

namespace {

constexpr int home = 1, away = 2;  // values of is_home

std::shared_ptr<UserFootballeGameResult> Player(int id) {
    UserFootballeGameResult player{.is_participated = 1};
    player.user_footballer = Clone(MatchFootballer{.id = id});
    return Clone(player);
}

// Returns one line for each change with its number, the side and the footballer.
std::string Text(const std::vector<MatchChangeData>& changes) {
    std::string text;
    for (const auto& change : changes)
        text += std::to_string(change.ID) + (change.IsHome ? " home " : " away ") +
                std::to_string(change.FootballerData->id) + (change.IsEntry ? " in" : "") +
                (change.IsExit ? " out" : "") + "\n";
    return text;
}

TEST(MatchCommonData, ListsSubstitutionsThenFoulsInSquadOrder) {
    MessageFinishMatch::MessageReceiveData reply;
    reply.home_players = {Player(1), Player(2), Player(3)};
    reply.away_players = {Player(11), Player(12)};
    reply.action_scenes = {
        Clone(UserGameActionTurn{.is_home = away, .in_footballer_id = 12, .out_footballer_id = 11})};
    // is_home of a foul refers to the side that was fouled, so all fouls are by the home side.
    reply.accident_scenes = {
        Clone(UserGameAccidentPhase{.is_home = away, .foul_footballer_id = 3, .is_workout = 0}),
        // Footballer 1 is sent off.
        Clone(UserGameAccidentPhase{.is_home = away, .foul_footballer_id = 1, .is_workout = 1}),
        // Footballer 1 is replaced by goalkeeper 2.
        Clone(UserGameAccidentPhase{.is_home = away,
                                    .foul_footballer_id = 1,
                                    .is_workout = 0,
                                    .changed_in_keeper_id = 2,
                                    .changed_out_footballer_id = 1}),
        // Footballer 99 isn't in the squad.
        Clone(UserGameAccidentPhase{.is_home = away, .foul_footballer_id = 99})};

    EXPECT_EQ(Text(MatchCommonData::From(reply)->ChangeDatas),
              "1 away 11 out\n"
              "2 away 12 in\n"
              "3 home 3\n"
              "4 home 1 out\n"
              "5 home 1 out\n"
              "6 home 2 in\n");
}

TEST(MatchCommonData, DebugOptionsForceAFoulAndAnInjury) {
    MatchCommonData match;
    match.DebugForceFoulSet();
    match.DebugForceResultSet();  // no effect, since there are no footballers yet

    match.home_players = {Player(1), Player(2)};
    match.home_players[0]->is_participated = 0;
    match.accident_scenes = {Clone(UserGameAccidentPhase{.is_home = home, .foul_footballer_id = 11})};
    match.DebugForceFoulSet();
    match.DebugForceResultSet();
    match.UpdateChangeDatas();

    EXPECT_EQ(Text(match.ChangeDatas), "1 home 2\n") << "footballer 1 isn't playing, so the foul is by 2";
    EXPECT_EQ(match.home_players[0]->is_injured, 1);
}

}  // namespace
