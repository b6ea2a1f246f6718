#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "engine/anim/Animator.h"
#include "engine/models/Figure.h"
#include "game/models/SimpleFootballerModelController.h"
#include "tests/game/core/Stage.h"

namespace {

constexpr float step = 1 / 60.0f, ground = 0.045f;  // so high are the toes of a foot that stands

// How far a foot slips at most while it stands, in metres, from the moment at which one motion follows
// another.
float Slip(const char* from, const char* to, float mirror) {
    auto man = engine::SceneObject::New("Man");
    man->AddComponent<engine::Figure>()->Show({engine::Model::Load("FootBaller/Body/body_00002")});
    auto animator = man->AddComponent<engine::Animator>();
    animator->Motions = engine::MotionTable::Load(game::SimpleFootballerModelController::Motions);
    animator->HasRootMotion = true;
    animator->Mirror = mirror;
    animator->Play(from);
    animator->Advance(1);
    while (animator->SecondsUntilFit(to) > step) animator->Advance(step);
    animator->Play(to);

    const std::array feet{man->Find("toes_l"), man->Find("toes_r")};
    std::array<std::optional<glm::vec3>, 2> stands;
    float most = 0;
    for (float time = 0; time < 0.6f; time += step) {
        animator->Advance(step);
        for (std::size_t i = 0; i < feet.size(); ++i) {
            const glm::vec3 place = feet[i]->transform.Position();
            if (place.y > ground)
                stands[i].reset();
            else if (!stands[i])
                stands[i] = place;
            else
                most = std::max(most, std::hypot(place.x - stands[i]->x, place.z - stands[i]->z));
        }
    }
    engine::DestroyNow(man);
    return most;
}

class FeetTest : public Stage {};

TEST_F(FeetTest, DontSlipWhenOneMotionFollowsAnother) {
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
