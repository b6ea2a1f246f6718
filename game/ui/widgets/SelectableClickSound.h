#pragma once
#include "engine/ui/Pointer.h"
#include "game/core/UISoundType.h"

namespace game {

// The sound of a click on a control that can be used.
class SelectableClickSound : public engine::Component, public engine::PointerClickHandler {
public:
    UISoundType Sound = UISoundType::Tap;
    int SoundPlayID = 0;  // of the last one

    void SetSound(UISoundType sound) { Sound = sound; }

    void OnPointerClick(engine::PointerEvent&) override;

private:
    BOOST_DESCRIBE_CLASS(SelectableClickSound, (engine::Component), (Sound), (), ())
};

}  // namespace game
