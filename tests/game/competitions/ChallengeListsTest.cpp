#include "game/competitions/challenge/ChallengeLists.h"

#include <gtest/gtest.h>

#include "game/competitions/challenge/ExpGrowth.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

using ClearState::Cleared, ClearState::Complete, ClearState::New, ClearState::Other;
enum class State { New = 0, Release = 1, Cleared = 2, Unopened = 3 };  // values in the server's data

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
    void AddStage(int id, State normal, State hard) {
        auto stage = std::make_shared<UserChallengeStage>();
        stage->challenge_stage_id = id;
        stage->state_normal = static_cast<int>(normal);
        stage->state_hard = static_cast<int>(hard);
        reply->user_challenge_stages.push_back(stage);
    }
    void AddMatch(int id, State state, int achievedMissions = 0) {
        auto match = std::make_shared<UserChallengeMatch>();
        match->challenge_match_id = id;
        match->state = static_cast<int>(state);
        match->mission_1_state = achievedMissions > 0;
        match->mission_2_state = achievedMissions > 1;
        match->mission_3_state = achievedMissions > 2;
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
    AddStage(1, State::Cleared, State::New);
    AddStage(2, State::New, State::Unopened);
    AddStage(7, State::New, State::New);  // the master tables lack this stage
    AddStage(10001, State::Release, State::New);
    AddMatch(101, State::Cleared, 2);
    AddMatch(102, State::Release);
    AddMatch(201, State::New);
    AddMatch(301, State::Cleared);
    AddMatch(302, State::New);
    const ChallengeLists lists(reply);

    // The newest stage comes first. The hard version of stage 1 isn't marked as new, because the player has
    // already started it.
    EXPECT_EQ(Describe(lists.CreateStageDatas(ServerDifficulty::Normal)), "2N 1C ");
    EXPECT_EQ(Describe(lists.CreateStageDatas(ServerDifficulty::Hard)), "1- ");
    EXPECT_EQ(Describe(lists.CreateSpecialStageDatas()), "10001- ");

    // Match 102 is replaced. All missions of stage 1 have now been achieved, so it is complete.
    AddMatch(102, State::Cleared, 3);
    reply->user_challenge_matches.erase(reply->user_challenge_matches.begin() + 1);
    EXPECT_EQ(Describe(lists.CreateStageDatas(ServerDifficulty::Normal)), "2N 1x ");
}

TEST_F(ChallengeListsTest, MatchIsCompleteWhenAllThreeMissionsAreAchieved) {
    AddMatch(101, State::Cleared, 2);
    AddMatch(102, State::Cleared, 3);
    AddMatch(301, State::New);
    AddMatch(302, State::Release);
    const ChallengeLists lists(reply);

    const auto normal = lists.CreateMatchDataList(1, ServerDifficulty::Normal);
    ASSERT_EQ(normal.size(), 1u);
    EXPECT_EQ(normal[0].ClearState, Cleared);
    EXPECT_EQ(normal[0].Ovr, 640);
    EXPECT_EQ(normal[0].AchieveNum, 2);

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
    // Level 5 requires 900 experience, level 6 1200, level 7 1500, and so on.
    const auto requiredExp = [](int level) { return (level - 2) * 300; };
    struct {
        int gain, maxLevel;               // the growth begins at level 5 with 1000 experience
        int level, unusedGain, levelUps;  // expected results
    } cases[] = {
        {.gain = 100, .maxLevel = 9, .level = 5, .unusedGain = 0, .levelUps = 0},  // one hundred too few
        {.gain = 200, .maxLevel = 9, .level = 6, .unusedGain = 0, .levelUps = 1},  // just enough
        {.gain = 350, .maxLevel = 9, .level = 6, .unusedGain = 0, .levelUps = 1},
        {.gain = 900, .maxLevel = 9, .level = 8, .unusedGain = 0, .levelUps = 3},
        // The step to the maximum level doesn't count as a level-up.
        {.gain = 900, .maxLevel = 6, .level = 6, .unusedGain = 700, .levelUps = 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.gain) + " experience, maximum level " + std::to_string(c.maxLevel));
        ExpGrowth growth{.Level = 5, .Exp = 1000, .MaxLevel = c.maxLevel, .RequiredExp = requiredExp};
        EXPECT_EQ(growth.LevelUpCount(c.gain), c.levelUps);

        int remainingGain = c.gain;
        while (remainingGain > 0 && !growth.IsMax()) remainingGain -= growth.Advance(remainingGain);
        EXPECT_EQ(growth.Level, c.level);
        EXPECT_EQ(remainingGain, c.unusedGain);
    }

    EXPECT_EQ(ExpGrowth::TimePerLevel(1), 1);
    EXPECT_EQ(ExpGrowth::TimePerLevel(4), 1.25f);
}

}  // namespace
