#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

namespace content {

// Runs a program and waits for it to finish. Throws an exception if the program fails. `command` contains the
// program's name and its arguments, which aren't interpreted by a shell.
void Run(std::vector<std::string> command);

// Calls job(0) to job(jobCount - 1) on several threads. If a call throws an exception, rethrows it after all
// threads have finished.
void ParallelFor(std::size_t jobCount, const std::function<void(std::size_t)>& job);

// Calls `job`. If it throws an exception, adds `context`, for example a file name, to the error message.
template <class Job>
auto WithErrorContext(const std::string& context, const Job& job) {
    try {
        return job();
    } catch (const std::exception& error) {
        throw std::runtime_error(context + ": " + error.what());
    }
}

}  // namespace content
