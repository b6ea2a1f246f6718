#pragma once
#include <optional>
#include <string>

#include "game/core/Debug.h"

namespace game {

// Collects lines and writes them to the log as a single entry when Flush is called. If `dump` is false, each
// line is immediately written as a separate entry.
class DumpLog {
public:
    explicit DumpLog(bool dump = true) {
        if (dump) Buffer.emplace();
    }

    template <class T>
    void Append(const T& message) {
        if (Buffer)
            *Buffer += Join(message, "\n");
        else
            Debug::Log(message);
    }
    void Flush() {
        if (!Buffer) return;
        Debug::Log(*Buffer);
        Buffer->clear();
    }

private:
    std::optional<std::string> Buffer;
};

}  // namespace game
