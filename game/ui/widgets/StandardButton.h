#pragma once
#include "engine/core/Component.h"

namespace game {

// Makes a button of the content one of the standard buttons, which all rest for a moment after any press. One
// that steps a number doesn't: every tap counts, however fast they come.
class StandardButton : public engine::Component {
public:
    void OnCreated() override;

private:
    bool IsStep = false;

    BOOST_DESCRIBE_CLASS(StandardButton, (engine::Component), (), (), (IsStep))
};

}  // namespace game
