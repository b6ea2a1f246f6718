#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Action.h"

namespace game {

// Interface to the client library of a social network. Its functions may call their callbacks immediately, in
// a later frame, or never.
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
    // Requests data of the logged-in user. The path "/me" returns the user's profile.
    virtual void Query(const std::string& path, engine::Action<QueryResult> callback) = 0;
};

// Returns a simulated social network, because there is no client library for this platform. The deployment
// settings determine its behaviour:
// - "socialLogin": the result of a login: "success", "cancelled", "silent" (never calls the callback), or any
//   other value for an error.
// - "socialAccount": the player's profile, as in {"name": "Ann", "id": "123"}.
SocialNetwork& TheSocialNetwork();

}  // namespace game
