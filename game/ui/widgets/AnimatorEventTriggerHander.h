#pragma once
#include "engine/core/Action.h"
#include "engine/core/Component.h"

namespace game {

// Tells code of a clip's end: content binds the clip player's event to OnAnimationEnd.
class AnimatorEventTriggerHander : public engine::Component {
public:
    void Initialze(engine::Action<> onEndCallback) { OnEndCallback = std::move(onEndCallback); }
    void OnAnimationEnd() { OnEndCallback(); }

private:
    engine::Action<> OnEndCallback;

    BOOST_DESCRIBE_CLASS(AnimatorEventTriggerHander, (engine::Component), (OnAnimationEnd), (), ())
};

}  // namespace game
