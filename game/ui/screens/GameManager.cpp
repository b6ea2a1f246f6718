/*
 * Small helpers of the root manager: routines that run a callback after a wait, a switch for the
 * shared header and background, and the way back to the title.
 */
#include "game/ui/screens/GameManager.h"

#include "engine/core/Register.h"
#include "game/ui/screens/CommonBackgroundController.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

engine::Routine GameManager::WaitTime(float seconds, engine::Action<> callback) {
    co_await engine::Seconds(seconds);
    callback();
}

engine::Routine GameManager::RoutineCallback(engine::RoutineHandle task, engine::Action<> callback) {
    co_await task;
    callback();
}

void GameManager::CommonObjectEnabled(bool enabled) {
    CommonHeaderController::Instance()->Object()->SetActive(enabled);
    CommonBackgroundController::Instance()->Object()->SetActive(enabled);
    // The effect has its own visibility, so it is switched together with the background object.
    CommonBackgroundController::Instance()->SetEffectVisible(enabled);
}

engine::Routine GameManager::BackToTitleScene() {
    auto scenes = GameSceneManager::Instance();
    // Does nothing if the title is already the current screen, so it isn't restarted. ChangeScene
    // runs the change in a separate routine, so awaiting this one doesn't wait for the title to
    // appear.
    if (scenes->CurrentSceneName() != GameSceneName::Title)
        scenes->ChangeScene(GameSceneName::Title, nullptr, {.fadeOn = true});
    co_return;
}

REGISTER_COMPONENT(GameManager)

}  // namespace game
