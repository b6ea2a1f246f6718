#include <filesystem>

#include "game/devtools/prototype/TestMatchLogicController.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "sample/tables/MasterTables.h"
#include "tests/game/core/Stage.h"

using namespace game;

namespace {

class MatchLaboratoryTest : public Stage {
protected:
    MatchLaboratoryTest() {
        engine::Resources::AddFolder(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                                     "devtools");
        DatabaseManager::Instance()->LoadMasterDataFromBinary(sample::MasterTables::Archive(), "");
    }
    // A whole match takes one frame.
    static std::unique_ptr<TestMatchLogicController> Play(unsigned seed) {
        auto match = std::make_unique<TestMatchLogicController>(TestRandom(seed));
        match->OnStart(false);
        match->AllSkip(true);
        match->Update();
        EXPECT_EQ(match->State, TestMatchLogicController::MatchState::MATCH_END);
        return match;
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

TEST_F(MatchLaboratoryTest, LooksLikeFootball) {
    int goals = 0, won = 0, lost = 0;
    constexpr int matches = 200;
    for (unsigned seed = 0; seed < matches; ++seed) {
        auto match = Play(seed);
        goals += match->MyScore + match->VsScore;
        won += match->MyScore > match->VsScore;
        lost += match->MyScore < match->VsScore;
        for (const auto* half : {&match->MatchFirstHalfResponse, &match->MatchSecondHalfResponse}) {
            const int before = half == &match->MatchFirstHalfResponse ? 0 : 10;
            for (const auto& turn : *half) {
                EXPECT_GT(turn->TurnNum, before);
                EXPECT_LE(turn->TurnNum, before + 10);
                EXPECT_GT(turn->HighlightID, 0);
            }
        }
    }
    EXPECT_GT(goals, matches * 1.5) << "goals in " << matches << " matches";
    EXPECT_LT(goals, matches * 5) << "goals in " << matches << " matches";
    EXPECT_GT(won, lost) << "the better eleven";
}

}  // namespace
