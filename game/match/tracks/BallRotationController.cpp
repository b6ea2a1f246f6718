#include "game/match/tracks/BallRotationController.h"

#include <glm/geometric.hpp>

#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace game {

// Rotates the ball if it has moved since the last rotation. Small movements add up until they exceed a
// threshold.
void BallRotationController::OnLateFrame() {
    constexpr float minDistance = 0.01f;  // in metres
    constexpr float maxAngle = 1000, anglePerMetre = 50;
    const float distance = glm::distance(OldPosition, transform().Position());
    if (!IsEnabled || distance <= minDistance) return;

    std::uniform_real_distribution<float> angle(0, maxAngle);
    glm::vec3 rotation(0, angle(random), angle(random));
    transform().SetLocalEulerAngles(transform().LocalEulerAngles() +
                                    rotation * engine::Time::Delta() * distance * anglePerMetre);
    OldPosition = transform().Position();
}

REGISTER_COMPONENT(BallRotationController)

}  // namespace game
