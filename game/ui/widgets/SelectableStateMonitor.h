#pragma once
#include <boost/describe/enum.hpp>

#include "engine/core/Event.h"
#include "engine/ui/Selectable.h"

namespace game {

// Monitors the state of the control on the same object, including the value of a toggle, and reports changes.
class SelectableStateMonitor : public engine::Component,
                               public engine::SelectHandler,
                               public engine::DeselectHandler,
                               public engine::PointerEnterHandler,
                               public engine::PointerExitHandler,
                               public engine::PointerDownHandler,
                               public engine::PointerUpHandler {
public:
    enum class SelectionState { Normal = 0, Highlighted = 1, Pressed = 2, Disabled = 3 };

    engine::Event<engine::Ptr<SelectableStateMonitor>> OnValueChanged;

    const engine::Ptr<engine::Selectable>& Monitor() const { return selectable; }  // the monitored control
    SelectionState CurrentSelectionState() const { return selectionState; }
    bool CurrentToggleIsOn() const { return isToggleOn; }

    bool UpdateState();  // updates the stored state; returns true if it has changed
    SelectionState CalculateSelectionState() const;
    bool CalculateToggleIsOn() const;

    void OnSelect() override { Selection = true; }
    void OnDeselect() override { Selection = false; }
    void OnPointerEnter(engine::PointerEvent&) override { Inside = true; }
    void OnPointerExit(engine::PointerEvent&) override { Inside = false; }
    void OnPointerDown(engine::PointerEvent&) override { Down = true; }
    void OnPointerUp(engine::PointerEvent&) override { Down = false; }

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

protected:
    virtual void OnChanged() {}

private:
    void NotifyChanged();

    engine::Ptr<engine::Selectable> selectable;
    SelectionState selectionState = SelectionState::Normal;
    bool isToggleOn = false;
    // True while the control has the focus, while a pointer is over it, and while it is pressed.
    bool Selection = false, Inside = false, Down = false;

    BOOST_DESCRIBE_CLASS(SelectableStateMonitor, (engine::Component), (OnValueChanged), (), ())
};

}  // namespace game
