#include "game/core/ThreadManager.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/core/Loop.h"
#include "engine/core/World.h"

using game::ThreadManager;

namespace {

class ThreadManagerTest : public testing::Test {
protected:
    ~ThreadManagerTest() { engine::World::Clear(); }

    void StepUntil(const std::function<bool()>& over) {
        for (int i = 0; i < 5000 && !over(); ++i) {
            engine::StepFrame(1 / 30.0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_TRUE(over());
    }
};

TEST_F(ThreadManagerTest, EveryJobReportsItsEnd) {
    std::atomic<int> running = 0, maxConcurrent = 0;
    int well = 0, badly = 0;
    for (int i = 0; i < 20; ++i)
        ThreadManager::Instance()->Run(
            [&, i] {
                int now = ++running;
                for (int before = maxConcurrent;
                     before < now && !maxConcurrent.compare_exchange_weak(before, now);) {
                }
                std::this_thread::sleep_for(std::chrono::milliseconds(5));
                --running;
                if (i % 4 == 0) throw std::runtime_error("no such archive");
            },
            [&](bool succeeded) {
                ++(succeeded ? well : badly);
                if (!succeeded) throw std::runtime_error("a callback fails too");
            });
    engine::LogCapture log;
    StepUntil([&] { return well + badly == 20; });
    EXPECT_EQ(badly, 5);
    EXPECT_LE(maxConcurrent, ThreadManager::MaxThreadCount);
    EXPECT_GT(maxConcurrent, 1);
    EXPECT_EQ(ThreadManager::Instance()->ThreadCount(), 0);
    EXPECT_TRUE(log.Contains("a callback fails too"));
}

TEST_F(ThreadManagerTest, CallbacksOfCallbacksWaitForTheNextFrame) {
    std::string order;
    auto manager = ThreadManager::Instance();
    manager->RunOnMainThread([&] {
        order += "a";
        manager->RunOnMainThread([&] { order += "c"; });
    });
    manager->RunOnMainThread([&] { order += "b"; });
    engine::StepFrame(1 / 30.0);
    EXPECT_EQ(order, "ab");
    engine::StepFrame(1 / 30.0);
    EXPECT_EQ(order, "abc");
}

}  // namespace
