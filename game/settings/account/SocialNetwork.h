#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Action.h"

namespace game {

// Interface to the social network's client library. Callbacks may be called immediately, in a later frame, or
// never.
class SocialNetwork {
public:
    struct LoginResult {
        bool isCancelled = false;
        std::string error;
    };
    struct QueryResult {
        std::string error;
        std::string json;
    };

    virtual ~SocialNetwork() = default;
    virtual void Initialize(engine::Action<> ready) = 0;
    virtual bool IsInitialized() = 0;
    virtual bool IsLoggedIn() = 0;
    virtual void LogIn(const std::vector<std::string>& permissions, engine::Action<LoginResult> callback) = 0;
    virtual void LogOut() = 0;
    virtual void Query(const std::string& path, engine::Action<QueryResult> callback) = 0;
};

// Returns a simulated social network, because there is no client library for this platform. It is configured
// in the deployment settings. "socialLogin" is the result of a login: "success", "cancelled", "silent" (the
// callback is never called), or any other value for an error. "socialAccount" is the player's profile:
// {"name": …, "id": …}.
SocialNetwork& TheSocialNetwork();

}  // namespace game
