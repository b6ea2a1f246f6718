#pragma once
#include "game/match/tracks/BallPatternController.h"

namespace game {

// The ball track of a match scene. Its movement patterns aren't played in order: each is started by an event
// or by another pattern.
class BallScenePlaybackController : public engine::Component {
public:
    std::vector<BallPatternController> BallPatternControllers;

    void StartPattern(int index);  // index into BallPatternControllers
    bool RunPattern();             // advances the ball by one frame; returns true when the track has ended
    void StopPlay();
    void MirrorSetting();
    const BallPatternController* GetPattern(std::string_view name) const;

private:
    BallPatternController* CurretnPattern = nullptr;

    BOOST_DESCRIBE_CLASS(BallScenePlaybackController, (engine::Component), (BallPatternControllers), (), ())
};

}  // namespace game
