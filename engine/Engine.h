#pragma once

namespace engine {

// Starts the worker threads and registers input handling and rendering. Call this once, before the first
// frame, and Renderer::DrawFrame at the end of each frame that should be displayed.
void StartEngine();

}  // namespace engine
