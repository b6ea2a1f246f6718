#pragma once
#include <string>

namespace game {

// Receives server replies and match logs if their debug options are enabled. LogWrite is empty on purpose: to
// record the data, implement it temporarily.
struct DebugLogWriter {
    static void LogWrite(const std::string& /*log*/, const std::string& /*name*/, bool /*overWrite*/) {}
};

}  // namespace game
