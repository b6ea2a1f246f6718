#include "engine/ui/Selectable.h"

#include "engine/core/Register.h"
#include "engine/ui/CanvasGroup.h"

namespace engine {

bool Selectable::IsInteractable() const { return Interactable && CanvasGroup::IsInteractable(Object()); }

void Selectable::SetInteractable(bool value) {
    Interactable = value;
    if (IsActiveAndEnabled()) ShowState(false);
}

Selectable::State Selectable::CurrentState() const {
    if (!IsInteractable()) return State::Disabled;
    if (isPointerDown && isPointerInside) return State::Pressed;
    return isSelected || isPointerInside ? State::Highlighted : State::Normal;
}

void Selectable::OnCreated() {
    if (!TargetGraphic) TargetGraphic = Get<Graphic>();
}

void Selectable::OnEnabled() { ShowState(true); }

void Selectable::OnDisabled() {
    isPointerDown = false;
    isPointerInside = false;
    isSelected = false;
    if (PointerSystem::Selected() == Object()) PointerSystem::Select(nullptr);
}

void Selectable::OnFrame() {
    if (CurrentState() != displayedState) ShowState(false);
}

void Selectable::ShowState(bool instant) {
    displayedState = CurrentState();
    if (!TargetGraphic) return;

    const Color colors[] = {Colors.Normal, Colors.Highlighted, Colors.Pressed, Colors.Disabled};
    const Color color = colors[static_cast<int>(displayedState)];
    const float brightness = Colors.Multiplier;
    const Color tint(color.r * brightness, color.g * brightness, color.b * brightness, color.a);
    TargetGraphic->CrossFade(tint, instant ? 0 : Colors.FadeDuration);
}

void Selectable::OnPointerDown(PointerEvent&) {
    if (IsInteractable()) PointerSystem::Select(Object());
    isPointerDown = true;
    ShowState(false);
}

void Selectable::OnPointerUp(PointerEvent&) {
    isPointerDown = false;
    ShowState(false);
}

void Selectable::OnPointerEnter(PointerEvent&) {
    isPointerInside = true;
    ShowState(false);
}

void Selectable::OnPointerExit(PointerEvent&) {
    isPointerInside = false;
    ShowState(false);
}

void Selectable::OnSelect() {
    isSelected = true;
    ShowState(false);
}

void Selectable::OnDeselect() {
    isSelected = false;
    ShowState(false);
}

REGISTER_COMPONENT(Selectable)

}  // namespace engine
