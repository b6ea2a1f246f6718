#pragma once
#include <atomic>
#include <functional>
#include <future>
#include <list>
#include <memory>
#include <mutex>
#include <vector>

#include "game/core/Singleton.h"

namespace game {

// Runs jobs on up to eight worker threads and calls back on the main thread. A job may only use files and the
// data passed to it, not scene objects or managers.
class ThreadManager : public Singleton<ThreadManager> {
public:
    static constexpr int MaxThreadCount = 8;

    // Runs threadFunc on a worker thread and then endCallback on the main thread. `succeeded` is false if
    // threadFunc has thrown an exception. Must be called on the main thread. Blocks while eight jobs are
    // running.
    void Run(std::function<void()> threadFunc, std::function<void(bool succeeded)> endCallback);
    void RunAsync(std::function<void()> threadFunc) { Run(std::move(threadFunc), nullptr); }

    // Runs a function on the main thread in the next frame. Can be called on any thread.
    void RunOnMainThread(std::function<void()> safeFunc);

    int ThreadCount() const { return threadCount; }

    void OnFrame() override;
    void OnDestroyed() override;

private:
    // Jobs are created and destroyed on the main thread, because their functions can capture an engine::Ptr,
    // whose reference count isn't thread-safe.
    struct Job {
        std::function<void()> work;
        std::function<void(bool)> onEnd;
        std::future<void> future;
        bool succeeded = false;
    };

    void RunJob(Job& job);
    void Finish(Job& job);

    std::list<Job> jobs;
    std::atomic<int> threadCount = 0;
    std::mutex mutex;  // protects SafeFuncQueue
    std::vector<std::function<void()>> SafeFuncQueue;

    BOOST_DESCRIBE_CLASS(ThreadManager, (Singleton<ThreadManager>), (), (), ())
};

}  // namespace game
