#pragma once
#include "engine/core/Action.h"
#include "engine/core/Component.h"

namespace game::Velmo::Push {

// Registers the device for push notifications. The services are configured in the deployment settings.
// Without a sender ID, the device gets no registration ID; without an identity pool, no endpoint is created
// in the cloud.
class AWSPushNotification : public engine::Component {
public:
    static engine::Ptr<AWSPushNotification> instance();  // the instance in the scene, or null

    // Passes the registration ID to the callback, or an empty string on failure. The ID is never logged.
    void RegisterDevice(engine::Action<std::string> callback);
    void UnregisterDevice();  // deletes the endpoint

private:
    void OnRegistered(const std::string& id, const engine::Action<std::string>& callback);

    std::string endpoint;

    BOOST_DESCRIBE_CLASS(AWSPushNotification, (engine::Component), (), (), ())
};

}  // namespace game::Velmo::Push
