/*
 * Simulates a touch at the centre of an element when Enter is pressed. OnLateFrame first updates a
 * rest timer from the element's screen position and opacity, then checks that a click there would
 * reach this very object.
 */
#include "engine/ui/EnterKeyTap.h"

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Pointer.h"

namespace engine {

void EnterKeyTap::OnLateFrame() {
    const auto corners = transform().WorldCorners();
    const glm::vec2 center = Canvas::WorldToScreen(Object(), (corners[0] + corners[2]) / 2.0f);
    const bool isAtRest = center == lastCenter && CanvasGroup::OpacityOf(Object()) == 1;
    restingSeconds = isAtRest ? restingSeconds + Time::UnscaledDelta() : 0;
    lastCenter = center;

    constexpr float minRestingSeconds = 0.4f;
    if (restingSeconds < minRestingSeconds || !Input::IsPressed(Key::Enter)) return;
    if (FindReceiver<PointerClickHandler>(PointerSystem::FrontmostAt(center)) != Object()) return;

    constexpr int finger = -1;  // no real finger has a negative number
    Input::TouchDown(finger, center);
    Input::TouchUp(finger, center);
    // Uses up the key press, so that another element with this component doesn't respond to it
    // too.
    Input::Consume(Key::Enter);
}

REGISTER_COMPONENT(EnterKeyTap)

}  // namespace engine
