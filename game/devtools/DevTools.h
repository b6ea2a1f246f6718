#pragma once
#include <string>

namespace game {

// Entry point of a client with developer tools. The screens of the tools are in a separate content folder,
// which release clients don't contain.
struct DevTools {
    // Starts the game with debug logging, and with the debug menu on every screen. `contentFolder` contains
    // the screens of the tools. If `screen` isn't empty, opens the screen with this name automatically.
    static void Start(const std::string& contentFolder, const std::string& screen);

    // The shell command that generates the match scenes from their source files. Empty if it isn't available.
    static inline std::string SceneGeneratorCommand;
};

}  // namespace game
