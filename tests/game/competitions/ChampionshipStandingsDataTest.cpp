#include "game/competitions/ChampionshipStandingsData.h"

#include <gtest/gtest.h>

#include "game/competitions/CommendationRewardDialog.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

using Helper = ChampionshipStandingsClubAPIHelper;
using Club = ChampionshipStandingsClubItemData;

TEST(ChampionshipStandings, ZoneDependsOnRankAndDivision) {
    using enum Club::BorderState;
    struct {
        int rank, division;
        Club::BorderState zone;
    } cases[] = {
        {1, 1, Upper},   {3, 3, Upper},   {4, 1, UpperBorder},  {4, 4, Middle}, {5, 2, Middle},
        {12, 4, Middle}, {13, 1, Middle}, {13, 2, LowerBorder}, {14, 4, Lower}, {16, 1, Middle},
    };
    for (auto [rank, division, zone] : cases)
        EXPECT_EQ(Helper::ZoneOf(rank, division, 4), zone) << "rank " << rank << " of division " << division;
}

TEST(ChampionshipStandings, TableListsAllClubsByRank) {
    SetSampleTables();
    MessageGetGroupMemberList::MessageReceiveData reply;
    reply.championship_group = std::make_shared<ChampionshipGroup>();
    reply.championship_group->division_rank = 2;
    struct {
        int user, before, now;
    } members[] = {{0, 5, 14}, {7, 3, 2}, {8, 0, 9}, {9, 1, 1}};
    for (auto [user, before, now] : members) {
        auto member = std::make_shared<ChampionshipUser>();
        member->user_id = user;
        member->previous_group_ranking = before;
        member->group_ranking = now;
        member->win_num = 3;
        member->lose_num = 2;
        member->draw_num = 1;
        member->goal_num = 10;
        member->goal_difference = -2;
        reply.group_members.push_back(member);
    }
    List<UserProfile> profiles;
    for (int user : {7, 8}) {
        profiles.push_back(std::make_shared<UserProfile>());
        profiles.back()->user_id = user;
        profiles.back()->name = "Club " + std::to_string(user);
    }
    auto table = Helper::CsStandingsDataToClubItem(reply, profiles, 7);
    ASSERT_EQ(table.size(), 4u);
    EXPECT_FALSE(table[0].Club.Profile) << "a club without a profile is treated as computer-controlled";
    EXPECT_EQ(table[1].Club.Name, "Club 7");
    EXPECT_TRUE(table[1].IsMine);
    EXPECT_EQ(table[1].Compatestate, Club::CompareState::Up);
    EXPECT_EQ(table[1].MatchNum, 6);
    EXPECT_EQ(table[1].LostGoalNum, 12);
    EXPECT_EQ(table[2].Rank, 1) << "before its first ranking, a club is in first place";
    EXPECT_EQ(table[2].Border, Club::BorderState::Middle);
    EXPECT_EQ(table[3].Rank, 14);
    EXPECT_EQ(table[3].Compatestate, Club::CompareState::Down);
    EXPECT_EQ(table[3].Border, Club::BorderState::Lower);
}

TEST(ChampionshipStandings, RankingContainsNineFootballersAndTies) {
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
        for (int goal : goals) {
            records.push_back(std::make_shared<ChampionshipFootballerRecord>());
            records.back()->goal_count = goal;
        }
        std::vector<int> actualRanks;
        for (const auto& line : ChampionshipStandingFootballerAPIHelper::RankFootballers(
                 records, &ChampionshipFootballerRecord::goal_count, {}, 7))
            actualRanks.push_back(line.StandingNum);
        EXPECT_EQ(actualRanks, ranks);
    }
}

TEST(ChampionshipStandings, AwardWinnersOfTheClubAreListedOnce) {
    auto record = [](int id, int user, int mvp, int eleven, int scorer) {
        auto footballer = std::make_shared<ChampionshipFootballerRecord>();
        footballer->footballer_id = id;
        footballer->user_id = user;
        footballer->is_mvp = mvp;
        footballer->best_eleven_no = eleven;
        footballer->is_best_scorer = scorer;
        return footballer;
    };
    List<UserProfile> profiles;
    profiles.push_back(std::make_shared<UserProfile>());
    profiles.back()->user_id = 7;
    MessageGetGroupResult::MessageReceiveData result;
    auto star = record(1, 7, 1, 1, 1);
    result.mvp = star;
    for (const auto& footballer : {star, record(2, 8, 0, 2, 0), record(3, 7, 0, 3, 0)})
        result.best_eleven.push_back(footballer);
    for (const auto& footballer : {star, record(4, 7, 0, 0, 1)}) result.best_scorers.push_back(footballer);
    ChampionshipStandingFootballerAPIHelper footballers;
    footballers.RecieveResultDataToClientData(result, profiles, 7);
    std::vector<int> own;
    for (const auto& line : footballers.MyClubFootballerList) own.push_back(line.FootballerID);
    EXPECT_EQ(own, (std::vector{1, 3, 4}));
}

TEST(CommendationReward, EqualRewardsAreMerged) {
    List<RewardMasterData> rewards;
    for (auto [type, id, count] : {std::tuple(1, 5, 10), {1, 6, 1}, {1, 5, 30}, {2, 5, 1}}) {
        rewards.push_back(std::make_shared<RewardMasterData>());
        rewards.back()->obj_type = type;
        rewards.back()->obj_id = id;
        rewards.back()->obj_num = count;
    }
    auto merged = CommendationRewardDialog::MergeDuplicates(rewards);
    ASSERT_EQ(merged.size(), 3u) << "a footballer and an item with the same ID aren't merged";
    EXPECT_EQ(merged[0]->obj_num, 40);
    EXPECT_EQ(rewards[0]->obj_num, 10) << "the reply must not be modified";
}

}  // namespace
