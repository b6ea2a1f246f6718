/*
 * Tracks press, hover and selection in three flags and tints the target graphic with the colour of
 * the resulting state. The event handlers change a flag and fade at once, while OnFrame compares
 * the state with displayedState to catch changes that arrive without an event.
 */
#include "engine/ui/Selectable.h"

#include "engine/core/Register.h"
#include "engine/ui/CanvasGroup.h"

namespace engine {

bool Selectable::IsInteractable() const { return Interactable && CanvasGroup::IsInteractable(Object()); }

void Selectable::SetInteractable(bool value) {
    Interactable = value;
    if (IsActiveAndEnabled()) FadeToState();
}

Selectable::State Selectable::CurrentState() const {
    if (!IsInteractable()) return State::Disabled;
    // A pressed control that the pointer has left is no longer shown as pressed, only as
    // highlighted if it is selected.
    if (isPointerDown && isPointerInside) return State::Pressed;
    return isSelected || isPointerInside ? State::Highlighted : State::Normal;
}

void Selectable::OnCreated() {
    if (!TargetGraphic) TargetGraphic = Get<Graphic>();
}

void Selectable::OnEnabled() { ShowState(0); }

void Selectable::OnDisabled() {
    // Disabled components receive no pointer events, so flags left set would still apply after
    // enabling.
    isPointerDown = false;
    isPointerInside = false;
    isSelected = false;
    if (PointerSystem::Selected() == Object()) PointerSystem::Select(nullptr);
}

void Selectable::OnFrame() {
    if (CurrentState() != displayedState) FadeToState();
}

void Selectable::ShowState(float fadeDuration) {
    // Stored even without a graphic, or OnFrame would find a difference again in the next frame.
    displayedState = CurrentState();
    if (!TargetGraphic) return;

    // The order must match the State enum, whose value is the index.
    const Color colorsByState[] = {Colors.Normal, Colors.Highlighted, Colors.Pressed, Colors.Disabled};
    const Color color = colorsByState[static_cast<int>(displayedState)];
    const float brightness = Colors.Multiplier;
    const Color tint(color.r * brightness, color.g * brightness, color.b * brightness, color.a);
    TargetGraphic->CrossFade(tint, fadeDuration);
}

void Selectable::OnPointerDown(PointerEvent&) {
    if (IsInteractable()) PointerSystem::Select(Object());
    isPointerDown = true;
    FadeToState();
}

void Selectable::OnPointerUp(PointerEvent&) {
    isPointerDown = false;
    FadeToState();
}

void Selectable::OnPointerEnter(PointerEvent&) {
    isPointerInside = true;
    FadeToState();
}

void Selectable::OnPointerExit(PointerEvent&) {
    isPointerInside = false;
    FadeToState();
}

void Selectable::OnSelect() {
    isSelected = true;
    FadeToState();
}

void Selectable::OnDeselect() {
    isSelected = false;
    FadeToState();
}

REGISTER_COMPONENT(Selectable)

}  // namespace engine
