#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Pointer.h"

namespace game {

// Invokes events when a finger enters the area of this object, and when it leaves the area or is lifted.
class PointerArea : public engine::Component,
                    public engine::PointerEnterHandler,
                    public engine::PointerExitHandler {
public:
    engine::Event<> OnEnter, OnExit;

    void OnPointerEnter(engine::PointerEvent&) override { OnEnter(); }
    void OnPointerExit(engine::PointerEvent&) override { OnExit(); }

private:
    BOOST_DESCRIBE_CLASS(PointerArea, (engine::Component), (OnEnter, OnExit), (), ())
};

}  // namespace game
