#pragma once
#include <string>

#include "game/core/Format.h"

namespace game {

// Logs all decisions in a simulated match to a file in the application data folder.
class TestMatchLog {
public:
    template <class... Parts>
    static void Append(const Parts&... parts) {
        LogString += Join(parts...) + "\n";
    }
    static void CreateLogFile();
    static void OutputLog();  // writes the buffered text to the log file

    static const std::string& FilePath() { return LogFilePath; }

private:
    static inline std::string LogString, LogFilePath;
};

}  // namespace game
