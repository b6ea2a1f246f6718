/*
 * Records the button's scale on creation and applies DownScale on a press, unless the object's
 * Selectable isn't interactable.
 */
#include "game/ui/widgets/UIButtonClickMotion.h"

#include "engine/core/Register.h"

namespace game {

void UIButtonClickMotion::OnCreated() {
    defaultScale = transform().LocalScale();
    control = Get<engine::Selectable>();
}

void UIButtonClickMotion::OnPointerDown(engine::PointerEvent&) {
    if (!control || control->IsInteractable()) transform().SetLocalScale(DownScale);
}

REGISTER_COMPONENT(UIButtonClickMotion)

}  // namespace game
