#pragma once
#include "engine/core/Action.h"
#include "engine/core/Component.h"

namespace game::Velmo::Push {

// Registers the device for push notifications: first with the messaging library, which assigns a registration
// ID, then with the cloud service, where an endpoint represents the device. The first step requires the
// deployment setting "pushSender", the second one also "pushIdentityPool".
class AWSPushNotification : public engine::Component {
public:
    static engine::Ptr<AWSPushNotification> instance();  // null if the scene contains no such component

    // Passes the registration ID to `callback`, or an empty string on failure. The ID is never logged.
    void RegisterDevice(engine::Action<std::string> callback);
    void UnregisterDevice();  // deletes the device's endpoint in the cloud

private:
    void OnRegistered(const std::string& registrationId, const engine::Action<std::string>& callback);

    std::string endpoint;  // ID of the device's endpoint; empty if there is none

    BOOST_DESCRIBE_CLASS(AWSPushNotification, (engine::Component), (), (), ())
};

}  // namespace game::Velmo::Push
