#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/ui/CanvasGroup.h"
#include "game/recruit/GachaFootballerCard.h"

namespace game {

// Tells over the picture who has come: his card is written line by line. The rarer he is, the more light
// falls on him.
class GachaFootballerUIController : public engine::Component {
public:
    void FootballerUIPlay(int footballerID);
    void FinishPlay();

    void OnFirstFrame() override { FinishPlay(); }

private:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    engine::Routine StartUIAnimations(int stars);

    engine::Ptr<engine::CanvasGroup> FootballerUI;
    engine::Ptr<GachaFootballerCard> Card;
    std::vector<engine::Ptr<engine::ClipPlayer>> FootballerAnimation;  // the lines, in their order
    std::vector<ObjectPtr> RarityEffect;  // the middle rarities', the highest ones'
    engine::RoutineHandle playing;

    BOOST_DESCRIBE_CLASS(GachaFootballerUIController, (engine::Component), (), (),
                         (FootballerUI, Card, FootballerAnimation, RarityEffect))
};

}  // namespace game
