#pragma once
#include <optional>
#include <string>
#include <utility>

#include "game/core/Debug.h"

namespace game {

// Collects lines that belong together and writes them as one entry of the log; without a buffer it writes
// each at once.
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
        if (Buffer) Debug::Log(std::exchange(*Buffer, ""));
    }

private:
    std::optional<std::string> Buffer;
};

}  // namespace game
