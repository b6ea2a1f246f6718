#pragma once
#include <string>

namespace game {

// Runs the game in a window. Call the functions in the order of their declaration.
struct GameWindow {
    // Starts loading the graphics driver on another thread, so the caller can do other work before Open. Call
    // SetDeviceFolder first. Throws if another instance of the game is using the device folder.
    static void Prepare();
    static void StartTitle();  // loads the title screen
    static void Open();        // throws if there is no display
    static void Play();        // returns when the player closes the window

    // Prints an error that ends the game. Also shows it in a dialog if the game wasn't started in a terminal.
    static void ReportError(const std::string& message);
};

}  // namespace game
