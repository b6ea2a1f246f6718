#pragma once

namespace engine {

// Puts input and pointer events into the frame. Called once, before the first frame, by every program that
// plays the game; after each frame that is to be seen it calls Renderer::DrawFrame.
void StartEngine();

}  // namespace engine
