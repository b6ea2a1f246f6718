#include "game/devtools/viewer/MVCameraController_Free.h"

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
        if (PointerSystem::FrontmostAt(turn.position) == Stage) Zoom(turn.amount.y > 0 ? 1 : -1);

    const auto& touches = Input::Touches();
    const glm::vec2 pointer = touches.empty() ? Input::PointerPosition() : touches[0].position;
    const bool isOnStage = PointerSystem::FrontmostAt(pointer) == Stage;
    UpdateDragState(pointer, isOnStage);

    if (touches.size() == 2 && isOnStage)
        ZoomByPinching(glm::distance(touches[0].position, touches[1].position));
    else
        ZoomInterval = 0;
    if (isOnStage) MoveByDragging(pointer);
}

// Determines whether the player is dragging with one finger or with a mouse button. Only drags that have
// started on the stage count.
void MVCameraController_Free::UpdateDragState(glm::vec2 pointer, bool isOnStage) {
    using engine::Input;
    const auto& touches = Input::Touches();
    const bool hasOneTouch = touches.size() == 1;
    const bool isPressed = hasOneTouch && touches[0].phase == engine::Touch::Phase::Began;
    const bool isSecondPressed = Input::IsSecondaryButtonHeld() && !wasSecondButtonHeld;
    wasSecondButtonHeld = Input::IsSecondaryButtonHeld();
    if (isPressed && isOnStage) ResetOnDoubleClick();
    if (isPressed || isSecondPressed) m_MouseOrigin = pointer;

    if (isPressed) IsRotating = isOnStage;
    if (!hasOneTouch) IsRotating = false;
    if (isSecondPressed) IsPanning = isOnStage;
    if (!wasSecondButtonHeld) IsPanning = false;
}

// Rotates or pans the camera. It moves in every frame of a drag, even if the pointer is held still. Its speed
// is proportional to the pointer's distance from the start of the drag.
void MVCameraController_Free::MoveByDragging(glm::vec2 pointer) {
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

// Called for each click. The second click of a double click resets the camera.
void MVCameraController_Free::ResetOnDoubleClick() {
    constexpr double maxInterval = 0.2;  // between the two clicks, in seconds
    const double now = engine::Time::UnscaledNow();
    const bool isDoubleClick = now - lastClickTime <= maxInterval;
    lastClickTime = isDoubleClick ? -1 : now;
    if (!isDoubleClick) return;

    transform().SetLocalPosition(OriginalPosition);
    transform().SetLocalRotation(OriginalRotation);
}

void MVCameraController_Free::Zoom(float steps) {
    constexpr float stepLength = 0.1f;
    transform().SetPosition(transform().Position() + transform().Forward() * (stepLength * steps));
}

// Zooms in by one step per frame while the fingers are further apart than at the start of the gesture, and
// out otherwise, also if they are held still.
void MVCameraController_Free::ZoomByPinching(float fingerDistance) {
    if (ZoomInterval == 0) ZoomInterval = fingerDistance;
    Zoom(fingerDistance > ZoomInterval ? 1 : -1);
}

// Rotates the camera around the world origin.
void MVCameraController_Free::Rotate(float degrees, glm::vec3 axis) {
    const glm::quat turn = glm::angleAxis(glm::radians(degrees), axis);
    transform().SetPosition(turn * transform().Position());
    transform().SetRotation(turn * transform().Rotation());
}

REGISTER_COMPONENT(MVCameraController_Free)

}  // namespace game
