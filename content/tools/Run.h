#pragma once
#include <functional>
#include <string>
#include <vector>

namespace content {

// Runs a program (no shell) and waits for it; throws when it fails.
void Run(std::vector<std::string> words);

// Does the numbered jobs on all cores. The first error is thrown once all workers have stopped.
void DoAll(std::size_t jobs, const std::function<void(std::size_t)>& job);

}  // namespace content
