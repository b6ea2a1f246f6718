#pragma once
#include <array>
#include <vector>

#include "engine/core/Action.h"
#include "engine/ui/Button.h"
#include "game/ui/widgets/ButtonCaller.h"

namespace game {

// The parts of a dialog's frame that has buttons: two areas for its content, and the row of three buttons.
class ButtonDialogBaseHelper : public engine::Component {
public:
    engine::Ptr<engine::SceneObject> DirectArea, DocumentArea;
    std::vector<engine::Ptr<ButtonCaller>> Buttons;        // by area
    std::array<engine::Ptr<engine::Button>, 3> UIButtons;  // by area, once they are made
    engine::Action<int> OnButtonOriginal;                  // the dialog's handler

    const engine::Ptr<engine::SceneObject>& ButtonContainer() const { return container; }

    // Handlers of the buttons and their placeholders.
    void OnButtonSubstitute(int buttonAreaTypeValue) { OnButtonOriginal(buttonAreaTypeValue); }
    void OnCreatedPrefab(std::string name, engine::Ptr<engine::SceneObject> instance);

    void OnCreated() override;

private:
    engine::Ptr<engine::SceneObject> container;  // the row; the placeholders in it don't last

    BOOST_DESCRIBE_CLASS(ButtonDialogBaseHelper, (engine::Component),
                         (DirectArea, DocumentArea, Buttons, OnButtonSubstitute, OnCreatedPrefab), (), ())
};

}  // namespace game
