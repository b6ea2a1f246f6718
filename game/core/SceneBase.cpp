/*
 * Starts a scene's screen at once if the GameManager is initialized, and otherwise keeps the scene
 * inactive until initialization calls back.
 */
#include "game/core/SceneBase.h"

#include "game/core/GameManager.h"

namespace game {

void SceneBase::OnCreated() {
    auto manager = GameManager::Instance();
    if (manager->IsInitialized) {
        StartScreen();
        return;
    }
    Object()->SetActive(false);
    StartScene = Object();
    // The routine runs on the manager, as this scene's object stays inactive until the callback,
    // StartScreen, activates it.
    manager->StartRoutine(manager->Initialize({this, &SceneBase::StartScreen}));
}

void SceneBase::StartScreen() {
    Object()->SetActive(true);
    StartScene = nullptr;
    StartRoutine(OnStart());
}

engine::Routine SceneBase::OnStart() {
    IsReadyScene = true;
    co_return;
}

engine::Routine SceneBase::OnEnd(std::string) { co_return; }
void SceneBase::SetVisible(bool) {}
engine::Routine SceneBase::OnEntranceDirection() { co_return; }
engine::Routine SceneBase::OnExitDirection() { co_return; }

}  // namespace game
