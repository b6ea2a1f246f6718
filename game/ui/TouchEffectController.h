#pragma once
#include "game/core/Singleton.h"

namespace game {

// Sparks where the player touches.
class TouchEffectController : public Singleton<TouchEffectController> {
public:
    BOOST_DESCRIBE_CLASS(TouchEffectController, (Singleton<TouchEffectController>), (), (), ())
};

}  // namespace game
