#pragma once
#include <functional>
#include <string>
#include <string_view>

// The engine's log. Each call writes one line to the log sink, which is the standard error stream by default.
// Tests and the release version of the game replace the sink.
namespace engine {

enum class LogLevel { Info, Warning, Error };

using LogSink = std::function<void(LogLevel, std::string_view)>;

void Log(LogLevel level, std::string_view text);
inline void LogInfo(std::string_view text) { Log(LogLevel::Info, text); }
inline void LogWarning(std::string_view text) { Log(LogLevel::Warning, text); }
inline void LogError(std::string_view text) { Log(LogLevel::Error, text); }

// Replaces the log sink and returns the previous one. An empty sink restores the default, standard error.
LogSink SetLogSink(LogSink sink);

// Captures all log lines during its lifetime, for tests that check them.
class LogCapture {
public:
    LogCapture();
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    const std::string& Text() const { return text; }  // each line ends with '\n'
    bool Contains(std::string_view part) const { return text.find(part) != std::string::npos; }
    void Clear() { text.clear(); }

private:
    std::string text;
    LogSink previousSink;
};

}  // namespace engine
