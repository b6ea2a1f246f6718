#pragma once
#include "engine/anim/ClipPlayer.h"
#include "game/match/hud/MatchFootballerView.h"

namespace game {

// Substitution panel: the footballer who comes on and the one who goes off.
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
