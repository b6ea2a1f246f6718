#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "engine/anim/Animator.h"
#include "engine/models/SkinnedModel.h"
#include "game/models/SimpleFootballerModelController.h"
#include "tests/game/core/GameFixture.h"

namespace {

constexpr float step = 1 / 60.0f, ground = 0.045f;  // height of the toe joint of a foot on the ground

// Returns the maximum distance in metres that a foot slides on the ground while one motion is blended into
// another.
float Slip(const char* from, const char* to, float mirror) {
    auto man = engine::SceneObject::New("Man");
    man->AddComponent<engine::SkinnedModel>()->Show({engine::Model::Load("FootBaller/Body/body_00002")});
    auto animator = man->AddComponent<engine::Animator>();
    animator->Motions = engine::MotionTable::Load(game::SimpleFootballerModelController::Motions);
    animator->HasRootMotion = true;
    animator->Mirror = mirror;
    animator->Play(from);
    animator->Advance(1);
    while (animator->SecondsUntilInPhase(to) > step) animator->Advance(step);
    animator->Play(to);

    const std::array feet{man->Find("toes_l"), man->Find("toes_r")};
    std::array<std::optional<glm::vec3>, 2> stands;
    float maxSlip = 0;
    for (float time = 0; time < 0.6f; time += step) {
        animator->Advance(step);
        for (std::size_t i = 0; i < feet.size(); ++i) {
            const glm::vec3 position = feet[i]->transform.Position();
            if (position.y > ground)
                stands[i].reset();
            else if (!stands[i])
                stands[i] = position;
            else
                maxSlip = std::max(maxSlip, std::hypot(position.x - stands[i]->x, position.z - stands[i]->z));
        }
    }
    engine::DestroyNow(man);
    return maxSlip;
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
            EXPECT_LT(Slip(from, to, mirror), 0.045f) << from << " to " << to << ", mirrored " << mirror;
}

}  // namespace
