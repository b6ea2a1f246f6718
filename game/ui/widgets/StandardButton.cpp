/*
 * Passes the click event of the button on the same object to ButtonCaller on creation, unless
 * IsStep is set.
 */
#include "game/ui/widgets/StandardButton.h"

#include "engine/core/Register.h"
#include "engine/ui/Button.h"
#include "game/ui/widgets/ButtonCaller.h"

namespace game {

void StandardButton::OnCreated() {
    if (!IsStep)
        ButtonCaller::SetupButton(Object(), ButtonCaller::ButtonType::Non, Get<engine::Button>()->OnClick);
}

REGISTER_COMPONENT(StandardButton)

}  // namespace game
