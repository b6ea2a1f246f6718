#pragma once
#include <functional>
#include <string>
#include <string_view>

// The engine's log: one line per call, to the standard error stream by default. Tests and the game's own
// wrapper put a sink in its place.
namespace engine {

enum class LogLevel { Info, Warning, Error };

using LogSink = std::function<void(LogLevel, std::string_view)>;

void Log(LogLevel level, std::string_view text);
inline void LogInfo(std::string_view text) { Log(LogLevel::Info, text); }
inline void LogWarning(std::string_view text) { Log(LogLevel::Warning, text); }
inline void LogError(std::string_view text) { Log(LogLevel::Error, text); }

// Replaces the sink and returns the one before; an empty sink is the standard error stream.
LogSink SetLogSink(LogSink sink);

// Collects every line while it lives, for tests that check what is reported.
class LogCapture {
public:
    LogCapture();
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    const std::string& Text() const { return text; }  // every line followed by '\n'
    bool Contains(std::string_view part) const { return text.find(part) != std::string::npos; }
    void Clear() { text.clear(); }

private:
    std::string text;
    LogSink before;
};

}  // namespace engine
