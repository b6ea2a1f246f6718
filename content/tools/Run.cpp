#include "content/tools/Run.h"

#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <atomic>
#include <future>
#include <stdexcept>
#include <thread>

extern char** environ;

namespace content {

void Run(std::vector<std::string> command) {
    std::vector<char*> arguments;
    for (std::string& argument : command) arguments.push_back(argument.data());
    arguments.push_back(nullptr);
    pid_t child;
    int status = 0;
    if (posix_spawnp(&child, arguments[0], nullptr, nullptr, arguments.data(), environ) != 0 ||
        waitpid(child, &status, 0) < 0 || status != 0)
        throw std::runtime_error(command[0] + " failed for " + command.back());
}

void ParallelFor(std::size_t jobCount, const std::function<void(std::size_t)>& job) {
    std::atomic<std::size_t> next = 0;
    auto work = [&] {
        for (std::size_t i = next++; i < jobCount; i = next++) job(i);
    };
    std::vector<std::future<void>> workers;
    std::size_t cores = std::max(1u, std::thread::hardware_concurrency());
    for (std::size_t i = 0; i < std::min(jobCount, cores); ++i)
        workers.push_back(std::async(std::launch::async, work));
    for (auto& worker : workers) worker.wait();
    for (auto& worker : workers) worker.get();
}

}  // namespace content
