/*
 * Moves a camera around the world origin by dragging, and along its line of sight with the wheel.
 * Two quick clicks restore the pose saved in the first frame.
 */
#include "game/devtools/MVCameraController_Free.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace game {

void MVCameraController_Free::OnFirstFrame() {
    OriginalPosition = SelfCamera->transform().LocalPosition();
    OriginalRotation = SelfCamera->transform().LocalEulerAngles();
}

// Half a turn for a way as long as the screen is high.
void MVCameraController_Free::OnDrag(engine::PointerEvent& event) {
    constexpr float degreesAPixel = 0.25f;
    engine::Transform& eye = SelfCamera->transform();
    const float turn = event.delta.x * degreesAPixel;
    const glm::quat around = engine::FromEulerAngles({0, turn, 0});
    // Turning position and rotation by the same angle makes the camera orbit the vertical axis
    // through the origin. A drag of 100 pixels sideways turns it 25 degrees; 100 pixels vertically
    // shift it by 0.5.
    eye.SetPosition(around * eye.Position() + glm::vec3(0, -event.delta.y * 0.005f, 0));
    eye.SetRotation(around * eye.Rotation());
}

void MVCameraController_Free::OnWheel(engine::PointerEvent& event) {
    engine::Transform& eye = SelfCamera->transform();
    // Only the sign of the wheel movement counts, so each event moves 0.1.
    eye.SetPosition(eye.Position() + eye.Forward() * (event.wheel.y > 0 ? 0.1f : -0.1f));
}

void MVCameraController_Free::OnPointerClick(engine::PointerEvent&) {
    constexpr double pause = 0.2;
    // Unscaled time keeps the double click working at any game speed.
    const double now = engine::Time::UnscaledNow();
    if (now - lastClick <= pause) {
        SelfCamera->transform().SetLocalPosition(OriginalPosition);
        SelfCamera->transform().SetLocalEulerAngles(OriginalRotation);
    }
    lastClick = now;
}

REGISTER_COMPONENT(MVCameraController_Free)

}  // namespace game
