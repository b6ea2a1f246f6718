#pragma once

namespace engine {

// Puts the engine's parts into the frame: input, pointer events, drawing. Called once, before the first
// frame, by every program that shows the game.
void StartEngine();

}  // namespace engine
