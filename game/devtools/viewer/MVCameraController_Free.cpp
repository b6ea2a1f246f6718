#include "game/devtools/viewer/MVCameraController_Free.h"

#include <cmath>

#include "engine/core/Register.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/Pointer.h"

namespace game {

void MVCameraController_Free::OnCreated() {
    OriginalPosition = transform().LocalPosition();
    OriginalRotation = transform().LocalRotation();
}

void MVCameraController_Free::OnFrame() {
    using engine::Input, engine::PointerSystem;
    if (!Get<engine::Camera>()->IsActiveAndEnabled()) return;

    for (const auto& turn : Input::WheelTurns())
        if (PointerSystem::Hit(turn.position) == Stage) Zoom(turn.amount.y > 0 ? 1 : -1);

    const auto& touches = Input::Touches();
    const glm::vec2 pointer = touches.empty() ? Input::PointerPosition() : touches[0].position;
    const bool isOnStage = PointerSystem::Hit(pointer) == Stage;
    TrackDrags(pointer, isOnStage);

    if (touches.size() == 2 && isOnStage)
        Pinch(glm::distance(touches[0].position, touches[1].position));
    else
        ZoomInterval = 0;
    if (isOnStage) Drag(pointer);
}

// Determines whether the player is dragging with one finger or with a mouse button. Only drags that have
// started on the stage count.
void MVCameraController_Free::TrackDrags(glm::vec2 pointer, bool isOnStage) {
    using engine::Input;
    const auto& touches = Input::Touches();
    const bool hasOneTouch = touches.size() == 1;
    const bool isPressed = hasOneTouch && touches[0].phase == engine::Touch::Phase::Began;
    const bool isSecondPressed = Input::IsSecondaryButtonHeld() && !wasSecondButtonHeld;
    wasSecondButtonHeld = Input::IsSecondaryButtonHeld();
    if (isPressed && isOnStage) Click();
    if (isPressed || isSecondPressed) m_MouseOrigin = pointer;

    if (isPressed) IsRotating = isOnStage;
    if (!hasOneTouch) IsRotating = false;
    if (isSecondPressed) IsPanning = isOnStage;
    if (!wasSecondButtonHeld) IsPanning = false;
}

// Rotates or pans the camera. It moves in every frame of a drag, even if the pointer is held still. Its speed
// is proportional to the pointer's distance from the start of the drag.
void MVCameraController_Free::Drag(glm::vec2 pointer) {
    // The speeds at a distance of one screen width or height: m_TurnSpeed in degrees per frame, m_PanSpeed in
    // world units per frame.
    constexpr float m_TurnSpeed = 16, m_PanSpeed = 0.2f;
    const glm::vec2 offset = (pointer - m_MouseOrigin) / engine::Screen::Size();
    if (IsRotating) {
        Rotate(-offset.y * m_TurnSpeed, transform().Right());
        Rotate(offset.x * m_TurnSpeed, {0, 1, 0});
    }
    if (IsPanning)
        transform().SetPosition(transform().Position() -
                                transform().Rotation() * glm::vec3(offset * m_PanSpeed, 0));
}

void MVCameraController_Free::Click() {
    constexpr double maxInterval = 0.2;
    const double now = engine::Time::UnscaledNow();
    const bool isDouble = now - lastClick <= maxInterval;
    lastClick = isDouble ? -1 : now;
    if (!isDouble) return;

    transform().SetLocalPosition(OriginalPosition);
    transform().SetLocalRotation(OriginalRotation);
}

void MVCameraController_Free::Zoom(float steps) {
    transform().SetPosition(transform().Position() + transform().Forward() * (0.1f * steps));
}

// Zooms in by one step per frame while the fingers are further apart than at the start of the gesture, and
// out while they are closer together.
void MVCameraController_Free::Pinch(float distance) {
    if (ZoomInterval == 0) ZoomInterval = distance;
    const float offset = distance - ZoomInterval;
    if (std::abs(offset) > engine::PointerSystem::DragThreshold()) Zoom(offset > 0 ? 1 : -1);
}

void MVCameraController_Free::Rotate(float degrees, glm::vec3 axis) {
    const glm::quat turn = glm::angleAxis(glm::radians(degrees), axis);
    transform().SetPosition(turn * transform().Position());
    transform().SetRotation(turn * transform().Rotation());
}

REGISTER_COMPONENT(MVCameraController_Free)

}  // namespace game
