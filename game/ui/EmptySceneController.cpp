/*
 * Opens a screen that sets up the common header with its own background, and only then runs the
 * start routine of SceneBase.
 */
#include "game/ui/EmptySceneController.h"

#include "engine/core/Register.h"
#include "game/ui/CommonHeaderController.h"

namespace game {

engine::Routine EmptySceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(true, Background, false, true, true,
                                                                        true);
    co_await SceneBase::OnStart();
}

REGISTER_COMPONENT(EmptySceneController)

}  // namespace game
