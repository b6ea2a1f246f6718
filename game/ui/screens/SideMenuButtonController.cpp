/*
 * Fills a side menu row with its text, icon and click action, and switches its look between
 * selectable and current.
 */
#include "game/ui/screens/SideMenuButtonController.h"

#include "engine/core/Register.h"

namespace game {

void SideMenuButtonController::Setup(const std::string& text, CommonHeaderController::IconImage iconImage,
                                     engine::Action<> action) {
    SetText(text);
    // Kept because SetButtonActive later picks the sprite for either state from it.
    IconImage = std::move(iconImage);
    Icon->SetSprite(IconImage.GetSprite(true));
    Button->OnClick.Add(std::move(action));
}

void SideMenuButtonController::SetText(const std::string& text) { Text->SetText(text); }

void SideMenuButtonController::SetButtonActive(bool enable) {
    // Switch_Label_On belongs to the disabled row, the one for the current screen.
    ColorType color = enable ? ColorType::Switch_Label : ColorType::Switch_Label_On;
    Icon->SetSprite(IconImage.GetSprite(enable));
    Icon->SetColor(ColorTypeExtensions::GetColor(color));
    Button->SetInteractable(enable);
    BaseImage->SetSprite(enable ? DefaultBaseSprite : SelectedBaseSprite);
    TextSetter->SetFontColor(color);
    TextSetter->Setup();
}

REGISTER_COMPONENT(SideMenuButtonController)

}  // namespace game
