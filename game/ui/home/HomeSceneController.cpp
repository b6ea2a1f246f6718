/*
 * Shows the common header with the home background and requests the home sounds before handing
 * over to the base class, whose start is awaited as the last step.
 */
#include "game/ui/home/HomeSceneController.h"

#include "engine/core/Register.h"
#include "engine/resources/Resources.h"
#include "game/core/SoundLoadHelper.h"
#include "game/ui/CommonHeaderController.h"

namespace game {

engine::Routine HomeSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(
        true, engine::Resources::Sprite("Backgrounds/Home"), true, false, true, true);
    SoundLoadHelper::HomeSoundLoad();
    co_await SceneBase::OnStart();
}

REGISTER_COMPONENT(HomeSceneController)

}  // namespace game
