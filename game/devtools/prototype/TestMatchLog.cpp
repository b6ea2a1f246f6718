/*
 * Collects the match text that Append buffers and sends it to the debug log and to a file.
 * OutputLog appends to the path chosen by the latest CreateLogFile, so call OutputLog before
 * choosing a new path, or leftover text ends up in the next file.
 */
#include "game/devtools/prototype/TestMatchLog.h"

#include <filesystem>
#include <fstream>

#include "game/core/DateTime.h"
#include "game/core/Debug.h"
#include "game/core/SaveDataUtility.h"

namespace game {

void TestMatchLog::CreateLogFile() {
    const std::string folder = SaveDataUtility::GetSaveBasePath() + "Log/";
    const DateTime now = DateTime::Now();
    // Keeps only the part within the second: 1,234,567 microseconds give 1234, then 234.
    const auto milliseconds = now.UnixMicroseconds() / 1000 % 1000;
    LogFilePath = folder + Join(now.Month(), " _", now.Day(), "_", now.Hour(), "_", now.Minute(), "_",
                                milliseconds, ".txt");

    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (error) Debug::LogError("Match log directory creation error : ", error.message());
    if (!std::ofstream(LogFilePath, std::ios::app))
        Debug::LogError("Match log file creation error : ", LogFilePath);
}

void TestMatchLog::OutputLog() {
    Debug::Log(LogString);
    // Until CreateLogFile has run, the text goes to the debug log only.
    if (!LogFilePath.empty()) {
        std::ofstream file(LogFilePath, std::ios::app);
        file << LogString;
        if (!file) Debug::LogError("Match log file write error : ", LogFilePath);
    }
    LogString.clear();
}

}  // namespace game
