#include "game/match/tracks/MatchArmController.h"

#include "engine/anim/Animator.h"
#include "engine/core/Register.h"
#include "game/ui/design/ColorType.h"

namespace game {

void MatchArmController::SetCardColor(MatchCardType type) {
    engine::Color color = type == MatchCardType::Red ? ColorTypeExtensions::GetColor(ColorType::Match_RedCard)
                          : type == MatchCardType::Yellow
                              ? ColorTypeExtensions::GetColor(ColorType::Match_YellowCard)
                              : engine::Color();
    for (const auto& material : CardRenderer->Materials)
        if (material && material->Name == "mt_card") material->Tint = color;
}

REGISTER_COMPONENT(MatchArmController)

}  // namespace game
