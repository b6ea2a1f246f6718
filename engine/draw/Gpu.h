#pragma once

namespace engine {

// Returns true if a GPU renders the frames. Otherwise the CPU does (software rendering), and expensive
// effects should be simplified.
bool HasGpu();

}  // namespace engine
