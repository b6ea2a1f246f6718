/*
 * Recomputes the camera's field of view and position every frame, so changes of the screen size
 * take effect.
 */
#include "game/models/FigureCamera.h"

#include <cmath>

#include "engine/core/Register.h"
#include "engine/core/Screen.h"
#include "engine/draw/Camera.h"

namespace game {

void FigureCamera::OnFrame() {
    constexpr float distance = 6;
    const float units = engine::Screen::Size().y / engine::Screen::Scale() / engine::Screen::ReferenceSize.y;
    const float seen = Height * units;
    // Half the visible height divided by the distance is the tangent of half the angle.
    Get<engine::Camera>()->FieldOfView = glm::degrees(2 * std::atan(seen / 2 / distance));
    transform().SetLocalPosition(
        {Side / engine::Screen::ReferenceSize.y * Height, Bottom + seen / 2, -distance});
}

REGISTER_COMPONENT(FigureCamera)

}  // namespace game
