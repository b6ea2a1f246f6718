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

// Runs jobs beside the game, at most eight at once, and calls back on the main thread. A job works on the
// data that it was given and on files; it touches no object of the game.
class ThreadManager : public Singleton<ThreadManager> {
public:
    static constexpr int MaxThreadCount = 8;

    // From the main thread only; with eight jobs running it waits for one of them to end. The callback comes
    // in every case and tells whether the job went well.
    void Run(std::function<void()> threadFunc, std::function<void(bool succeeded)> endCallback);
    void RunAsync(std::function<void()> threadFunc) { Run(std::move(threadFunc), nullptr); }

    // From any thread: runs with the next frame.
    void RunOnMainThread(std::function<void()> safeFunc);

    int ThreadCount() const { return threadCount; }

    void OnFrame() override;
    void OnDestroyed() override;

private:
    // Made and destroyed on the main thread: what a job's functions hold need not be safe to share.
    struct Job {
        std::function<void()> work;
        std::function<void(bool)> end;
        std::future<void> running;
        bool succeeded = false;
    };

    void RunJob(Job& job);
    void Finish(Job& job);

    std::list<Job> jobs;
    std::atomic<int> threadCount = 0;
    std::mutex mutex;  // guards the queue
    std::vector<std::function<void()>> SafeFuncQueue;

    BOOST_DESCRIBE_CLASS(ThreadManager, (Singleton<ThreadManager>), (), (), ())
};

}  // namespace game
