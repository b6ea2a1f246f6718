#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/core/Action.h"
#include "game/cards/EmblemView.h"

namespace game {

// Animates the score after a goal. The number changes when the animation clip activates HomeScoreChangeObject
// or AwayScoreChangeObject. The emblem of the club that scored sparkles until the clip ends.
class MatchScoreAnimationController : public engine::Component {
public:
    void Play(bool isHome);  // true: the left club has scored; false: the right one

    engine::Action<> UpdateScore;  // called when the displayed score must change

    void OnFrame() override;

private:
    engine::Ptr<engine::ClipPlayer> HomeScoreAnimation, AwayScoreAnimation;
    engine::Ptr<engine::SceneObject> HomeScoreChangeObject, AwayScoreChangeObject;
    engine::Ptr<EmblemView> HomeEmblemView, AwayEmblemView;
    bool IsScoreUpdate = true;  // the displayed score is up to date

    BOOST_DESCRIBE_CLASS(MatchScoreAnimationController, (engine::Component), (), (),
                         (HomeScoreAnimation, AwayScoreAnimation, HomeScoreChangeObject,
                          AwayScoreChangeObject, HomeEmblemView, AwayEmblemView))
};

}  // namespace game
