/*
 * Remembers where the ball was last turned, so that each late frame can measure how far it has
 * moved since then.
 */
#pragma once
#include <random>

#include "engine/core/Component.h"

namespace game {

// Rotates a ball randomly while it moves.
class BallRotationController : public engine::Component {
public:
    bool IsEnabled = true;

    void OnCreated() override { OldPosition = transform().Position(); }
    void OnLateFrame() override;

private:
    glm::vec3 OldPosition{0};
    // Has the default seed, so every ball draws the same sequence of angles.
    std::minstd_rand random;

    BOOST_DESCRIBE_CLASS(BallRotationController, (engine::Component), (IsEnabled), (), ())
};

}  // namespace game
