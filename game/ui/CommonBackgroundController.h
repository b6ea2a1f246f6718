#pragma once
#include "game/core/Singleton.h"

namespace game {

// What is seen behind every screen: drifting particles and a full picture.
class CommonBackgroundController : public Singleton<CommonBackgroundController> {
public:
    bool ImageVisible() const { return false; }
    bool InAnimation() const { return false; }
    void ClearBackgroundImage() {}
    void SetEffectVisible(bool visible) { effectVisible = visible; }

private:
    bool effectVisible = false;

    BOOST_DESCRIBE_CLASS(CommonBackgroundController, (Singleton<CommonBackgroundController>), (), (), ())
};

}  // namespace game
