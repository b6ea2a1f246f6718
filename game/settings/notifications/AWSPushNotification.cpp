/*
 * Registers the device in two steps that are chained by callbacks: the messaging library supplies
 * a registration ID, then the cloud service creates an endpoint for it. The endpoint ID is kept in
 * memory for UnregisterDevice, which needs it to delete the endpoint.
 */
#include "game/settings/notifications/AWSPushNotification.h"

#include "engine/core/Register.h"
#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "game/core/DeploymentSettings.h"
#include "game/settings/notifications/PushServices.h"

namespace game::Velmo::Push {

engine::Ptr<AWSPushNotification> AWSPushNotification::instance() {
    static engine::Ptr<AWSPushNotification> found;
    // The search is repeated on each call until a component is found; after that, the cached
    // pointer is used.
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
    auto onRegistered = [this, callback](const std::string& registrationId) {
        OnRegistered(registrationId, callback);
    };
    ThePushServices().Register(sender, {this, onRegistered});
}

// Creates the device's endpoint in the cloud service, if one is configured.
void AWSPushNotification::OnRegistered(const std::string& registrationId,
                                       const engine::Action<std::string>& callback) {
    if (registrationId.empty()) Debug::LogError("Failed to get the registration id");
    // Without an identity pool, registration ends here and still counts as successful. A failed
    // registration passes on its empty ID.
    if (registrationId.empty() || DeploymentSettings::GetString("pushIdentityPool").empty()) {
        callback(registrationId);
        return;
    }

    auto onCreated = [this, registrationId, callback](const PushServices::Endpoint& newEndpoint) {
        // A failed endpoint is only logged: the caller still gets the registration ID, and
        // `endpoint` keeps its previous value.
        if (newEndpoint.error.empty())
            endpoint = newEndpoint.id;
        else
            Debug::LogError(newEndpoint.error);
        callback(registrationId);
    };
    ThePushServices().CreateEndpoint(DeploymentSettings::GetString("pushApplication"), registrationId,
                                     {this, onCreated});
}

void AWSPushNotification::UnregisterDevice() {
    if (endpoint.empty()) {
        Debug::Log("endpoint arn is null");
        return;
    }
    auto onDeleted = [this] {
        // Cleared only when the deletion is reported, so until then another call would request it
        // again.
        endpoint.clear();
        Debug::Log("Deleted the endpoint. You will not get any new notifications");
    };
    ThePushServices().DeleteEndpoint(endpoint, {this, onDeleted});
}

REGISTER_COMPONENT(AWSPushNotification)

}  // namespace game::Velmo::Push
