#pragma once
#include <string>

namespace game {

// The door to the developers' tools. Their screens lie in a folder of their own, which only a client that was
// started with them knows: the others hold nothing that could be opened.
struct DevTools {
    // Starts the game as a debug build, with the debug menu above every screen. It goes on by itself to the
    // screen of that name, if there is one.
    static void Start(const std::string& contentFolder, const std::string& screen);

    // The command that makes the match's scenes from what people wrote, where that is at hand.
    static inline std::string SceneGenerator;
};

}  // namespace game
