#pragma once
#include <exception>

#include "engine/core/Log.h"
#include "game/core/Format.h"

namespace game {

// Writes messages to the engine's log. Disabled by default. Set isOutputLog to true to log information and
// warnings, and IsRelease to false to log errors.
struct Debug {
    // If true, error dialogs contain technical details, and the game server can be selected.
    static inline bool isDebugBuild = false;
    static inline bool isOutputLog = false;
    static inline bool IsRelease = true;

    template <class... Parts>
    static void Log(const Parts&... parts) {
        if (isOutputLog) engine::LogInfo(Join(parts...));
    }
    template <class... Parts>
    static void LogWarning(const Parts&... parts) {
        if (isOutputLog) engine::LogWarning(Join(parts...));
    }
    template <class... Parts>
    static void LogError(const Parts&... parts) {
        if (!IsRelease) engine::LogError(Join(parts...));
    }
    template <class... Arguments>
    static void LogFormat(std::string_view format, const Arguments&... arguments) {
        if (isOutputLog) engine::LogInfo(Format(format, arguments...));
    }
    template <class... Arguments>
    static void LogWarningFormat(std::string_view format, const Arguments&... arguments) {
        if (isOutputLog) engine::LogWarning(Format(format, arguments...));
    }
    template <class... Arguments>
    static void LogErrorFormat(std::string_view format, const Arguments&... arguments) {
        if (!IsRelease) engine::LogError(Format(format, arguments...));
    }
    static void LogException(const std::exception& error) {
        if (!IsRelease) engine::LogError(error.what());
    }
};

// Enables the game's log and captures its messages while this object exists. For tests.
class DebugLogCapture : public engine::LogCapture {
public:
    DebugLogCapture() {
        Debug::isOutputLog = true;
        Debug::IsRelease = false;
    }
    ~DebugLogCapture() {
        Debug::isOutputLog = wasOutputLog;
        Debug::IsRelease = wasRelease;
    }

private:
    bool wasOutputLog = Debug::isOutputLog, wasRelease = Debug::IsRelease;
};

}  // namespace game
