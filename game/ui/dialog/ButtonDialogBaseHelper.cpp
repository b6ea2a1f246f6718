#include "game/ui/dialog/ButtonDialogBaseHelper.h"

#include "engine/core/Register.h"

namespace game {

void ButtonDialogBaseHelper::OnCreated() {
    if (!Buttons.empty()) container = Buttons[0]->Object()->Parent();
}

void ButtonDialogBaseHelper::OnCreatedPrefab(std::string name, engine::Ptr<engine::SceneObject> instance) {
    for (int area = 0; area < 3; ++area)
        if (instance && name == "Button" + std::to_string(area + 1))
            UIButtons[static_cast<std::size_t>(area)] = instance->Get<engine::Button>();
}

REGISTER_COMPONENT(ButtonDialogBaseHelper)

}  // namespace game
