#pragma once
#include <string>

#include "engine/core/Action.h"

namespace game {

// Interface to push messaging on the device, and to the cloud service that sends the notifications.
class PushServices {
public:
    struct Endpoint {
        std::string id;
        std::string error;
    };

    virtual ~PushServices() = default;
    // Passes the device's registration ID to `callback`, or an empty string on failure.
    virtual void Register(const std::string& senderIds, engine::Action<std::string> callback) = 0;
    // Logs in anonymously through the identity pool, and registers the device with the application.
    virtual void CreateEndpoint(const std::string& application, const std::string& registrationId,
                                engine::Action<Endpoint> callback) = 0;
    virtual void DeleteEndpoint(const std::string& endpoint, engine::Action<> deleted) = 0;
};

// Returns simulated services, because there are none for this platform. The deployment setting "pushToken" is
// the registration ID. If it is missing, registration fails; if it is "silent", the callback is never called.
PushServices& ThePushServices();

}  // namespace game
