#include "game/competitions/challenge/ChallengeLists.h"

#include <gtest/gtest.h>

#include "game/competitions/challenge/ExpGrowth.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

using ClearState::Cleared, ClearState::Complete, ClearState::New, ClearState::Other;

class ChallengeListsTest : public testing::Test {
protected:
    // Stage 1 has a normal and a hard match, stage 2 only a normal match. The special stage 10001 has a
    // normal and a hard match.
    void SetUp() override {
        SetTable("m_challenge_stage",
                 R"([{Id: 1, NameTk: "One", MatchNumber: 1}, {Id: 2, NameTk: "Two", MatchNumber: 1},
                                          {Id: 10001, NameTk: "Cup", MatchNumber: 3}])");
        SetTable("m_challenge_match",
                 R"([{Id: 101, ChallengeStageId: 1, Rank: 1, MissionType1: 1, MissionType2: 2},
                     {Id: 102, ChallengeStageId: 1, Rank: 2, MissionType1: 1, MissionType2: 2, MissionType3: 3},
                     {Id: 201, ChallengeStageId: 2, Rank: 1, MissionType1: 1},
                     {Id: 301, ChallengeStageId: 10001, Rank: 1}, {Id: 302, ChallengeStageId: 10001, Rank: 2}])");
        reply->ovr_map = Dictionary<int, int>::Base{{101, 640}};
    }
    void AddStage(int id, int normal, int hard) {
        auto stage = std::make_shared<UserChallengeStage>();
        stage->challenge_stage_id = id;
        stage->state_normal = normal;
        stage->state_hard = hard;
        reply->user_challenge_stages.push_back(stage);
    }
    void AddMatch(int id, int state, int missions) {
        auto match = std::make_shared<UserChallengeMatch>();
        match->challenge_match_id = id;
        match->state = state;
        match->mission_1_state = missions > 0;
        match->mission_2_state = missions > 1;
        match->mission_3_state = missions > 2;
        reply->user_challenge_matches.push_back(match);
    }
    // Returns the ID of each stage, followed by N (new), C (cleared), x (complete) or - (other).
    static std::string Describe(const std::vector<ChallengeLists::StageData>& stages) {
        std::string description;
        for (const auto& stage : stages)
            description += std::to_string(stage.Id) + "NCx-"[static_cast<int>(stage.ClearState)] + " ";
        return description;
    }

    ChallengeLists::Reply reply = std::make_shared<MessageGetUserChallengeMode::MessageReceiveData>();
};

TEST_F(ChallengeListsTest, StagesShowTheirClearState) {
    AddStage(1, 2, 0);
    AddStage(2, 0, 3);
    AddStage(7, 0, 0);
    AddStage(10001, 1, 3);
    AddMatch(101, 2, 2);
    AddMatch(102, 1, 0);
    AddMatch(201, 0, 0);
    AddMatch(301, 2, 0);
    AddMatch(302, 0, 0);
    const ChallengeLists lists(reply);
    // The newest stage comes first. The hard version of stage 1 isn't marked as new, because the player has
    // already started it.
    EXPECT_EQ(Describe(lists.CreateStageDatas(ServerDifficulty::Normal)), "2N 1C ");
    EXPECT_EQ(Describe(lists.CreateStageDatas(ServerDifficulty::Hard)), "1- ");
    EXPECT_EQ(Describe(lists.CreateSpecialStageDatas()), "10001- ");
    AddMatch(102, 2, 3);
    reply->user_challenge_matches.erase(reply->user_challenge_matches.begin() + 1);
    // All missions of stage 1 have been achieved, so it is now complete.
    EXPECT_EQ(Describe(lists.CreateStageDatas(ServerDifficulty::Normal)), "2N 1x ");
}

TEST_F(ChallengeListsTest, MatchIsCompleteWhenAllThreeMissionsAreAchieved) {
    AddMatch(101, 2, 2);
    AddMatch(102, 2, 3);
    AddMatch(301, 0, 0);
    AddMatch(302, 1, 0);
    const ChallengeLists lists(reply);
    const auto normal = lists.CreateMatchDataList(1, ServerDifficulty::Normal);
    ASSERT_EQ(normal.size(), 1u);
    EXPECT_EQ(normal[0].ClearState, Cleared);
    EXPECT_EQ(normal[0].Ovr, 640);
    const auto hard = lists.CreateMatchDataList(1, ServerDifficulty::Hard);
    ASSERT_EQ(hard.size(), 1u);
    EXPECT_EQ(hard[0].ClearState, Complete);
    EXPECT_EQ(hard[0].Ovr, 0);  // the server's reply contains no power for this match
    const auto special = lists.CreateMatchDataList(10001, ServerDifficulty::Sp);
    ASSERT_EQ(special.size(), 2u);  // special stages list the matches of all difficulties
    EXPECT_EQ(special[0].ClearState, Other);
    EXPECT_EQ(special[1].ClearState, New);
}

TEST(ExpGrowth, AdvancesLevelByLevelUpToTheCap) {
    struct {
        int exp, gain, cap, level, left, levelUps;
    } cases[] = {
        {1000, 100, 9, 5, 0, 0},  // 1100 experience is still level 5, because level 6 requires 1200
        {1000, 200, 9, 6, 0, 1},  // 1200 experience is just enough for level 6
        {1000, 350, 9, 6, 0, 1},   {1000, 900, 9, 8, 0, 3},
        {1000, 900, 6, 6, 700, 0},  // the step to the maximum level doesn't count as a level-up
    };
    for (auto [exp, gain, cap, level, left, levelUps] : cases) {
        ExpGrowth growth{
            .Level = 5, .Exp = exp, .MaxLevel = cap, .RequiredExp = [](int of) { return (of - 2) * 300; }};
        EXPECT_EQ(growth.LevelUpCount(gain), levelUps) << gain;
        while (gain > 0 && !growth.IsMax()) gain -= growth.Advance(gain);
        EXPECT_EQ(growth.Level, level) << gain;
        EXPECT_EQ(gain, left);
    }
    EXPECT_EQ(ExpGrowth::TimePerLevel(1), 1);
    EXPECT_EQ(ExpGrowth::TimePerLevel(4), 1.25f);
}

}  // namespace
