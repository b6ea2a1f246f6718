#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/ui/CanvasGroup.h"
#include "game/recruit/GachaFootballerCard.h"

namespace game {

// Overlay that introduces a drawn footballer. The lines of his card appear one after the other. Rare
// footballers have additional light effects.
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
    std::vector<engine::Ptr<engine::ClipPlayer>> FootballerAnimation;  // one for each line of the card
    std::vector<ObjectPtr> RarityEffect;  // medium and high rarities; high rarities only
    engine::RoutineHandle playing;

    BOOST_DESCRIBE_CLASS(GachaFootballerUIController, (engine::Component), (), (),
                         (FootballerUI, Card, FootballerAnimation, RarityEffect))
};

}  // namespace game
