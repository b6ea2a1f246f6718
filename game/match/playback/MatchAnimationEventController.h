#pragma once
#include <string>

#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace game {

// Forwards the animation events of a footballer, or of a separately animated ball, to subscribers.
class MatchAnimationEventController : public engine::Component {
public:
    engine::Event<std::string> BallOutFunction, BallInFunction, EffectInFunction, SoundFunction;

    void BallOutTrigger(std::string triggerID) { BallOutFunction(std::move(triggerID)); }
    void BallInTrigger(std::string triggerID) { BallInFunction(std::move(triggerID)); }
    void EffectTrigger(std::string name) { EffectInFunction(std::move(name)); }
    void SoundTrigger(std::string name) { SoundFunction(std::move(name)); }

    BOOST_DESCRIBE_CLASS(MatchAnimationEventController, (engine::Component),
                         (BallOutTrigger, BallInTrigger, EffectTrigger, SoundTrigger), (), ())
};

}  // namespace game
