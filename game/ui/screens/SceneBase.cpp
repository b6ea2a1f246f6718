#include "game/ui/screens/SceneBase.h"

#include <utility>

#include "engine/core/RoutineError.h"
#include "engine/draw/Camera.h"
#include "game/ui/dialog/Dialog.h"
#include "game/ui/screens/FatalError.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

void SceneBase::OnCreated() {
    if (!WholeCanvasGroup) WholeCanvasGroup = Object()->GetInChildren<engine::CanvasGroup>();
    auto manager = GameManager::Instance();
    if (manager->IsInitialized) {
        StartScreen();
        return;
    }
    Object()->SetActive(false);
    StartScene = Object();
    manager->StartRoutine(manager->Initialize({this, &SceneBase::StartScreen}));
}

void SceneBase::StartScreen() {
    Object()->SetActive(true);
    StartScene = nullptr;
    engine::OnRoutineError = &SceneBase::OnRoutineError;
    isStarting = true;
    StartRoutine(RunStart());
}

// A screen that gives up has led the player elsewhere, or tells him why.
engine::Routine SceneBase::RunStart() {
    auto scenes = GameSceneManager::Instance();
    const int change = scenes->ChangeNumber();
    co_await OnStart();
    if (!IsReadyScene && scenes->ChangeNumber() == change && Dialog::DialogObjects.empty())
        OnRoutineError(*this);
    isStarting = false;
}

// A screen that is only half there would leave the player with nothing to tap.
void SceneBase::OnRoutineError(engine::Component& owner) {
    auto* screen = dynamic_cast<SceneBase*>(&owner);
    if (!screen || !std::exchange(screen->isStarting, false)) return;
    FatalError::Report(GameErrorCode::Scene_Start, "scene=" + screen->Object()->name);
}

engine::Routine SceneBase::OnStart() {
    IsReadyScene = true;
    co_return;
}

engine::Routine SceneBase::OnEnd(std::string) { co_return; }

void SceneBase::Work(engine::Routine work) {
    if (!IsWorking()) working = StartRoutine(std::move(work));
}

void SceneBase::SetVisible(bool visible) {
    for (const auto& camera : Object()->GetAllInChildren<engine::Camera>(true)) camera->SetEnabled(visible);
}

engine::Routine SceneBase::OnEntranceDirection() {
    if (WholeCanvasGroup) co_await MenuDirection::EnterScreenByFade(WholeCanvasGroup, true);
}

engine::Routine SceneBase::OnExitDirection() {
    if (WholeCanvasGroup) co_await MenuDirection::EnterScreenByFade(WholeCanvasGroup, false);
}

}  // namespace game
