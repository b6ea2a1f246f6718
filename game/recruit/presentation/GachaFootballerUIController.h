#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/ui/CanvasGroup.h"
#include "game/recruit/GachaFootballerCard.h"

namespace game {

// An overlay that presents a newly recruited footballer. The lines of his card appear one after another. Rare
// footballers get additional light effects.
class GachaFootballerUIController : public engine::Component {
public:
    void FootballerUIPlay(int footballerID);  // presents a footballer
    void FinishPlay();                        // hides the overlay

    void OnFirstFrame() override { FinishPlay(); }

private:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    engine::Routine StartUIAnimations(int stars);
    void ShowRarityEffects(int stars);

    engine::Ptr<engine::CanvasGroup> FootballerUI;
    engine::Ptr<GachaFootballerCard> Card;
    std::vector<engine::Ptr<engine::ClipPlayer>> FootballerAnimation;  // each animates a line of the card
    std::vector<ObjectPtr> RarityEffect;  // [0]: for medium and high rarities, [1]: only for high rarities
    engine::RoutineHandle playing;

    BOOST_DESCRIBE_CLASS(GachaFootballerUIController, (engine::Component), (), (),
                         (FootballerUI, Card, FootballerAnimation, RarityEffect))
};

}  // namespace game
