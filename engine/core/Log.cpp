#include "engine/core/Log.h"

#include <cstdio>
#include <mutex>
#include <utility>

namespace engine {
namespace {

// Needed because worker threads also log. The mutex is recursive, so a log sink can call Log.
std::recursive_mutex mutex;
LogSink currentSink;

}  // namespace

void Log(LogLevel level, std::string_view text) {
    std::lock_guard lock(mutex);
    if (currentSink) {
        currentSink(level, text);
        return;
    }

    static constexpr const char* names[] = {"info", "warning", "error"};
    std::fprintf(stderr, "%s: %.*s\n", names[static_cast<int>(level)], static_cast<int>(text.size()),
                 text.data());
}

LogSink SetLogSink(LogSink sink) {
    std::lock_guard lock(mutex);
    return std::exchange(currentSink, std::move(sink));
}

LogCapture::LogCapture() {
    previousSink = SetLogSink([this](LogLevel, std::string_view line) { text.append(line).push_back('\n'); });
}

LogCapture::~LogCapture() { SetLogSink(std::move(previousSink)); }

}  // namespace engine
