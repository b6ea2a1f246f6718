/*
 * Flips the ball's own active flag, then labels the button from the flag's new value.
 */
#include "game/devtools/viewer/MVBallController.h"

#include "engine/core/Register.h"

namespace game {

void MVBallController::ToggleBallDisplay() {
    Ball->SetActive(!IsShown());
    ButtonText->SetText(IsShown() ? "Ball OFF" : "Ball ON");
}

REGISTER_COMPONENT(MVBallController)

}  // namespace game
