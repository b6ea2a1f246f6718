#pragma once
#include <string>

#include "engine/core/Action.h"

namespace game {

// Interface to the device's push messaging library, and to the cloud service that sends push notifications.
class PushServices {
public:
    struct Endpoint {
        std::string id;
        std::string error;
    };

    virtual ~PushServices() = default;
    // Passes the device's registration ID to `callback`, or an empty string on failure.
    virtual void Register(const std::string& senderIds, engine::Action<std::string> callback) = 0;
    // Creates an endpoint for the device in the cloud service, so it can receive the notifications of
    // `application`. The client logs in anonymously through an identity pool.
    virtual void CreateEndpoint(const std::string& application, const std::string& registrationId,
                                engine::Action<Endpoint> callback) = 0;
    virtual void DeleteEndpoint(const std::string& endpoint, engine::Action<> deleted) = 0;
};

// Returns simulated services, because desktop platforms have no push messaging. The deployment setting
// "pushToken" contains the registration ID. To simulate a failed registration, omit it. To simulate a service
// that never responds, set it to "silent".
PushServices& ThePushServices();

}  // namespace game
