#pragma once
#include <functional>
#include <future>
#include <memory>
#include <type_traits>

namespace engine {

// Worker threads for short tasks, such as decoding an image. Start them early: creating a thread blocks while
// the system loads a shared library, such as the graphics driver.
struct ThreadPool {
    static void Start();  // optional; without this call, the first task starts the threads
    static void Add(std::function<void()> work);
};

// Runs `work` on a worker thread and returns a future for its result. `work` must own all data that it uses,
// unless the caller waits for the result.
template <class Work>
auto RunOnThreadPool(Work work) {
    auto task = std::make_shared<std::packaged_task<std::invoke_result_t<Work>()>>(std::move(work));
    auto result = task->get_future();
    ThreadPool::Add([task] { (*task)(); });
    return result;
}

}  // namespace engine
