/*
 * Hands jobs to the engine's thread pool and brings their results back through a locked queue that
 * the main thread empties once per frame. Jobs are kept in a list, whose elements never move,
 * because workers hold references to them.
 */
#include "game/core/ThreadManager.h"

#include <chrono>
#include <thread>

#include "engine/core/Loop.h"
#include "engine/core/Register.h"
#include "engine/core/ThreadPool.h"

namespace game {

void ThreadManager::Run(std::function<void()> threadFunc, std::function<void(bool)> endCallback) {
    while (threadCount >= MaxThreadCount) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // The worker lowers this count itself. If Finish did, the wait above would never end, because
    // it blocks the main thread that runs Finish.
    ++threadCount;

    Job& job = jobs.emplace_back();
    job.work = std::move(threadFunc);
    job.onEnd = std::move(endCallback);
    job.future = engine::RunOnThreadPool([this, &job] { RunJob(job); });
}

void ThreadManager::RunJob(Job& job) {
    try {
        job.work();
        job.succeeded = true;
    } catch (const std::exception& error) {
        Debug::LogError("A job on a worker thread failed: ", error.what());
    }
    RunOnMainThread([this, &job] { Finish(job); });
    --threadCount;
}

void ThreadManager::Finish(Job& job) {
    job.future.wait();  // don't delete the job before its worker thread has returned from RunJob
    const std::function<void(bool)> onEnd = std::move(job.onEnd);
    const bool succeeded = job.succeeded;
    jobs.remove_if([&](const Job& listed) { return &listed == &job; });
    if (onEnd) onEnd(succeeded);
}

void ThreadManager::RunOnMainThread(std::function<void()> safeFunc) {
    std::lock_guard lock(mutex);
    SafeFuncQueue.push_back(std::move(safeFunc));
}

void ThreadManager::OnFrame() {
    std::vector<std::function<void()>> work;
    {
        // Swapping lets the functions run without the lock, so they can call RunOnMainThread
        // without a deadlock. Such work waits for the next frame.
        std::lock_guard lock(mutex);
        work.swap(SafeFuncQueue);
    }
    for (const auto& function : work) engine::RunCatchingErrors("A callback on the main thread", function);
}

void ThreadManager::OnDestroyed() {
    // Workers use this object and their jobs, so they must return first. Callbacks that are still
    // pending are dropped.
    for (Job& job : jobs) job.future.wait();
    jobs.clear();
    SafeFuncQueue.clear();
}

REGISTER_COMPONENT(ThreadManager)

}  // namespace game
