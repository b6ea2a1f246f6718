#pragma once
#include "engine/draw/MeshRenderer.h"
#include "game/match/tracks/TrackTypes.h"

namespace engine {
class Animator;
}

namespace game {

// The referee's arm, which shows a yellow or red card.
class MatchArmController : public engine::Component {
public:
    engine::Ptr<engine::MeshRenderer> CardRenderer;
    engine::Ptr<engine::Animator> ModelAnimator;

    const engine::Ptr<engine::Animator>& ArmModelAnimator() const { return ModelAnimator; }
    void SetCardColor(MatchCardType type);

    BOOST_DESCRIBE_CLASS(MatchArmController, (engine::Component), (CardRenderer, ModelAnimator), (), ())
};

}  // namespace game
