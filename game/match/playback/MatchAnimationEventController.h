#pragma once
#include <string>

#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace game {

// Forwards animation events to subscribers. Belongs to an animated footballer, or to a ball with its own
// animation.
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
