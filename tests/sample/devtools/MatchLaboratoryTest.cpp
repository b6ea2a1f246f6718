/*
 * Plays matches in TestMatchLogicController and checks that they are repeatable by seed, have
 * realistic scores, agree with their log and accept loaded squads. The fixture loads resources and
 * master data first, because the controllers are started on top of them. Play takes a controller
 * through OnStart, PlayWholeMatch and Update; tests that need other random numbers or squads make
 * these calls themselves. Results come from the controller's public fields or, through CountInLog,
 * from the log file at a path that matches can share.
 */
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
    using MatchState = TestMatchLogicController::MatchState;

    // The link /proc/self/exe leads to the running binary, so the "devtools" folder is found
    // beside it regardless of the working directory. This needs a system with /proc, such as
    // Linux.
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
        // This is EXPECT because ASSERT contains a plain return, which doesn't compile in a
        // function that returns a value. A match that isn't over is therefore still handed to the
        // caller.
        EXPECT_EQ(match->State, MatchState::MATCH_END);
        return match;
    }

    // Counts the occurrences of the words in the whole log file. A file that can't be opened reads
    // as an empty text, so the result is 0 rather than an error.
    static int CountInLog(std::string_view words) {
        std::ifstream file(TestMatchLog::FilePath());
        const std::string log(std::istreambuf_iterator<char>(file), {});
        int count = 0;
        for (auto at = log.find(words); at != log.npos; at = log.find(words, at + 1)) ++count;
        return count;
    }
};

TEST_F(MatchLaboratoryTest, TheSameSeedGivesTheSameMatch) {
    const auto first = Play(7), second = Play(7);
    EXPECT_EQ(first->MyScore, second->MyScore);
    EXPECT_EQ(first->VsScore, second->VsScore);

    const auto &firstTurns = first->MatchFirstHalfResponse, &secondTurns = second->MatchFirstHalfResponse;
    // The loop below uses one index for both lists, so different lengths must end the test here.
    // Empty lists would pass the loop without comparing anything.
    ASSERT_EQ(firstTurns.size(), secondTurns.size());
    ASSERT_FALSE(firstTurns.empty());
    for (std::size_t turn = 0; turn < firstTurns.size(); ++turn)
        EXPECT_EQ(firstTurns[turn]->OffenseFootballerID, secondTurns[turn]->OffenseFootballerID) << turn;
}

TEST_F(MatchLaboratoryTest, ResultsAreRealistic) {
    constexpr int matches = 200;
    int goals = 0, won = 0, lost = 0;
    for (unsigned seed = 0; seed < matches; ++seed) {
        SCOPED_TRACE(seed);
        const auto match = Play(seed);
        goals += match->MyScore + match->VsScore;
        // The comparison adds 1 or 0, so a draw counts neither as won nor as lost.
        won += match->MyScore > match->VsScore;
        lost += match->MyScore < match->VsScore;

        for (const auto& turn : match->MatchFirstHalfResponse) {
            EXPECT_TRUE(turn->TurnNum >= 1 && turn->TurnNum <= 10) << turn->TurnNum;
            EXPECT_GT(turn->HighlightID, 0) << turn->TurnNum;
        }
        for (const auto& turn : match->MatchSecondHalfResponse) {
            EXPECT_TRUE(turn->TurnNum >= 11 && turn->TurnNum <= 20) << turn->TurnNum;
            EXPECT_GT(turn->HighlightID, 0) << turn->TurnNum;
        }
    }
    EXPECT_GT(goals, matches * 2) << "goals in " << matches << " matches";
    EXPECT_LT(goals, matches * 4) << "goals in " << matches << " matches";
    EXPECT_GT(won, lost) << "the stronger team must win more often";
}

TEST_F(MatchLaboratoryTest, TheLogListsEveryGoalAndAttack) {
    // Play(7) and the like are repeatable, so the seed found here gives the same match again
    // below. At least two goals ensure that the counts in the log aren't trivially zero.
    unsigned seedWithTwoGoals = 0;
    while (Play(seedWithTwoGoals)->MyScore < 2) ++seedWithTwoGoals;
    std::filesystem::remove(TestMatchLog::FilePath());  // the previous match may have used the same file
    const auto match = Play(seedWithTwoGoals);

    const int wonAttacks = CountInLog("Attack Success "), lostAttacks = CountInLog("Attack miss ");
    const int shots = CountInLog("シュート勝敗 (sho = ");
    EXPECT_EQ(CountInLog("Shoot Success"), match->MyScore + match->VsScore);
    EXPECT_EQ(wonAttacks, shots);
    // Both halves together have 20 turns, 1 to 10 and 11 to 20, with one attack in each.
    EXPECT_EQ(wonAttacks + lostAttacks, 20);
}

// Replaces the random numbers with constants, so the order of the turns and the footballers' positions are
// predictable.
TEST_F(MatchLaboratoryTest, RandomNumbersCanBeFixed) {
    TestRandom random;
    // Returns the lowest value, except that a range from -1 gives its highest one: from -1 to
    // below 2 the result is 1, which makes footballers move forward on both axes.
    random.Int = [](int from, int below) { return from == -1 ? below - 1 : from; };
    random.Float = [](float from, float) { return from; };
    TestMatchLogicController match(random);
    match.OnStart(false);
    match.Start(true);

    match.Update();
    for (std::size_t turn = 0; turn < 10; ++turn)
        EXPECT_EQ(match.TurnOrders[turn]->HomeTurn, turn < 5) << turn;

    match.Update();
    EXPECT_EQ(match.TurnText, "First Half\n My Turn1");
    for (const auto& footballer : match.Footballers().FootballerControllers) {
        if (footballer->IsGoalKeerper) continue;
        // Footballers move by one cell in both directions, unless they would leave the grid.
        const int x = footballer->BaseCell % 10 - 1, y = footballer->BaseCell / 10;
        // BaseCell holds the row in its tens and the column, counted from 1, in its units. Cell 23
        // means x = 2 and y = 2, so 3 and 3 are expected; cell 44 is x = 3 and y = 4, the last
        // column and row, and stays.
        EXPECT_EQ(footballer->GridObject->X, x < 3 ? x + 1 : x) << footballer->Name;
        EXPECT_EQ(footballer->GridObject->Y, y < 4 ? y + 1 : y) << footballer->Name;
    }

    match.Update();
    EXPECT_EQ(match.State, MatchState::NONE);
    EXPECT_EQ(match.TurnNum, 1);
}

TEST_F(MatchLaboratoryTest, LoadedSquadsCanPlay) {
    auto cardIn = [](int slot) { return 10011 + 10 * slot; };
    auto squad = [&](int firstID) {
        auto data = std::make_shared<MessageUserGetUserTeam::MessageReceiveData>();
        data->user_team = std::make_shared<UserTeam>();
        for (int slot = 0; slot < TeamMembers::StartSlotCount; ++slot) {
            auto member = std::make_shared<UserFootballer>();
            member->id = firstID + slot;
            member->footballer_id = cardIn(slot);
            data->user_footballer_list.push_back(member);
            // The team refers to the ID of the player's own footballer, not to the card. The two
            // squads use the IDs from 1 and from 101, so they don't overlap although their cards
            // are the same.
            data->user_team->FootballerId(slot) = member->id;
        }
        return data;
    };
    // The squads have to be in the TeamManager before OnStart(true), which sets up the footballers
    // from them.
    TeamManager::Instance()->MyTeamData = squad(1);
    TeamManager::Instance()->VsTeamData = squad(101);

    TestMatchLogicController match;
    match.OnStart(true);
    const auto& all = match.Footballers().FootballerControllers;
    ASSERT_EQ(all.size(), 22u);
    for (int i = 0; i < 22; ++i) {
        SCOPED_TRACE(i);
        // The first eleven controllers belong to the own team and the rest to the opponent, both
        // in slot order: i = 12 is slot 1 of the opponent, with card 10021.
        const int slot = i % TeamMembers::StartSlotCount;
        EXPECT_EQ(all[i]->FootballerID, cardIn(slot));
        EXPECT_EQ(all[i]->IsGoalKeerper, slot == TeamMembers::KeeperSlot);
        EXPECT_EQ(all[i]->IsMyTeam, i < TeamMembers::StartSlotCount);
    }

    match.PlayWholeMatch(false);
    match.Update();
    EXPECT_EQ(match.State, MatchState::MATCH_END);
}

}  // namespace
