#pragma once

namespace game {

// The game as a program with a window, from its start to its end: the steps in their order. What a program
// needs for itself, such as the settings that lead to a server, it does before and between them.
struct GameWindow {
    // The device's folder is set before. Throws when the game runs on it already. The display's driver, which
    // takes longest, loads on another thread until Open: all that can be done before that costs no time.
    static void Prepare();
    static void StartTitle();
    static void Open();  // throws when there is no display
    static void Play();  // until the player closes it
};

}  // namespace game
