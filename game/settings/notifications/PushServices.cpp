/*
 * Answers push requests immediately from the deployment settings, without contacting a service.
 */
#include "game/settings/notifications/PushServices.h"

#include "game/core/DeploymentSettings.h"

namespace game {
namespace {

class SimulatedPushServices : public PushServices {
public:
    void Register(const std::string&, engine::Action<std::string> callback) override {
        std::string token = DeploymentSettings::GetString("pushToken");
        // An empty token is passed on too, which callers treat as a failed registration.
        if (token != "silent") callback(token);
    }
    // The registration ID is ignored. The application "game" gets the endpoint "game/endpoint"; an
    // empty one gets an error and no ID.
    void CreateEndpoint(const std::string& application, const std::string&,
                        engine::Action<Endpoint> callback) override {
        if (application.empty())
            callback({.id = "", .error = "no application"});
        else
            callback({.id = application + "/endpoint", .error = ""});
    }
    void DeleteEndpoint(const std::string&, engine::Action<> deleted) override { deleted(); }
};

}  // namespace

PushServices& ThePushServices() {
    static SimulatedPushServices services;
    return services;
}

}  // namespace game
