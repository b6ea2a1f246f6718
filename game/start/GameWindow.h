#pragma once

namespace game {

// Runs the game in a window. The functions must be called in this order. The caller can do other work in
// between, such as loading the server settings.
struct GameWindow {
    // Throws if another instance of the game is using the same device folder, which must already be set with
    // SetDeviceFolder. Starts to load the graphics driver on another thread. Since this takes longer than all
    // other steps, anything that is done before the call to Open doesn't delay the start of the game.
    static void Prepare();
    static void StartTitle();  // loads the title screen
    static void Open();        // throws if there is no display
    static void Play();        // returns when the player closes the window
};

}  // namespace game
