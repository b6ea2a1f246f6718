/*
 * Copies a label's colour to another label in each frame, starting from the target's own colour if
 * only the opacity may change.
 */
#include "game/ui/widgets/AnimationText.h"

#include "engine/core/Register.h"

namespace game {

void AnimationColorSetter::OnFrame() {
    const engine::Color source = InColorText->GetColor();
    engine::Color color = IsAlphaOnly ? OutColorText->GetColor() : source;
    color.a = source.a;
    OutColorText->SetColor(color);
}

REGISTER_COMPONENT(AnimationColorSetter)
REGISTER_COMPONENT(AnimationTextChange)

}  // namespace game
