#pragma once
#include <string>

namespace game {

// Where replies of the game server and the steps of a match go when the switches of their senders are on. It
// writes nothing: a developer who follows them fills it in for that time.
struct DebugLogWriter {
    static void LogWrite(const std::string& /*log*/, const std::string& /*name*/, bool /*overWrite*/) {}
};

}  // namespace game
