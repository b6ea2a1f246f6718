#include <set>

#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "sample/competitions/ComputerTeams.h"
#include "sample/competitions/Rewards.h"
#include "tests/sample/tables/SampleTables.h"

using namespace game;

namespace {

TEST_F(SampleTables, EveryChallengeHasAnOpponent) {
    auto teams = sample::ComputerTeams::Teams();
    auto footballers = sample::ComputerTeams::Footballers();
    auto powers = sample::ComputerTeams::Powers();
    int stage = 0, rank = 0, power = 0;
    for (const auto& match : ChallengeMatchDatabase::GetAll()) {
        SCOPED_TRACE(match.Id);
        auto team = std::find_if(teams.begin(), teams.end(),
                                 [&](const auto& team) { return team->id == match.ChallengeTeamId; });
        ASSERT_NE(team, teams.end());
        std::set<int> persons;
        for (const auto& footballer : (*team)->PickedOutChallengeFootballers(footballers))
            persons.insert(FootballerDatabase::Get(footballer->footballer_id).PersonId);
        EXPECT_EQ(persons.size(), 18u);
        // No match in a stage is much easier than the one before it.
        if (match.ChallengeStageId == stage && match.Rank == rank) {
            EXPECT_GT(powers[match.Id], power - 15);
        }
        stage = match.ChallengeStageId;
        rank = match.Rank;
        power = powers[match.Id];
    }
    EXPECT_LT(powers[1101], 540);  // the first opponent is weaker than a new club, whose power is about 580
    EXPECT_GT(powers[6106], 1000);
}

TEST_F(SampleTables, ChallengeRewardsReferToExistingRows) {
    std::set<int> rewardIds = {0};
    for (const auto& reward : sample::Rewards::All()) {
        rewardIds.insert(reward->reward_id);
        reward->obj_type == 1 ? void(ItemDatabase::Get(reward->obj_id))
                              : void(FootballerDatabase::Get(reward->obj_id));
    }
    EXPECT_TRUE(rewardIds.contains(1));
    for (const auto& stage : ChallengeStageDatabase::GetAll())
        for (int id : {stage.ClearRewardIdNormal, stage.ClearRewardIdHard, stage.ClearRewardIdExtreme})
            EXPECT_TRUE(rewardIds.contains(id)) << id;
}

}  // namespace
