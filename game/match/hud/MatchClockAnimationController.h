#pragma once
#include "engine/anim/ClipPlayer.h"

namespace game {

// Animates the clock at the beginning of each highlight, except for the first two, which introduce the match.
class MatchClockAnimationController : public engine::Component {
public:
    static constexpr float AnimationEndTime = 2;  // duration in seconds
    static constexpr int NotPlayNum = 2;          // number of highlights without the animation

    void Play();
    void FinishPlay();

    bool IsPlaying = false;
    float PlayTime = 0;
    int PlayCount = 0;  // number of calls to Play

    void OnFrame() override;

private:
    engine::Ptr<engine::ClipPlayer> ClockAnimation;

    BOOST_DESCRIBE_CLASS(MatchClockAnimationController, (engine::Component), (), (), (ClockAnimation))
};

}  // namespace game
