#pragma once
#include "engine/core/Component.h"

namespace game {

// Registers a button as a standard button. When a standard button is pressed, all standard buttons are
// briefly disabled to ignore double taps. Set IsStep for buttons that increase or decrease a number, so every
// tap counts.
class StandardButton : public engine::Component {
public:
    void OnCreated() override;

private:
    bool IsStep = false;

    BOOST_DESCRIBE_CLASS(StandardButton, (engine::Component), (), (), (IsStep))
};

}  // namespace game
