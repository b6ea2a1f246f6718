#pragma once
#include <string>

#include "engine/core/Action.h"

namespace game {

// What the game asks of the device's messaging and of the cloud that sends notifications through it.
class PushServices {
public:
    struct Endpoint {
        std::string id;
        std::string error;
    };

    virtual ~PushServices() = default;
    // Gives the device's registration id; none when it fails.
    virtual void Register(const std::string& senderIds, engine::Action<std::string> answer) = 0;
    // Signs in anonymously through the identity pool of that region.
    virtual void CreateEndpoint(const std::string& application, const std::string& registrationId,
                                engine::Action<Endpoint> answer) = 0;
    virtual void DeleteEndpoint(const std::string& endpoint, engine::Action<> deleted) = 0;
};

// This device's. There are none here, so it is a stand-in: the deployment setting "pushToken" is the
// registration id; without one the registration fails, and "silent" never answers.
PushServices& ThePushServices();

}  // namespace game
