#include "engine/core/ThreadPool.h"

#include <SDL_thread.h>

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {
namespace {

class Pool {
public:
    Pool() {
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 8u);
        for (unsigned i = 0; i < count; ++i) threads.emplace_back([this] { Run(); });
    }
    // Waits until all queued tasks have finished, because other code may still need their results.
    ~Pool() {
        {
            std::lock_guard lock(mutex);
            isEnding = true;
        }
        workAvailable.notify_all();
        for (std::thread& thread : threads) thread.join();
    }

    void Add(std::function<void()> work) {
        {
            std::lock_guard lock(mutex);
            queue.push_back(std::move(work));
        }
        workAvailable.notify_one();
    }

private:
    void Run() {
        while (std::function<void()> work = WaitForWork()) work();
        SDL_TLSCleanup();  // frees SDL's thread-local data
    }

    // Returns the next task, or an empty function when the pool is ending and no tasks are left.
    std::function<void()> WaitForWork() {
        std::unique_lock lock(mutex);
        workAvailable.wait(lock, [this] { return isEnding || !queue.empty(); });
        if (queue.empty()) return nullptr;
        std::function<void()> work = std::move(queue.front());
        queue.pop_front();
        return work;
    }

    std::mutex mutex;
    std::condition_variable workAvailable;
    std::deque<std::function<void()>> queue;
    bool isEnding = false;
    std::vector<std::thread> threads;
};

Pool& ThePool() {
    static Pool pool;
    return pool;
}

}  // namespace

void ThreadPool::Start() { ThePool(); }
void ThreadPool::Add(std::function<void()> work) { ThePool().Add(std::move(work)); }

}  // namespace engine
