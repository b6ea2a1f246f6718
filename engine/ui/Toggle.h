#pragma once
#include <vector>

#include "engine/ui/Selectable.h"

namespace engine {

class Toggle;

// A group of toggles of which at most one is on. Switching one on switches the others off. Unless
// AllowSwitchOff is set, tapping the active toggle doesn't switch it off.
class ToggleGroup : public Component {
public:
    bool AllowSwitchOff = false;

    bool IsAnyOn() const;
    Ptr<Toggle> ActiveToggle() const;  // the toggle that is on, or null

    const std::vector<Ptr<Toggle>>& Toggles() const { return toggles; }

private:
    friend class Toggle;
    void SwitchOthersOff(Toggle& activeToggle, bool notify);
    // Returns false if this is the only toggle that is on, unless AllowSwitchOff is set.
    bool MaySwitchOff(const Toggle& toggle) const;

    std::vector<Ptr<Toggle>> toggles;

    BOOST_DESCRIBE_CLASS(ToggleGroup, (Component), (AllowSwitchOff), (), ())
};

// A control that is either on or off. OnValueChanged is raised whenever the value changes, except by
// SetSilently. `Mark` is the graphic that is visible while the toggle is on.
class Toggle : public Selectable, public PointerClickHandler {
public:
    bool IsOn = false;  // use Set to change it
    Ptr<Graphic> Mark;
    Ptr<ToggleGroup> Group;
    Event<bool> OnValueChanged;

    void Set(bool value) { ChangeValue(value, true); }
    void SetSilently(bool value) { ChangeValue(value, false); }
    void SetGroup(const Ptr<ToggleGroup>& group);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerClick(PointerEvent& event) override;
    void OnFieldsChanged() override;

private:
    friend class ToggleGroup;
    // `notify` determines whether OnValueChanged is raised.
    void ChangeValue(bool value, bool notify);
    void ShowMark();

    BOOST_DESCRIBE_CLASS(Toggle, (Selectable), (IsOn, Mark, Group, OnValueChanged, Set), (), ())
};

}  // namespace engine
