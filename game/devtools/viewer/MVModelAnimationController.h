#pragma once
#include <string>
#include <vector>

#include "engine/anim/Animator.h"

namespace game {

// Plays, pauses and seeks the footballers' animations. All animations loop.
class MVModelAnimationController : public engine::Component {
public:
    std::vector<engine::Ptr<engine::Animator>> AnimatorList;

    void ToggleAnimation(bool isPlaying);
    void SetAnimation(const std::string& name) { SkipAnimation(name, 0); }
    void SkipAnimation(const std::string& name, float normalizedTime);  // from 0 (start) to 1 (end)
    float NormalizedTime() const;                                       // of the current animation

    void OnFrame() override;

private:
    BOOST_DESCRIBE_CLASS(MVModelAnimationController, (engine::Component), (), (), (AnimatorList))
};

}  // namespace game
