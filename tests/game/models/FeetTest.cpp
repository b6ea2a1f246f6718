#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "engine/anim/Animator.h"
#include "engine/models/SkinnedModel.h"
#include "game/models/SimpleFootballerModelController.h"
#include "tests/game/core/GameFixture.h"

namespace {

constexpr float step = 1 / 60.0f;  // time step in seconds
// Maximum height of the toe joint while the foot is on the ground, in metres.
constexpr float toeHeight = 0.045f;

// Returns the maximum distance in metres that a foot slides on the ground while one motion is blended into
// another.
float MaxSlideDistance(const char* from, const char* to, float mirror) {
    auto footballer = engine::SceneObject::New("Footballer");
    footballer->AddComponent<engine::SkinnedModel>()->Show(
        {engine::Model::Load("FootBaller/Body/body_00002")});

    auto animator = footballer->AddComponent<engine::Animator>();
    animator->Motions = engine::MotionTable::Load(game::SimpleFootballerModelController::Motions);
    animator->HasRootMotion = true;
    animator->Mirror = mirror;

    animator->Play(from);
    animator->Advance(1);
    while (animator->SecondsUntilInPhase(to) > step) animator->Advance(step);
    animator->Play(to);

    const std::array feet{footballer->Find("toes_l"), footballer->Find("toes_r")};
    std::array<std::optional<glm::vec3>, 2> contactPoints;  // where each foot has touched the ground
    float maxDistance = 0;
    for (float time = 0; time < 0.6f; time += step) {
        animator->Advance(step);
        for (std::size_t i = 0; i < feet.size(); ++i) {
            const glm::vec3 position = feet[i]->transform.Position();
            std::optional<glm::vec3>& contact = contactPoints[i];
            if (position.y > toeHeight) {
                contact.reset();
                continue;
            }
            if (!contact) contact = position;
            maxDistance = std::max(maxDistance, std::hypot(position.x - contact->x, position.z - contact->z));
        }
    }

    engine::DestroyNow(footballer);
    return maxDistance;
}

class FeetTest : public GameFixture {};

TEST_F(FeetTest, DontSlideWhileMotionsAreBlended) {
    for (auto [from, to] : {std::pair("walk", "jog"),
                            {"jog", "run"},
                            {"run", "sprint"},
                            {"run", "jog"},
                            {"run", "shot"},
                            {"run", "pass_short"},
                            {"idle", "start"}})
        for (float mirror : {0.0f, 1.0f})
            EXPECT_LT(MaxSlideDistance(from, to, mirror), 0.045f)
                << from << " to " << to << ", mirrored " << mirror;
}

}  // namespace
