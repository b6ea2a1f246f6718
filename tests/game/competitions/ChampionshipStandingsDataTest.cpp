/*
 * Checks the data behind the group table, the footballer rankings, the award winners and the
 * dialogs for division moves and rewards. The tests pass hand-built records to the helper
 * functions and inspect what they return or store, without showing a dialog. Only the test of the
 * group table prepares shared state, namely the sample tables and the computer's name.
 */
#include "game/competitions/ChampionshipStandingsData.h"

#include <gtest/gtest.h>

#include "game/competitions/CommendationRewardDialog.h"
#include "game/competitions/DivisionMoveDialog.h"
#include "game/core/TextManager.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

using Helper = ChampionshipStandingsClubAPIHelper;
using Club = ChampionshipStandingsClubItemData;

TEST(ChampionshipStandings, ZoneDependsOnRankAndDivision) {
    using enum Club::BorderState;
    // Ranks 4 and 13 have border zones of their own, next to the upper zone that ends at 3 and the
    // lower zone that starts at 14. The top division has no upper zones and division 1 no lower
    // ones, so rank 4 is UpperBorder in division 1 but Middle in division 4.
    struct {
        int rank, division;
        Club::BorderState zone;
    } cases[] = {
        // Promotion from divisions 1 to 3
        {1, 1, Upper},
        {3, 3, Upper},
        {4, 1, UpperBorder},
        {4, 4, Middle},
        {5, 2, Middle},
        // Relegation from divisions 2 to 4
        {12, 4, Middle},
        {13, 1, Middle},
        {13, 2, LowerBorder},
        {14, 4, Lower},
        {16, 1, Middle},
    };
    constexpr int topDivision = 4;
    for (auto [rank, division, zone] : cases)
        EXPECT_EQ(Helper::ZoneOf(rank, division, topDivision), zone)
            << "rank " << rank << " of division " << division;
}

TEST(ChampionshipStandings, TableListsAllClubsByRank) {
    SetSampleTables();
    TextManager::Instance().DicTexts["CS_CPU_NAME_TEXT"] = "Computer";
    MessageGetGroupMemberList::MessageReceiveData reply;
    reply.championship_group = std::make_shared<ChampionshipGroup>();
    reply.championship_group->division_rank = 2;
    struct {
        // Sorted by rank, the rows belong to the users 9, 7, 8 and 0. User 9 has an ID but gets no
        // profile below, so its club is treated like that of the computer.
        int userID, previousRank, rank;
    } members[] = {{0, 5, 14}, {7, 3, 2}, {8, 0, 9}, {9, 1, 1}};
    for (auto [userID, previousRank, rank] : members) {
        auto member = std::make_shared<ChampionshipUser>();
        member->user_id = userID;
        member->previous_group_ranking = previousRank;
        member->group_ranking = rank;
        member->win_num = 3;
        member->lose_num = 2;
        member->draw_num = 1;
        member->goal_num = 10;
        member->goal_difference = -2;
        reply.group_members.push_back(member);
    }

    List<UserProfile> profiles;
    for (int userID : {7, 8}) {
        auto profile = std::make_shared<UserProfile>();
        profile->user_id = userID;
        profile->name = "Club " + std::to_string(userID);
        profiles.push_back(profile);
    }

    constexpr int ownUserID = 7;
    const auto table = Helper::CsStandingsDataToClubItem(reply, profiles, ownUserID);

    ASSERT_EQ(table.size(), 4u);
    EXPECT_FALSE(table[0].Club.Profile) << "a club without a profile is treated as computer-controlled";
    EXPECT_EQ(table[0].Club.Name, "Computer");

    EXPECT_EQ(table[1].Club.Name, "Club 7");
    EXPECT_TRUE(table[1].IsMine);
    // The club rose from rank 3 to rank 2. A smaller number is better, so the comparison is the
    // reverse of the numeric one.
    EXPECT_EQ(table[1].Compatestate, Club::CompareState::Up);
    EXPECT_EQ(table[1].MatchNum, 6);      // 3 wins, 2 losses, 1 draw
    EXPECT_EQ(table[1].LostGoalNum, 12);  // 10 goals, and a goal difference of -2

    // User 8 has the previous ranking 0, so its row shows 1 instead of 9. Its position in the
    // table and its zone still follow from rank 9: with rank 1, the zone would be Upper.
    EXPECT_EQ(table[2].Rank, 1) << "before its first ranking, a club is in first place";
    EXPECT_EQ(table[2].Border, Club::BorderState::Middle);

    EXPECT_EQ(table[3].Rank, 14);
    // The club fell from rank 5 to rank 14, which is in the lower zone because division 2 has
    // relegation.
    EXPECT_EQ(table[3].Compatestate, Club::CompareState::Down);
    EXPECT_EQ(table[3].Border, Club::BorderState::Lower);
}

TEST(ChampionshipStandings, RankingContainsNineFootballersAndTies) {
    // Equal counts share a rank and the next count gets the next number, so 9, 8, 8, 7 gives 1, 2,
    // 2, 3. The list ends after nine footballers, except that those level with the ninth stay in:
    // in the first case the ninth has 3 goals, so the tenth with 3 is kept and the one with 2 is
    // dropped.
    struct {
        std::vector<int> goals, ranks;
    } cases[] = {
        {{9, 8, 8, 7, 6, 5, 4, 3, 3, 3, 2}, {1, 2, 2, 3, 4, 5, 6, 7, 7, 7}},
        {{10, 9, 8, 7, 6, 5, 4, 3, 2, 1}, {1, 2, 3, 4, 5, 6, 7, 8, 9}},
        {{5, 5, 3, 2}, {1, 1, 2, 3}},
        {{0}, {1}},
        {{}, {}},
    };
    for (const auto& [goals, ranks] : cases) {
        List<ChampionshipFootballerRecord> records;
        for (int goalCount : goals)
            records.push_back(Clone(ChampionshipFootballerRecord{.goal_count = goalCount}));

        std::vector<int> actualRanks;
        // The count to rank by is passed as a pointer to a member, so the ranking isn't tied to
        // goals.
        for (const auto& line : ChampionshipStandingFootballerAPIHelper::RankFootballers(
                 records, &ChampionshipFootballerRecord::goal_count, {}, 7))
            actualRanks.push_back(line.StandingNum);
        EXPECT_EQ(actualRanks, ranks) << testing::PrintToString(goals);
    }
}

TEST(ChampionshipStandings, AwardWinnersOfTheClubAreListedOnce) {
    constexpr int ownUserID = 7;
    constexpr int otherUserID = 8;
    // This footballer is in all three parts of the reply, but must produce a single row with all
    // three flags set.
    const auto star = Clone(ChampionshipFootballerRecord{
        .user_id = ownUserID, .footballer_id = 1, .is_mvp = 1, .is_best_scorer = 1, .best_eleven_no = 1});
    // Belongs to another user, so the best eleven contributes only footballers 1 and 3 to the
    // club's list.
    const auto opponent =
        Clone(ChampionshipFootballerRecord{.user_id = otherUserID, .footballer_id = 2, .best_eleven_no = 2});
    const auto defender =
        Clone(ChampionshipFootballerRecord{.user_id = ownUserID, .footballer_id = 3, .best_eleven_no = 3});
    const auto scorer =
        Clone(ChampionshipFootballerRecord{.user_id = ownUserID, .footballer_id = 4, .is_best_scorer = 1});
    MessageGetGroupResult::MessageReceiveData result;
    result.mvp = star;
    result.best_eleven = {star, opponent, defender};
    result.best_scorers = {star, scorer};
    const List<UserProfile> profiles = {Clone(UserProfile{.user_id = ownUserID})};

    ChampionshipStandingFootballerAPIHelper footballers;
    footballers.RecieveResultDataToClientData(result, profiles, ownUserID);

    // Reduces a line to the compared fields. The defaulted operator== is what lets EXPECT_EQ
    // compare whole vectors of rows.
    struct Row {
        int footballerID;
        bool isMVP, isBestScorer, isBestEleven;
        bool operator==(const Row&) const = default;
    };
    std::vector<Row> rows;
    for (const auto& line : footballers.MyClubFootballerList)
        rows.push_back({line.FootballerID, line.IsMVP, line.IsBestScorer, line.IsBestEleven});
    // The order is part of the check: footballer 3 from the best eleven comes before footballer 4,
    // who is only a best scorer.
    EXPECT_EQ(rows,
              (std::vector<Row>{{1, true, true, true}, {3, false, false, true}, {4, false, true, false}}));
}

TEST(DivisionMove, ClubsThatStayInTheirDivisionAreToldSo) {
    constexpr int topDivision = 4;
    // Covers both ends of the range: staying in the top division has its own cheer, while the text
    // for the move is the same.
    for (int division : {1, topDivision}) {
        const ChampionshipUser entry{.division_rank = division, .next_division = division};
        const auto texts = DivisionMoveDialog::TextKeysFor(entry, topDivision);
        // The keys are C strings, so EXPECT_STREQ is needed to compare their characters rather
        // than their addresses.
        EXPECT_STREQ(texts.move, "CS_DIV_RESULT_REMAIN");
        EXPECT_STREQ(texts.cheer,
                     division == topDivision ? "CS_DIV_RESULT_YELL_TOP_REMAIN" : "CS_DIV_RESULT_YELL_REMAIN");
    }
}

TEST(CommendationReward, EqualRewardsAreMerged) {
    constexpr int item = 1;
    constexpr int footballer = 2;
    const List<RewardMasterData> rewards = {
        Clone(RewardMasterData{.obj_type = item, .obj_id = 5, .obj_num = 10}),
        Clone(RewardMasterData{.obj_type = item, .obj_id = 6, .obj_num = 1}),
        Clone(RewardMasterData{.obj_type = item, .obj_id = 5, .obj_num = 30}),
        Clone(RewardMasterData{.obj_type = footballer, .obj_id = 5, .obj_num = 1}),
    };

    // Rewards are equal if both type and ID match. The first and third are merged at the position
    // of the first, while ID 6 and the footballer with ID 5 remain separate.
    const auto merged = CommendationRewardDialog::MergeDuplicates(rewards);

    ASSERT_EQ(merged.size(), 3u) << "a footballer and an item with the same ID aren't merged";
    EXPECT_EQ(merged[0]->obj_num, 40);  // 10 + 30
    // The list holds shared pointers. If the sum were added to the original object instead of a
    // copy, this would be 40.
    EXPECT_EQ(rewards[0]->obj_num, 10) << "the reply must not be modified";
}

}  // namespace
