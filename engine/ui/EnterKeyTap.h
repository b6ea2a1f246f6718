#pragma once
#include <glm/vec2.hpp>

#include "engine/core/Component.h"

namespace engine {

// Lets the Enter key tap the element, unless something covers it or the player is editing a text field. If
// several elements on the screen have this component, only one of them is tapped. The key has no effect until
// the element has been fully visible and at rest for a moment, so players can't press what they haven't seen.
class EnterKeyTap : public Component {
public:
    void OnEnabled() override { restingSeconds = 0; }
    void OnLateFrame() override;

private:
    glm::vec2 lastCenter{0};
    float restingSeconds = 0;

    BOOST_DESCRIBE_CLASS(EnterKeyTap, (Component), (), (), ())
};

}  // namespace engine
