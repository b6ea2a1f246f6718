#include "engine/ui/EnterKeyTap.h"

#include "engine/core/Register.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"

namespace engine {

void EnterKeyTap::OnLateFrame() {
    if (!Input::IsPressed(Key::Enter)) return;
    const auto corners = transform().WorldCorners();
    const glm::vec2 center = Canvas::WorldToScreen(Object(), (corners[0] + corners[2]) / 2.0f);
    if (FindReceiver<PointerClickHandler>(PointerSystem::FrontmostAt(center)) != Object()) return;

    constexpr int finger = -1;  // no real finger has a negative number
    Input::TouchDown(finger, center);
    Input::TouchUp(finger, center);
    Input::Consume(Key::Enter);
}

REGISTER_COMPONENT(EnterKeyTap)

}  // namespace engine
