/*
 * Fades a set of images in and out, driven by the time in elapsed. OnEnabled restarts it at zero,
 * and OnFrame derives the opacity from it until both fade times have passed.
 */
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

// Fades the images in, then out, and finally hides them. SetValue sets their opacity.
void FadeObject::OnFrame() {
    const float duration = FadeInTime + FadeOutTime;
    // After the end, nothing happens until OnEnabled resets the time.
    if (elapsed >= duration) return;

    elapsed += engine::Time::Delta();
    if (elapsed < FadeInTime) {
        SetValue(elapsed / FadeInTime);
    } else if (elapsed < duration) {
        // With both times at 1 second, an elapsed time of 1.25 gives an opacity of 0.75.
        SetValue(1 - (elapsed - FadeInTime) / FadeOutTime);
    } else {
        const bool mustResetOpacity = IsActiveImage;
        if (mustResetOpacity) SetValue(0);
        for (const auto& image : FadeImages) image->Object()->SetActive(false);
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
