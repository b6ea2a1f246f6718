#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

namespace content {

// Runs a program (no shell) and waits for it; throws when it fails.
void Run(std::vector<std::string> words);

// Does the numbered jobs on all cores. The first error is thrown once all workers have stopped.
void DoAll(std::size_t jobs, const std::function<void(std::size_t)>& job);

// Does a job; what it throws begins with the place where the mistake is.
template <class Job>
auto Naming(const std::string& place, const Job& job) {
    try {
        return job();
    } catch (const std::exception& error) {
        throw std::runtime_error(place + ": " + error.what());
    }
}

}  // namespace content
