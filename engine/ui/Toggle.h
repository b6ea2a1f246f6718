#pragma once
#include <vector>

#include "engine/ui/Selectable.h"

namespace engine {

class Toggle;

// Toggles of which at most one is on; once one is, one stays on unless AllowSwitchOff.
class ToggleGroup : public Component {
public:
    bool AllowSwitchOff = false;

    bool AnyOn() const;
    Ptr<Toggle> ActiveToggle() const;
    void SetAllOff(bool notify = true);  // also without AllowSwitchOff

    const std::vector<Ptr<Toggle>>& Toggles() const { return toggles; }

private:
    friend class Toggle;
    void SwitchOthersOff(Toggle& on, bool notify);

    std::vector<Ptr<Toggle>> toggles;

    BOOST_DESCRIBE_CLASS(ToggleGroup, (Component), (AllowSwitchOff), (), ())
};

// A control that is on or off. Its handler runs at every real change, also when code makes it; SetSilently
// changes it without. The mark is the graphic that shows while it is on.
class Toggle : public Selectable, public PointerClickHandler {
public:
    bool IsOn = false;  // as content sets it; code calls Set
    Ptr<Graphic> Mark;
    Ptr<ToggleGroup> Group;
    Event<bool> OnValueChanged;

    void Set(bool value) { Change(value, true); }
    void SetSilently(bool value) { Change(value, false); }
    void SetGroup(const Ptr<ToggleGroup>& group);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerClick(PointerEvent& event) override;
    void OnFieldsChanged() override;

private:
    friend class ToggleGroup;
    void Change(bool value, bool notify);
    void ShowMark();

    BOOST_DESCRIBE_CLASS(Toggle, (Selectable), (IsOn, Mark, Group, OnValueChanged, Set), (), ())
};

}  // namespace engine
