/*
 * Simulates a social network whose answers come from the deployment settings. The login session is
 * a preference, while the initialized flag lives only in the shared object. Callbacks that are
 * called run before the function returns, so callers must be ready for their result at once.
 */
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
    bool IsLoggedIn() override { return engine::Preferences::GetInt(loginPreference) == 1; }

    // Ignores the permissions. A cancelled or failed login leaves an earlier session as it was.
    void LogIn(const std::vector<std::string>&, engine::Action<LoginResult> callback) override {
        const std::string outcome = DeploymentSettings::GetString("socialLogin");
        if (outcome == "silent") return;

        const bool isLoggedIn = outcome == "success";
        // Stored before the callback runs, so the callback already sees IsLoggedIn() return true.
        if (isLoggedIn) engine::Preferences::SetInt(loginPreference, 1);

        const bool isCancelled = outcome == "cancelled";
        // Any unknown value counts as an error: "expired" gives isCancelled = false and error =
        // "no social network".
        const bool hasFailed = !isLoggedIn && !isCancelled;
        callback({.isCancelled = isCancelled, .error = hasFailed ? "no social network" : ""});
    }

    void LogOut() override { engine::Preferences::Delete(loginPreference); }

    void Query(const std::string&, engine::Action<QueryResult> callback) override {
        const std::string profile = DeploymentSettings::GetString("socialAccount");
        callback({.error = profile.empty() ? "no account" : "", .json = profile});
    }

private:
    // Key of the preference that is 1 while the player is logged in.
    static constexpr const char* loginPreference = "SocialNetworkSession";
    bool isInitialized = false;
};

}  // namespace

SocialNetwork& TheSocialNetwork() {
    static SimulatedSocialNetwork network;
    return network;
}

}  // namespace game
