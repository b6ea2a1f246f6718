/*
 * Keeps at most one toggle of a group on. Clicks and setters end in ChangeValue, which asks the
 * group before switching a toggle off, and makes the group switch the others off once one is on.
 * Enabling a toggle adds it to the group's list and disabling removes it.
 */
#include "engine/ui/Toggle.h"

#include <algorithm>

#include "engine/core/Register.h"

namespace engine {

bool ToggleGroup::IsAnyOn() const { return ActiveToggle() != nullptr; }

Ptr<Toggle> ToggleGroup::ActiveToggle() const {
    for (const auto& toggle : toggles)
        if (toggle && toggle->IsOn) return toggle;
    return nullptr;
}

void ToggleGroup::SwitchOthersOff(Toggle& activeToggle, bool notify) {
    // Loops over a copy, because OnValueChanged handlers may enable, disable or regroup toggles,
    // which changes the list.
    for (const auto& toggle : std::vector(toggles))
        if (toggle != &activeToggle) toggle->ChangeValue(false, notify);
}

bool ToggleGroup::MaySwitchOff(const Toggle& toggle) const {
    if (AllowSwitchOff) return true;
    auto isAnotherOn = [&toggle](const Ptr<Toggle>& other) { return other != &toggle && other->IsOn; };
    return std::ranges::any_of(toggles, isAnotherOn);
}

void Toggle::ChangeValue(bool value, bool notify) {
    if (IsOn == value) return;
    const bool isGrouped = Group && IsActiveAndEnabled();
    if (!value && isGrouped && !Group->MaySwitchOff(*this)) return;

    // Must be set before SwitchOthersOff: the others may only go off because MaySwitchOff already
    // finds this toggle on.
    IsOn = value;
    ShowMark();
    if (value && isGrouped) Group->SwitchOthersOff(*this, notify);
    if (notify) OnValueChanged(value);
}

void Toggle::SetGroup(const Ptr<ToggleGroup>& group) {
    // OnEnabled passes the current group, so erasing first keeps the toggle from being listed
    // twice.
    if (Group) std::erase(Group->toggles, Ptr<Toggle>(this));
    Group = group;
    if (!Group || !IsActiveAndEnabled()) return;
    Group->toggles.emplace_back(this);
    if (IsOn) Group->SwitchOthersOff(*this, true);
}

void Toggle::OnEnabled() {
    Selectable::OnEnabled();
    ShowMark();
    SetGroup(Group);  // joins the group, which only contains enabled toggles
}

void Toggle::OnDisabled() {
    Selectable::OnDisabled();
    if (Group) std::erase(Group->toggles, Ptr<Toggle>(this));
}

void Toggle::OnPointerClick(PointerEvent&) {
    if (IsActiveAndEnabled() && IsInteractable()) Set(!IsOn);
}

void Toggle::OnFieldsChanged() {
    Selectable::OnFieldsChanged();
    ShowMark();
}

void Toggle::ShowMark() {
    if (Mark) Mark->CrossFade(Color(1, 1, 1, IsOn ? 1 : 0), 0);
}

REGISTER_COMPONENT(ToggleGroup)
REGISTER_COMPONENT(Toggle)

}  // namespace engine
