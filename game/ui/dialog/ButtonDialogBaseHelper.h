#pragma once
#include <array>
#include <vector>

#include "engine/core/Action.h"
#include "engine/ui/Button.h"
#include "game/ui/widgets/ButtonCaller.h"

namespace game {

// References to nodes in the frame of a ButtonDialog: two content areas and a row of three buttons.
class ButtonDialogBaseHelper : public engine::Component {
public:
    engine::Ptr<engine::SceneObject> DirectArea, DocumentArea;
    std::vector<engine::Ptr<ButtonCaller>> Buttons;  // placeholders of the buttons, indexed by ButtonAreaType
    // The buttons, indexed by ButtonAreaType. They are null until they have been created.
    std::array<engine::Ptr<engine::Button>, 3> UIButtons;
    engine::Action<int> OnButtonOriginal;  // calls ButtonDialog::OnButton

    const engine::Ptr<engine::SceneObject>& ButtonContainer() const { return container; }

    // Event handlers for a click on a button, and for the creation of a button by its placeholder.
    void OnButtonSubstitute(int buttonAreaTypeValue) { OnButtonOriginal(buttonAreaTypeValue); }
    void OnCreatedPrefab(std::string name, engine::Ptr<engine::SceneObject> instance);

    void OnCreated() override;

private:
    engine::Ptr<engine::SceneObject> container;  // parent of all buttons

    BOOST_DESCRIBE_CLASS(ButtonDialogBaseHelper, (engine::Component),
                         (DirectArea, DocumentArea, Buttons, OnButtonSubstitute, OnCreatedPrefab), (), ())
};

}  // namespace game
