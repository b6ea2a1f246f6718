#pragma once
#include "engine/core/Component.h"

namespace engine {

// Lets the Enter key tap the element, unless something covers it or the player is editing a text field. If
// several elements on the screen have this component, only one of them is tapped.
class EnterKeyTap : public Component {
public:
    void OnLateFrame() override;

    BOOST_DESCRIBE_CLASS(EnterKeyTap, (Component), (), (), ())
};

}  // namespace engine
