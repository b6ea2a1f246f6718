/*
 * Checks which parts of the loading display are visible while plain Begin and End calls, operating
 * limits and LoadingHold objects overlap. The tests change the one Loading instance and compare
 * its mask and mark after each step.
 */
#include "game/core/Loading.h"

#include "tests/game/core/Stage.h"

using namespace game;

namespace {

class LoadingTest : public Stage {
protected:
    engine::Ptr<Loading> loading = Loading::Instance();
    std::pair<bool, bool> Shown() {
        return {loading->MaskPanel->ActiveSelf(), loading->LoadingMark->ActiveSelf()};
    }
    const std::pair<bool, bool> both{true, true}, mask{true, false}, none{false, false};
};

TEST_F(LoadingTest, CountsWhatIsBusy) {
    EXPECT_EQ(Shown(), none);
    loading->Begin(LoadType::Normal);
    loading->Begin(LoadType::Normal);
    loading->End(LoadType::Normal);
    EXPECT_EQ(Shown(), both);
    loading->BeginOperatingLimit(LoadType::Normal);
    loading->End(LoadType::Normal);
    // The limit is still open after the last End, so the mask stays without the mark.
    EXPECT_EQ(Shown(), mask);
    loading->EndOperatingLimit(LoadType::Normal);
    // This End has no matching Begin. It must not push the count below zero, or the next Begin
    // would show nothing.
    loading->End(LoadType::Normal);
    EXPECT_EQ(Shown(), none);
    loading->Begin(LoadType::Normal);
    EXPECT_EQ(Shown(), both);
}

TEST_F(LoadingTest, AHoldGivesBackOnlyItsOwn) {
    LoadingHold late;
    {
        LoadingHold request;
        loading->End(LoadType::Normal);  // of somebody who never began
        EXPECT_EQ(Shown(), both);
    }
    // The stray End and the end of request leave the hold of late in force.
    EXPECT_EQ(Shown(), both);
    loading->ForcedTermination(LoadType::Normal);
    EXPECT_EQ(Shown(), none);
    LoadingHold next;
    // The forced termination already ended this hold, so releasing it must not take away the one
    // of next.
    late.Release();
    EXPECT_EQ(Shown(), both);
    next = LoadingHold(LoadingHold::Kind::Lock);
    EXPECT_EQ(Shown(), mask);
}

}  // namespace
