#include "game/ui/widgets/FadeObject.h"

#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace game {

void FadeObject::OnCreated() {
    if (FadeImages.empty()) FadeImages = {Get<engine::Image>()};
}

void FadeObject::OnEnabled() {
    elapsed = 0;
    SetValue(0);
}

void FadeObject::OnFrame() {
    if (elapsed >= FadeInTime + FadeOutTime) return;
    elapsed += engine::Time::Delta();
    if (elapsed >= FadeInTime + FadeOutTime) {
        if (IsActiveImage) SetValue(0);
        for (const auto& image : FadeImages) image->Object()->SetActive(false);
    } else {
        SetValue(elapsed < FadeInTime ? elapsed / FadeInTime : 1 - (elapsed - FadeInTime) / FadeOutTime);
    }
}

void FadeObject::SetValue(float alpha) {
    for (const auto& image : FadeImages) {
        engine::Color color = image->GetColor();
        color.a = alpha;
        image->SetColor(color);
    }
}

REGISTER_COMPONENT(FadeObject)

}  // namespace game
