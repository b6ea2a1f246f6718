#pragma once

namespace engine {

// Starts the worker threads and registers the engine's input handling and painters. Call this once, before
// the first frame, and Renderer::DrawFrame after each frame that is to be displayed.
void StartEngine();

}  // namespace engine
