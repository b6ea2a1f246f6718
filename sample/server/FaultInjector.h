#pragma once
#include <list>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "game/net/MessageResultCode.h"

namespace sample {

// Holds the faults that the game server injects into its replies, for single requests or for all. They are
// set by commands. Thread-safe.
class FaultInjector {
public:
    struct Fault {
        std::string path;  // for example "user/login"; "*": every request
        std::optional<game::MessageResultCode> code;
        bool isError = false;    // replies with HTTP status 500
        bool isDropped = false;  // closes the connection without handling the request
        bool isLost = false;     // handles the request, but closes the connection without a reply
        double delay = 0;        // seconds
        bool isOnce = false;
        int before = 0;  // number of matching requests to let pass first
    };

    // Parses "answer PATH CODE", "fail PATH", "drop PATH", "lose PATH" or "delay PATH SECONDS". "once" at the
    // end limits it to one request, "once 3" to the third from now on. Returns an error message, or an empty
    // string on success.
    std::string Add(const std::vector<std::string>& words);
    void Clear();

    // Returns the combined faults for a request to this path, and removes those that apply only once.
    Fault Take(const std::string& path);

private:
    std::mutex mutex;
    std::list<Fault> faults;
};

}  // namespace sample
