/*
 * Runs external programs as child processes and spreads numbered jobs over threads that draw their
 * indices from one shared counter; both functions block until the work has ended and report
 * failure by exception.
 */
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

    pid_t child = 0;
    int status = 0;
    const bool isStarted =
        posix_spawnp(&child, arguments[0], nullptr, nullptr, arguments.data(), environ) == 0;
    const bool hasEnded = isStarted && waitpid(child, &status, 0) >= 0;
    // The status is 0 only after a normal exit with code 0, so a child killed by a signal also
    // counts as failed.
    if (!hasEnded || status != 0) throw std::runtime_error(command[0] + " failed for " + command.back());
}

void ParallelFor(std::size_t jobCount, const std::function<void(std::size_t)>& job) {
    std::atomic<std::size_t> nextJob = 0;
    auto work = [&] {
        // An exception ends only its own worker; the others go on taking jobs.
        for (std::size_t i = nextJob++; i < jobCount; i = nextJob++) job(i);
    };

    const std::size_t coreCount = std::max(1u, std::thread::hardware_concurrency());
    std::vector<std::future<void>> workers;
    // With 8 cores, 3 jobs start 3 threads.
    for (std::size_t i = 0; i < std::min(jobCount, coreCount); ++i)
        workers.push_back(std::async(std::launch::async, work));

    // Wait for all threads before get() rethrows an error, because they use local variables.
    for (auto& worker : workers) worker.wait();
    for (auto& worker : workers) worker.get();
}

}  // namespace content
