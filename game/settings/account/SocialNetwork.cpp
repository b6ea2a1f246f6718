#include "game/settings/account/SocialNetwork.h"

#include "engine/storage/Preferences.h"
#include "game/core/DeploymentSettings.h"

namespace game {
namespace {

class SimulatedSocialNetwork : public SocialNetwork {
public:
    void Initialize(engine::Action<> ready) override {
        isInitialized = true;
        ready();
    }
    bool IsInitialized() override { return isInitialized; }
    bool IsLoggedIn() override { return engine::Preferences::GetInt(key) == 1; }

    void LogIn(const std::vector<std::string>&, engine::Action<LoginResult> callback) override {
        const std::string outcome = DeploymentSettings::GetString("socialLogin");
        if (outcome == "silent") return;

        const bool isLoggedIn = outcome == "success";
        if (isLoggedIn) engine::Preferences::SetInt(key, 1);

        const bool isCancelled = outcome == "cancelled";
        const bool hasFailed = !isLoggedIn && !isCancelled;
        callback({.isCancelled = isCancelled, .error = hasFailed ? "no social network" : ""});
    }

    void LogOut() override { engine::Preferences::Delete(key); }

    void Query(const std::string&, engine::Action<QueryResult> callback) override {
        const std::string account = DeploymentSettings::GetString("socialAccount");
        callback({.error = account.empty() ? "no account" : "", .json = account});
    }

private:
    // Key of the preference that is 1 while the player is logged in.
    static constexpr const char* key = "SocialNetworkSession";
    bool isInitialized = false;
};

}  // namespace

SocialNetwork& TheSocialNetwork() {
    static SimulatedSocialNetwork network;
    return network;
}

}  // namespace game
