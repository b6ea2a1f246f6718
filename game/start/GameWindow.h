#pragma once

namespace game {

// Runs the game in a window. Call the functions in the order of their declaration. The caller can do other
// work in between, such as loading the server settings.
struct GameWindow {
    // Throws if another instance of the game is using the same device folder, which must already be set with
    // SetDeviceFolder. Starts loading the graphics driver on another thread. This takes longer than all other
    // steps, so anything done before the call to Open doesn't delay the start of the game.
    static void Prepare();
    static void StartTitle();  // loads the title screen
    static void Open();        // throws if there is no display
    static void Play();        // returns when the player closes the window
};

}  // namespace game
