#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/core/Action.h"
#include "game/cards/EmblemView.h"

namespace game {

// The score after a goal: its number changes at the moment at which the clip switches an object on. Until the
// clip ends the scorer's emblem sparkles.
class MatchScoreAnimationController : public engine::Component {
public:
    void Play(bool isHome);  // the left number

    engine::Action<> UpdateScore;

    void OnFrame() override;

private:
    engine::Ptr<engine::ClipPlayer> HomeScoreAnimation, AwayScoreAnimation;
    engine::Ptr<engine::SceneObject> HomeScoreChangeObject, AwayScoreChangeObject;
    engine::Ptr<EmblemView> HomeEmblemView, AwayEmblemView;
    bool IsScoreUpdate = true;

    BOOST_DESCRIBE_CLASS(MatchScoreAnimationController, (engine::Component), (), (),
                         (HomeScoreAnimation, AwayScoreAnimation, HomeScoreChangeObject,
                          AwayScoreChangeObject, HomeEmblemView, AwayEmblemView))
};

}  // namespace game
