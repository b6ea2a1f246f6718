#pragma once
#include <exception>

#include "engine/core/Log.h"
#include "game/core/Format.h"

namespace game {

// The game's log, which forwards messages to the engine's log if the flags below allow it. It is off by
// default and then doesn't format any messages. Developer tools switch it on.
struct Debug {
    static inline bool isDebugBuild = false;  // details in error dialogs, choice of the server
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

// Enables and captures the game's log during its lifetime. For tests.
class DebugCapture : public engine::LogCapture {
public:
    DebugCapture() { Debug::isOutputLog = true, Debug::IsRelease = false; }
    ~DebugCapture() { Debug::isOutputLog = outputLog, Debug::IsRelease = release; }

private:
    bool outputLog = Debug::isOutputLog, release = Debug::IsRelease;
};

}  // namespace game
