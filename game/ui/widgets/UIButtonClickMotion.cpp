#include "game/ui/widgets/UIButtonClickMotion.h"

#include "engine/core/Register.h"

namespace game {

void UIButtonClickMotion::OnCreated() {
    defaultScale = transform().LocalScale();
    control = Get<engine::Selectable>();
}

// Nobody tells a hidden button that the finger has left it.
void UIButtonClickMotion::OnDisabled() { transform().SetLocalScale(defaultScale); }

void UIButtonClickMotion::Scale(glm::vec3 scale) {
    bool isBack = scale == defaultScale;  // also when the press has just switched the control off
    if (isBack || !control || control->IsInteractable()) transform().SetLocalScale(scale);
}

REGISTER_COMPONENT(UIButtonClickMotion)

}  // namespace game
