#pragma once
#include <string>
#include <vector>

#include "engine/anim/Animator.h"

namespace game {

// Plays, holds and seeks the motions of figures. What comes to its end begins again.
class MVModelAnimationController : public engine::Component {
public:
    std::vector<engine::Ptr<engine::Animator>> AnimatorList;

    void ToggleAnimation(bool isPlaying);
    void SetAnimation(const std::string& name) { SkipAnimation(name, 0); }
    void SkipAnimation(const std::string& name, float share);  // 0 is its start, 1 its end
    float NormalizedTime() const;                              // where it is now

    void OnFrame() override;

private:
    BOOST_DESCRIBE_CLASS(MVModelAnimationController, (engine::Component), (), (), (AnimatorList))
};

}  // namespace game
