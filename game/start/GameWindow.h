#pragma once

namespace game {

// Runs the game in a window. The functions must be called in this order. The program can do its own work in
// between, such as loading the server settings.
struct GameWindow {
    // Requires the device folder (see SetDeviceFolder). Throws if another instance of the game is using it.
    // Starts loading the display driver on another thread. This takes longer than all other steps, so work
    // done before the call to Open costs no extra time.
    static void Prepare();
    static void StartTitle();
    static void Open();  // throws if there is no display
    static void Play();  // returns when the player closes the window
};

}  // namespace game
