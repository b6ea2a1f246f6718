#include "game/ui/widgets/AnimationText.h"

#include "engine/core/Register.h"

namespace game {

void AnimationColorSetter::OnFrame() {
    engine::Color color = InColorText->GetColor();
    if (IsAlphaOnly) {
        float alpha = color.a;
        color = OutColorText->GetColor();
        color.a = alpha;
    }
    OutColorText->SetColor(color);
}

REGISTER_COMPONENT(AnimationColorSetter)
REGISTER_COMPONENT(AnimationTextChange)

}  // namespace game
