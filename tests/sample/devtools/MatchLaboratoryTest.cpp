#include <filesystem>
#include <fstream>

#include "game/devtools/prototype/TestMatchLog.h"
#include "game/devtools/prototype/TestMatchLogicController.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/net/club/TeamManager.h"
#include "sample/tables/MasterTables.h"
#include "tests/game/core/GameFixture.h"

using namespace game;

namespace {

class MatchLaboratoryTest : public GameFixture {
protected:
    MatchLaboratoryTest() {
        engine::Resources::AddFolder(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                                     "devtools");
        DatabaseManager::Instance()->LoadMasterDataFromBinary(sample::MasterTables::Archive(), "");
    }
    // Simulates a whole match within one frame.
    static std::unique_ptr<TestMatchLogicController> Play(unsigned seed) {
        auto match = std::make_unique<TestMatchLogicController>(TestRandom(seed));
        match->OnStart(false);
        match->PlayWholeMatch(true);
        match->Update();
        EXPECT_EQ(match->State, TestMatchLogicController::MatchState::MATCH_END);
        return match;
    }
    static int CountInLog(std::string_view words) {
        std::ifstream file(TestMatchLog::FilePath());
        const std::string log(std::istreambuf_iterator<char>(file), {});
        int count = 0;
        for (auto at = log.find(words); at != log.npos; at = log.find(words, at + 1)) ++count;
        return count;
    }
};

TEST_F(MatchLaboratoryTest, TheSameSeedGivesTheSameMatch) {
    auto first = Play(7), second = Play(7);
    EXPECT_EQ(first->MyScore, second->MyScore);
    EXPECT_EQ(first->VsScore, second->VsScore);
    ASSERT_EQ(first->MatchFirstHalfResponse.size(), second->MatchFirstHalfResponse.size());
    ASSERT_FALSE(first->MatchFirstHalfResponse.empty());
    for (std::size_t i = 0; i < first->MatchFirstHalfResponse.size(); ++i)
        EXPECT_EQ(first->MatchFirstHalfResponse[i]->OffenseFootballerID,
                  second->MatchFirstHalfResponse[i]->OffenseFootballerID);
}

TEST_F(MatchLaboratoryTest, ResultsAreRealistic) {
    int goals = 0, won = 0, lost = 0;
    constexpr int matches = 200;
    for (unsigned seed = 0; seed < matches; ++seed) {
        auto match = Play(seed);
        goals += match->MyScore + match->VsScore;
        won += match->MyScore > match->VsScore;
        lost += match->MyScore < match->VsScore;
        for (const auto* half : {&match->MatchFirstHalfResponse, &match->MatchSecondHalfResponse}) {
            const int previousTurns = half == &match->MatchFirstHalfResponse ? 0 : 10;
            for (const auto& turn : *half) {
                EXPECT_GT(turn->TurnNum, previousTurns);
                EXPECT_LE(turn->TurnNum, previousTurns + 10);
                EXPECT_GT(turn->HighlightID, 0);
            }
        }
    }
    EXPECT_GT(goals, matches * 2) << "goals in " << matches << " matches";
    EXPECT_LT(goals, matches * 4) << "goals in " << matches << " matches";
    EXPECT_GT(won, lost) << "the stronger team must win more often";
}

TEST_F(MatchLaboratoryTest, TheLogListsEveryGoalAndAttack) {
    unsigned seed = 0;
    while (Play(seed)->MyScore < 2) ++seed;
    std::filesystem::remove(TestMatchLog::FilePath());  // the previous match may have used the same file
    auto match = Play(seed);
    EXPECT_EQ(CountInLog("Shoot Success"), match->MyScore + match->VsScore);
    EXPECT_EQ(CountInLog("Attack Success "), CountInLog("シュート勝敗 (sho = "));
    EXPECT_EQ(CountInLog("Attack Success ") + CountInLog("Attack miss "), 20);
}

// Replaces the random numbers with constants, so the order of the turns and the footballers' positions are
// predictable.
TEST_F(MatchLaboratoryTest, RandomNumbersCanBeFixed) {
    TestRandom random;
    random.Int = [](int from, int below) { return from == -1 ? below - 1 : from; };
    random.Float = [](float from, float) { return from; };
    TestMatchLogicController match(random);
    match.OnStart(false);
    match.Start(true);
    match.Update();
    for (std::size_t i = 0; i < 10; ++i) EXPECT_EQ(match.TurnOrders[i]->HomeTurn, i < 5) << i;
    match.Update();
    EXPECT_EQ(match.TurnText, "First Half\n My Turn1");
    for (const auto& footballer : match.Footballers().FootballerControllers)
        if (!footballer->IsGoalKeerper) {
            const int x = footballer->BaseCell % 10 - 1, y = footballer->BaseCell / 10;
            EXPECT_EQ(footballer->GridObject->X, x + 1 <= 3 ? x + 1 : x) << footballer->Name;
            EXPECT_EQ(footballer->GridObject->Y, y + 1 <= 4 ? y + 1 : y) << footballer->Name;
        }
    match.Update();
    EXPECT_EQ(match.State, TestMatchLogicController::MatchState::NONE);
    EXPECT_EQ(match.TurnNum, 1);
}

TEST_F(MatchLaboratoryTest, LoadedSquadsCanPlay) {
    auto squad = [](int firstID) {
        auto data = std::make_shared<MessageUserGetUserTeam::MessageReceiveData>();
        data->user_team = std::make_shared<UserTeam>();
        for (int slot = 0; slot < TeamMembers::StartSlotCount; ++slot) {
            auto member = std::make_shared<UserFootballer>();
            member->id = data->user_team->FootballerId(slot) = firstID + slot;
            member->footballer_id = 10011 + 10 * slot;
            data->user_footballer_list.push_back(member);
        }
        return data;
    };
    TeamManager::Instance()->MyTeamData = squad(1);
    TeamManager::Instance()->VsTeamData = squad(101);
    TestMatchLogicController match;
    match.OnStart(true);
    const auto& all = match.Footballers().FootballerControllers;
    ASSERT_EQ(all.size(), 22u);
    for (std::size_t i = 0; i < all.size(); ++i) {
        EXPECT_EQ(all[i]->FootballerID, 10011 + 10 * static_cast<int>(i % 11));
        EXPECT_EQ(all[i]->IsGoalKeerper, i % 11 == 10);
        EXPECT_EQ(all[i]->IsMyTeam, i < 11);
    }
    match.PlayWholeMatch(false);
    match.Update();
    EXPECT_EQ(match.State, TestMatchLogicController::MatchState::MATCH_END);
}

}  // namespace
