/*
 * Sets up the shared header with this screen's background before the base class's OnStart reveals
 * the screen.
 */
#include "game/ui/screens/SampleSceneController.h"

#include "engine/core/Register.h"
#include "game/ui/screens/CommonHeaderController.h"

namespace game {

engine::Routine SampleSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(true, Background);
    co_await SceneBase::OnStart();
}

REGISTER_COMPONENT(SampleSceneController)

}  // namespace game
