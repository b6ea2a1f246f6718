#pragma once
#include "engine/ui/Selectable.h"

namespace engine {

// A button. Raises OnClick when it is clicked or tapped while it is interactable.
class Button : public Selectable, public PointerClickHandler {
public:
    Event<> OnClick;

    void OnPointerClick(PointerEvent&) override {
        if (IsActiveAndEnabled() && IsInteractable()) OnClick();
    }

    BOOST_DESCRIBE_CLASS(Button, (Selectable), (OnClick), (), ())
};

}  // namespace engine
