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

    void StepUntil(const std::function<bool()>& condition) {
        for (int i = 0; i < 5000 && !condition(); ++i) {
            engine::StepFrame(1 / 30.0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_TRUE(condition());
    }
};

TEST_F(ThreadManagerTest, EveryJobCallsItsEndCallback) {
    std::atomic<int> running = 0, maxConcurrent = 0;
    int succeededCount = 0, failedCount = 0;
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
                ++(succeeded ? succeededCount : failedCount);
                if (!succeeded) throw std::runtime_error("a callback fails too");
            });
    engine::LogCapture log;
    StepUntil([&] { return succeededCount + failedCount == 20; });
    EXPECT_EQ(failedCount, 5);
    EXPECT_LE(maxConcurrent, ThreadManager::MaxThreadCount);
    EXPECT_GT(maxConcurrent, 1);
    EXPECT_EQ(ThreadManager::Instance()->ThreadCount(), 0);
    EXPECT_TRUE(log.Contains("a callback fails too"));
}

TEST_F(ThreadManagerTest, FunctionsQueuedByOtherFunctionsRunInTheNextFrame) {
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
