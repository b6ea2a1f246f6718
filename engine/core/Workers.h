#pragma once
#include <functional>
#include <future>
#include <memory>
#include <type_traits>

namespace engine {

// Threads for short pieces of work beside the frames, such as decoding a picture. They are kept from the
// start on: a new one would have to wait while the system loads a library, the driver above all.
struct Workers {
    static void Start();  // otherwise with the first work
    static void Add(std::function<void()> work);
};

// The result of the work, once a worker has come to it. The work must own all that it uses, or be waited for.
template <class Work>
auto OnWorker(Work work) {
    auto task = std::make_shared<std::packaged_task<std::invoke_result_t<Work>()>>(std::move(work));
    auto result = task->get_future();
    Workers::Add([task] { (*task)(); });
    return result;
}

}  // namespace engine
