#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Button.h"
#include "game/cards/FootballerIcon.h"

namespace game {

// A slot for a footballer on the training screen. Displays his card, or a plus sign if the slot is empty.
class TrainingAddButtonController : public engine::Component {
public:
    void SetFootballerIcon(int userFootballerID);  // 0 clears the slot
    void SetButtonActive(bool isActive) { ParentButtonComponent->SetInteractable(isActive); }

    engine::Event<> OnClickButtonCallback;
    void OnClickButton() { OnClickButtonCallback(); }

private:
    engine::Ptr<game::FootballerIcon> FootballerIcon;
    engine::Ptr<engine::SceneObject> PlusButton;
    engine::Ptr<engine::Button> ParentButtonComponent;

    BOOST_DESCRIBE_CLASS(TrainingAddButtonController, (engine::Component),
                         (OnClickButtonCallback, OnClickButton), (),
                         (FootballerIcon, PlusButton, ParentButtonComponent))
};

}  // namespace game
