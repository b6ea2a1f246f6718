/*
 * Finds the parent of the button row and records each button as its placeholder creates it.
 */
#include "game/ui/dialog/ButtonDialogBaseHelper.h"

#include "engine/core/Register.h"

namespace game {

void ButtonDialogBaseHelper::OnCreated() {
    if (!Buttons.empty()) container = Buttons[0]->Object()->Parent();
}

void ButtonDialogBaseHelper::OnCreatedPrefab(std::string name, engine::Ptr<engine::SceneObject> instance) {
    if (!instance) return;
    for (std::size_t area = 0; area < UIButtons.size(); ++area) {
        // Names count from 1 and indexes from 0: "Button3" fills UIButtons[2]. Other names change
        // nothing.
        const std::string placeholderName = "Button" + std::to_string(area + 1);
        if (name == placeholderName) UIButtons[area] = instance->Get<engine::Button>();
    }
}

REGISTER_COMPONENT(ButtonDialogBaseHelper)

}  // namespace game
