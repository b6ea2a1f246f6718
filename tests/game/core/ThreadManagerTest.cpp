/*
 * Checks that ThreadManager runs jobs on a limited number of threads and delivers their callbacks,
 * as well as queued functions, while frames are stepped. The jobs share atomic counters, whereas
 * the callbacks use plain integers because they run on the thread that calls StepFrame.
 */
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
        // The limit of 5000 steps keeps a lost callback from blocking the test forever. The short
        // sleep gives the jobs time to finish.
        for (int i = 0; i < 5000 && !condition(); ++i) {
            engine::StepFrame(1 / 30.0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_TRUE(condition());
    }
};

TEST_F(ThreadManagerTest, EveryJobCallsItsEndCallback) {
    constexpr int jobCount = 20;
    std::atomic<int> running = 0;
    std::atomic<int> maxConcurrent = 0;
    int succeededCount = 0;
    int failedCount = 0;
    for (int i = 0; i < jobCount; ++i)
        ThreadManager::Instance()->Run(
            [&, i] {
                const int concurrent = ++running;
                int highest = maxConcurrent;
                // Raises the maximum without a lock. A failed exchange loads the current value
                // into highest, so the loop ends once another thread has stored an equal or larger
                // one.
                while (highest < concurrent && !maxConcurrent.compare_exchange_weak(highest, concurrent)) {
                }
                // Keeps the jobs busy long enough to overlap, which the check for more than one at
                // a time needs.
                std::this_thread::sleep_for(std::chrono::milliseconds(5));
                --running;
                if (i % 4 == 0) throw std::runtime_error("no such archive");  // five of the twenty jobs fail
            },
            [&](bool succeeded) {
                ++(succeeded ? succeededCount : failedCount);
                // The callback is counted before it throws. The error must be logged and must not
                // stop the remaining callbacks.
                if (!succeeded) throw std::runtime_error("a callback fails too");
            });

    engine::LogCapture log;
    StepUntil([&] { return succeededCount + failedCount == jobCount; });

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
        // Queued while the first frame is running the queue, so it has to wait for the second one:
        // "ab" first, then "abc".
        manager->RunOnMainThread([&] { order += "c"; });
    });
    manager->RunOnMainThread([&] { order += "b"; });

    engine::StepFrame(1 / 30.0);
    EXPECT_EQ(order, "ab");
    engine::StepFrame(1 / 30.0);
    EXPECT_EQ(order, "abc");
}

}  // namespace
