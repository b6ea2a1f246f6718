#pragma once
#include "engine/ui/Selectable.h"

namespace engine {

// Raises OnClick when the button is clicked or tapped, unless it is disabled.
class Button : public Selectable, public PointerClickHandler {
public:
    Event<> OnClick;

    void OnPointerClick(PointerEvent&) override {
        if (IsActiveAndEnabled() && IsInteractable()) OnClick();
    }

    BOOST_DESCRIBE_CLASS(Button, (Selectable), (OnClick), (), ())
};

}  // namespace engine
