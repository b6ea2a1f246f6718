#pragma once
#include "engine/ui/Pointer.h"
#include "game/core/UISoundType.h"

namespace game {

// Plays a sound when the control on the same object is clicked, unless the control is disabled.
class SelectableClickSound : public engine::Component, public engine::PointerClickHandler {
public:
    UISoundType Sound = UISoundType::Tap;
    int SoundPlayID = 0;  // channel of the most recent sound

    void SetSound(UISoundType sound) { Sound = sound; }

    void OnPointerClick(engine::PointerEvent&) override;

private:
    BOOST_DESCRIBE_CLASS(SelectableClickSound, (engine::Component), (Sound), (), ())
};

}  // namespace game
