#pragma once
#include "engine/anim/ClipPlayer.h"
#include "game/match/hud/MatchFootballerView.h"

namespace game {

// A substitution: who comes on, and who goes.
class MatchChangeAnimationController : public engine::Component {
public:
    using Info = MatchFootballerInfo;

    void Play(const Info* inFootballer, const Info* outFootballer);
    void FinishPlay();

    bool IsPlaying = false;

    void OnCreated() override { ChangeAnimation->Object()->SetActive(false); }

private:
    engine::Ptr<engine::ClipPlayer> ChangeAnimation;
    engine::Ptr<MatchFootballerView> InFootballer, OutFootballer;

    BOOST_DESCRIBE_CLASS(MatchChangeAnimationController, (engine::Component), (), (),
                         (ChangeAnimation, InFootballer, OutFootballer))
};

}  // namespace game
