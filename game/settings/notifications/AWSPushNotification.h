#pragma once
#include "engine/core/Action.h"
#include "engine/core/Component.h"

namespace game::Velmo::Push {

// Registers the device for push notifications, as far as the deployment settings name the services: without
// a sender there is no registration id, without an identity pool no endpoint in the cloud.
class AWSPushNotification : public engine::Component {
public:
    static engine::Ptr<AWSPushNotification> instance();  // the one in the scene, if there is one

    // Calls back once: with the registration id, or with none. The id is never logged.
    void RegisterDevice(engine::Action<std::string> callback);
    void UnregisterDevice();  // gives the endpoint up

private:
    void OnRegistered(const std::string& id, const engine::Action<std::string>& callback);

    std::string endpoint;

    BOOST_DESCRIBE_CLASS(AWSPushNotification, (engine::Component), (), (), ())
};

}  // namespace game::Velmo::Push
