#pragma once
#include <list>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "game/net/MessageResultCode.h"

namespace sample {

// The failures that the game server simulates when it replies to requests. They are set with commands
// such as "fail user/login once". Thread-safe.
class FaultInjector {
public:
    struct Fault {
        std::string path;  // path of the affected requests, such as "user/login", or "*" for all
        std::optional<game::MessageResultCode> code;
        bool isError = false;      // replies with HTTP status 500
        bool isDropped = false;    // closes the connection without handling the request
        bool isReplyLost = false;  // handles the request, but closes the connection without a reply
        double delay = 0;          // delay of the reply in seconds
        bool isOnce = false;       // the fault is removed after it has affected one request
        int requestsBefore = 0;    // number of matching requests to answer normally before the fault occurs
    };

    // Adds the fault that a command describes, such as "fail user/login once". All commands are listed in
    // sample/SampleWorld.h. Returns an error message, or an empty string on success.
    std::string Add(const std::vector<std::string>& words);
    void Clear();

    // Returns all faults for a request to this path, merged into one. Removes those that only affect one
    // request.
    Fault Take(const std::string& path);

private:
    std::mutex mutex;
    std::list<Fault> faults;
};

}  // namespace sample
