#pragma once
#include "engine/core/Action.h"
#include "engine/core/Component.h"

namespace game {

// Runs a callback at the end of an animation clip. Bind OnAnimationEnd to the OnEnd event of the ClipPlayer.
class AnimatorEventTriggerHander : public engine::Component {
public:
    void Initialze(engine::Action<> onEndCallback) { OnEndCallback = std::move(onEndCallback); }
    void OnAnimationEnd() { OnEndCallback(); }

private:
    engine::Action<> OnEndCallback;

    BOOST_DESCRIBE_CLASS(AnimatorEventTriggerHander, (engine::Component), (OnAnimationEnd), (), ())
};

}  // namespace game
