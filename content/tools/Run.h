#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

namespace content {

// Runs a program without a shell and waits for it. Throws if it fails.
void Run(std::vector<std::string> words);

// Runs job(0) to job(jobs - 1) on all cores. Throws the first error after all workers have stopped.
void ParallelFor(std::size_t jobs, const std::function<void(std::size_t)>& job);

// Runs a job and prepends `place`, the location of the mistake, to the message of any exception.
template <class Job>
auto WithErrorContext(const std::string& place, const Job& job) {
    try {
        return job();
    } catch (const std::exception& error) {
        throw std::runtime_error(place + ": " + error.what());
    }
}

}  // namespace content
