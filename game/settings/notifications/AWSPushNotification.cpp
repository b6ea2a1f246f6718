#include "game/settings/notifications/AWSPushNotification.h"

#include "engine/core/Register.h"
#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "game/core/DeploymentSettings.h"
#include "game/settings/notifications/PushServices.h"

namespace game::Velmo::Push {

engine::Ptr<AWSPushNotification> AWSPushNotification::instance() {
    static engine::Ptr<AWSPushNotification> found;
    if (!found) found = engine::World::FindFirst<AWSPushNotification>();
    return found;
}

void AWSPushNotification::RegisterDevice(engine::Action<std::string> callback) {
    std::string sender = DeploymentSettings::GetString("pushSender");
    if (sender.empty()) {
        Debug::Log("sender id is null");
        callback("");
        return;
    }
    ThePushServices().Register(
        sender, {this, [this, callback](const std::string& id) { OnRegistered(id, callback); }});
}

void AWSPushNotification::OnRegistered(const std::string& id, const engine::Action<std::string>& callback) {
    if (id.empty()) Debug::LogError("Failed to get the registration id");
    if (id.empty() || DeploymentSettings::GetString("pushIdentityPool").empty()) {
        callback(id);
        return;
    }

    auto finish = [this, id, callback](const PushServices::Endpoint& created) {
        if (!created.error.empty()) Debug::LogError(created.error);
        endpoint = created.id;
        callback(id);
    };
    ThePushServices().CreateEndpoint(DeploymentSettings::GetString("pushApplication"), id, {this, finish});
}

void AWSPushNotification::UnregisterDevice() {
    if (endpoint.empty()) {
        Debug::Log("endpoint arn is null");
        return;
    }
    auto finish = [this] {
        endpoint.clear();
        Debug::Log("Deleted the endpoint. You will not get any new notifications");
    };
    ThePushServices().DeleteEndpoint(endpoint, {this, finish});
}

REGISTER_COMPONENT(AWSPushNotification)

}  // namespace game::Velmo::Push
