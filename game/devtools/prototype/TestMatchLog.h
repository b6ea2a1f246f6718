#pragma once
#include <string>

#include "game/core/Format.h"

namespace game {

// Tells why a match on the device went as it did, in a file below the game's folder.
class TestMatchLog {
public:
    template <class... Parts>
    static void Append(const Parts&... parts) {
        LogString += Join(parts...) + "\n";
    }
    static void CreateLogFile();
    static void OutputLog();  // what came since the last time

    static const std::string& FilePath() { return LogFilePath; }

private:
    static inline std::string LogString, LogFilePath;
};

}  // namespace game
