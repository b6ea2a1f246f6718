#pragma once

namespace game {

// The game as a program with a window, from its start to its end: the steps in their order. What a program
// needs for itself, such as the settings that lead to a server, it does before and between them.
struct GameWindow {
    // The device's folder is set before. Throws when the game runs on it already.
    static void Begin();
    static void PrepareDisplay();  // and the sound; the driver loads on another thread until Open
    static void StartTitle();
    static void Open();  // throws when there is no display
    static void Play();  // until the player closes it
};

}  // namespace game
