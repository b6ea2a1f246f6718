/*
 * Tints the card in the referee's arm by setting the colour of one named material; null materials
 * and those with other names are left as they are.
 */
#include "game/match/tracks/MatchArmController.h"

#include "engine/anim/Animator.h"
#include "engine/core/Register.h"
#include "game/ui/design/ColorType.h"

namespace game {
namespace {

engine::Color ColorOfCard(MatchCardType type) {
    switch (type) {
        case MatchCardType::Red:
            return ColorTypeExtensions::GetColor(ColorType::Match_RedCard);
        case MatchCardType::Yellow:
            return ColorTypeExtensions::GetColor(ColorType::Match_YellowCard);
        case MatchCardType::None:
            break;
    }
    // None, and a value outside the cases above, gives a default-constructed colour, which
    // SetCardColor still writes over the previous tint.
    return engine::Color();
}

}  // namespace

void MatchArmController::SetCardColor(MatchCardType type) {
    const engine::Color color = ColorOfCard(type);
    for (const auto& material : CardRenderer->Materials)
        if (material && material->Name == "mt_card") material->Tint = color;
}

REGISTER_COMPONENT(MatchArmController)

}  // namespace game
