/*
 * Runs queued functions on a fixed set of threads that all callers share. Add appends work under
 * the mutex and wakes one thread; Run takes it from the front, so work starts in the order it was
 * added but may finish in another.
 */
#include "engine/core/Workers.h"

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
        // hardware_concurrency returns 0 if the number is unknown, which gives 2 threads; 16 gives
        // 8.
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 8u);
        for (unsigned i = 0; i < count; ++i)
            threads.emplace_back([this] {
                Run();
                SDL_TLSCleanup();  // what the library keeps for each thread that used it
            });
    }
    // All that was begun or waits is done before: somebody may still ask for it.
    ~Pool() {
        {
            std::lock_guard lock(mutex);
            isEnding = true;
        }
        wake.notify_all();
        for (std::thread& thread : threads) thread.join();
    }

    void Add(std::function<void()> work) {
        {
            std::lock_guard lock(mutex);
            waiting.push_back(std::move(work));
        }
        wake.notify_one();
    }

private:
    void Run() {
        for (;;) {
            std::function<void()> work;
            {
                std::unique_lock lock(mutex);
                wake.wait(lock, [this] { return isEnding || !waiting.empty(); });
                // Nothing waiting after the wait means that the pool is ending. Checking the queue
                // instead of isEnding lets the remaining work finish first.
                if (waiting.empty()) return;
                work = std::move(waiting.front());
                waiting.pop_front();
            }
            // Runs without the lock, so other threads can take work meanwhile and the work itself
            // may call Add.
            work();
        }
    }

    std::mutex mutex;
    std::condition_variable wake;
    std::deque<std::function<void()>> waiting;
    bool isEnding = false;
    std::vector<std::thread> threads;
};

Pool& ThePool() {
    static Pool pool;
    return pool;
}

}  // namespace

void Workers::Start() { ThePool(); }
void Workers::Add(std::function<void()> work) { ThePool().Add(std::move(work)); }

}  // namespace engine
