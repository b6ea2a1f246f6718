/*
 * Shows the common header with this scene's background first, then waits for the start routine of
 * the base scene.
 */
#include "game/ui/SampleSceneController.h"

#include "engine/core/Register.h"
#include "game/ui/CommonHeaderController.h"

namespace game {

engine::Routine SampleSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(true, Background);
    co_await SceneBase::OnStart();
}

REGISTER_COMPONENT(SampleSceneController)

}  // namespace game
