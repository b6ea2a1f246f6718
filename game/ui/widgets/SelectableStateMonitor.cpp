/*
 * Derives a single state from several input flags. The pointer and focus callbacks only store
 * flags; OnFrame recomputes the state from them and notifies the subclass, then the listeners, if
 * it differs. Several inputs within one frame therefore cause at most one notification from
 * OnFrame.
 */
#include "game/ui/widgets/SelectableStateMonitor.h"

#include "engine/core/Register.h"
#include "engine/ui/Toggle.h"

namespace game {

SelectableStateMonitor::SelectionState SelectableStateMonitor::CalculateSelectionState() const {
    // The order of the checks sets the priority: a control that is pressed with the pointer over
    // it is Pressed, and one that isn't interactable is Disabled whatever the flags say.
    if (selectable && !(selectable->IsActiveAndEnabled() && selectable->IsInteractable()))
        return SelectionState::Disabled;
    if (Down) return SelectionState::Pressed;
    return Selection || Inside ? SelectionState::Highlighted : SelectionState::Normal;
}

bool SelectableStateMonitor::CalculateToggleIsOn() const {
    auto toggle = selectable.As<engine::Toggle>();
    return toggle && toggle->IsOn;
}

bool SelectableStateMonitor::UpdateState() {
    auto oldState = std::exchange(selectionState, CalculateSelectionState());
    bool wasOn = std::exchange(isToggleOn, CalculateToggleIsOn());
    return oldState != selectionState || wasOn != isToggleOn;
}

void SelectableStateMonitor::NotifyChanged() {
    OnChanged();
    OnValueChanged(engine::Ptr<SelectableStateMonitor>(this));
}

void SelectableStateMonitor::OnCreated() {
    selectable = Get<engine::Selectable>();
    UpdateState();
}

// Calls OnValueChanged if the control is initially disabled, because OnFrame only detects later changes.
void SelectableStateMonitor::OnEnabled() {
    if (selectionState == SelectionState::Disabled) NotifyChanged();
}

// A control that is hidden while pressed doesn't receive OnPointerUp.
void SelectableStateMonitor::OnDisabled() {
    Selection = false;
    Inside = false;
    Down = false;
}

void SelectableStateMonitor::OnFrame() {
    if (UpdateState()) NotifyChanged();
}

REGISTER_COMPONENT(SelectableStateMonitor)

}  // namespace game
