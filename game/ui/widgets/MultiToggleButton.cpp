/*
 * Steps through a list of texts, sprites or both with each click. OnPointerClick picks the next
 * index, SetActive stores it and has Setup display it, and only then is OnValueChanged invoked.
 */
#include "game/ui/widgets/MultiToggleButton.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/ui/Selectable.h"
#include "game/core/TextManager.h"

namespace game {

void MultiToggleButton::SetActive(int index) {
    Active = index;
    Setup();
}

void MultiToggleButton::OnPointerClick(engine::PointerEvent&) {
    auto control = Get<engine::Selectable>();
    const bool isDisabled = control && !(control->IsEnabled() && control->IsInteractable());
    if (isDisabled) return;

    // The longer list sets the cycle. With 3 texts and 2 images, the index runs 0, 1, 2, 0, and at
    // 2 the previous image stays.
    const int count = static_cast<int>(std::max(SourceTextIDs.size(), SourceImages.size()));
    const int next = Active + 1;
    SetActive(next < count ? next : 0);
    OnValueChanged();
}

void MultiToggleButton::Setup() {
    // A negative index becomes a huge unsigned value, so the range checks below reject it.
    auto index = static_cast<std::size_t>(Active);
    if (TargetText && index < SourceTextIDs.size()) {
        const std::string& source = SourceTextIDs[index];
        TargetText->SetText(IsText ? source : TextManager::Instance().GetString(source));
    }
    if (TargetImage && index < SourceImages.size()) {
        TargetImage->SetSprite(SourceImages[index]);
        TargetImage->SetNativeSize();
    }
}

REGISTER_COMPONENT(MultiToggleButton)

}  // namespace game
