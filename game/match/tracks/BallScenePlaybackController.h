#pragma once
#include "game/match/tracks/BallPatternController.h"

namespace game {

// A scene's ball track. Its patterns don't run in order: an event starts one, which may lead on to another.
class BallScenePlaybackController : public engine::Component {
public:
    std::vector<BallPatternController> BallPatternControllers;

    void StartPattern(int index);  // from 0
    bool RunPattern();             // one frame; true when nothing runs any more
    void StopPlay();
    void MirrorSetting();
    const BallPatternController* GetPattern(std::string_view name) const;

private:
    BallPatternController* CurretnPattern = nullptr;

    BOOST_DESCRIBE_CLASS(BallScenePlaybackController, (engine::Component), (BallPatternControllers), (), ())
};

}  // namespace game
