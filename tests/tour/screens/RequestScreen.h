#pragma once
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/ui/Text.h"

// A test screen with a button that sends a request, and a label that displays the result.
class RequestScreen : public engine::Component {
public:
    void OnSend();

    void OnCreated() override;

private:
    engine::Routine Send();

    engine::Ptr<engine::Text> Outcome;

    BOOST_DESCRIBE_CLASS(RequestScreen, (engine::Component), (OnSend), (), (Outcome))
};
