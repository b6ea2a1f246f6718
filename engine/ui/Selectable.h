#pragma once
#include <boost/describe/enum.hpp>

#include "engine/core/Color.h"
#include "engine/core/Event.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace engine {

// The tint of a control's graphic in each state.
struct StateColors {
    Color Normal{1, 1, 1};
    Color Highlighted{1, 1, 1};
    Color Pressed{0.588f, 0.588f, 0.588f};
    Color Disabled{0.588f, 0.588f, 0.588f};
    float Multiplier = 1;
    float FadeDuration = 0.1f;

    BOOST_DESCRIBE_CLASS(StateColors, (), (Normal, Highlighted, Pressed, Disabled, Multiplier, FadeDuration),
                         (), ())
};

// Base class of controls that can be touched. Tints a graphic according to the control's state, by default
// the graphic on its own object. Controls are interactable by default.
class Selectable : public Component,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerEnterHandler,
                   public PointerExitHandler,
                   public SelectHandler,
                   public DeselectHandler {
public:
    enum class State { Normal, Highlighted, Pressed, Disabled };

    bool Interactable = true;
    Ptr<Graphic> TargetGraphic;
    StateColors Colors;

    // Returns true if the control itself and all its canvas groups are interactable.
    bool IsInteractable() const;
    void SetInteractable(bool value);
    State CurrentState() const;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;  // updates the tint if a canvas group has enabled or disabled the control
    void OnFieldsChanged() override { FadeToState(); }
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;

private:
    // Tints the graphic according to the current state.
    void ShowState(float fadeDuration);
    void FadeToState() { ShowState(Colors.FadeDuration); }

    bool isPointerDown = false, isPointerInside = false, isSelected = false;
    State displayedState = State::Normal;  // set by ShowState

    BOOST_DESCRIBE_CLASS(Selectable, (Component), (Interactable, TargetGraphic, Colors, SetInteractable), (),
                         ())
};

}  // namespace engine
