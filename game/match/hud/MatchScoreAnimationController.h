#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/core/Action.h"

namespace game {

// The score after a goal: its number changes at the moment at which the clip switches an object on.
class MatchScoreAnimationController : public engine::Component {
public:
    void Play(bool isHome);  // the left number

    engine::Action<> UpdateScore;

    void OnFrame() override;

private:
    engine::Ptr<engine::ClipPlayer> HomeScoreAnimation, AwayScoreAnimation;
    engine::Ptr<engine::SceneObject> HomeScoreChangeObject, AwayScoreChangeObject;
    bool IsScoreUpdate = true;

    BOOST_DESCRIBE_CLASS(MatchScoreAnimationController, (engine::Component), (), (),
                         (HomeScoreAnimation, AwayScoreAnimation, HomeScoreChangeObject,
                          AwayScoreChangeObject))
};

}  // namespace game
