#pragma once
#include <string>

namespace game {

// Entry point of the developer tools. Their screens are in a separate content folder, which is only added if
// the client is started with this class. Release clients don't contain any of them.
struct DevTools {
    // Starts the game as a debug build, with the debug menu on every screen. If `screen` isn't empty, the
    // screen with this name is opened automatically.
    static void Start(const std::string& contentFolder, const std::string& screen);

    // Command that generates the match scenes from their source files. Empty if it isn't available.
    static inline std::string SceneGenerator;
};

}  // namespace game
