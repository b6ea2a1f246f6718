#pragma once
#include <list>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "game/net/MessageResultCode.h"

namespace sample {

// How the game server misbehaves on command, request by request.
class Behaviour {
public:
    struct Fault {
        std::string path;  // "user/login", "*" for every request
        std::optional<game::MessageResultCode> code;
        bool isError = false;    // HTTP 500
        bool isDropped = false;  // the connection ends without a reply
        bool isLost = false;     // the same after the request was carried out
        double delay = 0;        // seconds
        bool isOnce = false;
        int before = 0;  // so many such requests go well first
    };

    // "answer PATH CODE", "fail PATH", "drop PATH", "lose PATH" and "delay PATH SECONDS", each with "once"
    // behind it or not; "once 3" is the third such request from now on. Empty when it was understood,
    // otherwise what is wrong.
    std::string Add(const std::vector<std::string>& words);
    void Clear();

    // Everything that is to happen to a request to that path.
    Fault Take(const std::string& path);

private:
    std::mutex mutex;
    std::list<Fault> faults;
};

}  // namespace sample
