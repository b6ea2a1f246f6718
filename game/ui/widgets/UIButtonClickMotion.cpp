#include "game/ui/widgets/UIButtonClickMotion.h"

#include "engine/core/Register.h"

namespace game {

void UIButtonClickMotion::OnCreated() {
    defaultScale = transform().LocalScale();
    control = Get<engine::Selectable>();
}

// Restores the button's size, because a button that is hidden while pressed doesn't receive OnPointerUp.
void UIButtonClickMotion::OnDisabled() { transform().SetLocalScale(defaultScale); }

void UIButtonClickMotion::Scale(glm::vec3 scale) {
    // Restore the size even if the click has disabled the control. Otherwise, the button would stay small.
    bool isRestoring = scale == defaultScale;
    if (isRestoring || !control || control->IsInteractable()) transform().SetLocalScale(scale);
}

REGISTER_COMPONENT(UIButtonClickMotion)

}  // namespace game
