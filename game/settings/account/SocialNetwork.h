#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Action.h"

namespace game {

// What the game asks of the social network's client library. Answers may come in any later frame, or never.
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
    virtual void LogIn(const std::vector<std::string>& permissions, engine::Action<LoginResult> answer) = 0;
    virtual void LogOut() = 0;
    virtual void Query(const std::string& path, engine::Action<QueryResult> answer) = 0;
};

// This device's. There is no such library here, so it is a stand-in: the deployment setting "socialLogin"
// says how a login ends ("success", "cancelled", "silent"; anything else is an error), and "socialAccount"
// who has logged in, as {"name": …, "id": …}.
SocialNetwork& TheSocialNetwork();

}  // namespace game
