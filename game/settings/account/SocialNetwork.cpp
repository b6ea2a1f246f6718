#include "game/settings/account/SocialNetwork.h"

#include "engine/storage/Preferences.h"
#include "game/core/DeploymentSettings.h"

namespace game {
namespace {

class NetworkStandIn : public SocialNetwork {
public:
    void Initialize(engine::Action<> ready) override {
        isInitialized = true;
        ready();
    }
    bool IsInitialized() override { return isInitialized; }
    bool IsLoggedIn() override { return engine::Preferences::GetInt(key) == 1; }

    void LogIn(const std::vector<std::string>&, engine::Action<LoginResult> answer) override {
        std::string end = DeploymentSettings::GetString("socialLogin");
        if (end == "silent") return;
        if (end == "success") engine::Preferences::SetInt(key, 1);
        answer({end == "cancelled", end == "success" || end == "cancelled" ? "" : "no social network"});
    }

    void LogOut() override { engine::Preferences::Delete(key); }

    void Query(const std::string&, engine::Action<QueryResult> answer) override {
        std::string account = DeploymentSettings::GetString("socialAccount");
        answer({account.empty() ? "no account" : "", account});
    }

private:
    static constexpr const char* key = "SocialNetworkSession";  // such libraries keep it on the device
    bool isInitialized = false;
};

}  // namespace

SocialNetwork& TheSocialNetwork() {
    static NetworkStandIn network;
    return network;
}

}  // namespace game
