#pragma once
#include <string>
#include <vector>

#include "engine/anim/Animator.h"

namespace game {

// Plays, pauses and seeks the animations of the footballers in the model viewer. All animations loop.
class MVModelAnimationController : public engine::Component {
public:
    std::vector<engine::Ptr<engine::Animator>> AnimatorList;

    void ToggleAnimation(bool isPlaying);  // true: plays the animation, false: pauses it
    void SetAnimation(const std::string& name) { SkipAnimation(name, 0); }
    // Seeks to a position in an animation, from 0 (start) to 1 (end).
    void SkipAnimation(const std::string& name, float normalizedTime);
    float NormalizedTime() const;  // current position in the animation, from 0 (start) to 1 (end)

    void OnFrame() override;

private:
    BOOST_DESCRIBE_CLASS(MVModelAnimationController, (engine::Component), (), (), (AnimatorList))
};

}  // namespace game
