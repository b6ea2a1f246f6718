#include "game/match/tracks/BallRotationController.h"

#include <glm/geometric.hpp>

#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace game {

// Small movements add up until they count.
void BallRotationController::OnLateFrame() {
    float way = glm::distance(OldPosition, transform().Position());
    if (!IsEnabled || way <= 0.01f) return;
    std::uniform_real_distribution<float> turn(0, 1000);
    glm::vec3 step(0, turn(chance), turn(chance));
    transform().SetLocalEulerAngles(transform().LocalEulerAngles() +
                                    step * engine::Time::Delta() * way * 50.0f);
    OldPosition = transform().Position();
}

REGISTER_COMPONENT(BallRotationController)

}  // namespace game
