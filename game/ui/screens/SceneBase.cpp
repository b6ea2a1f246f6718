#include "game/ui/screens/SceneBase.h"

#include <utility>

#include "engine/core/Prefab.h"
#include "engine/core/RoutineError.h"
#include "engine/core/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/RawImage.h"
#include "game/ui/dialog/Dialog.h"
#include "game/ui/screens/FatalError.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

engine::Routine FadeAway(engine::Ptr<engine::CanvasGroup> picture) {
    co_await MenuDirection::EnterScreenByFade(picture, false);
    engine::Destroy(picture->Object());
}

}  // namespace

void SceneBase::OnCreated() {
    if (!WholeCanvasGroup) WholeCanvasGroup = Get<engine::CanvasGroup>();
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

// Nobody waits for the fades: the player can tap at once, and the next screen gets ready meanwhile.
engine::Routine SceneBase::OnEntranceDirection() {
    if (WholeCanvasGroup) StartRoutine(MenuDirection::EnterScreenByFade(WholeCanvasGroup, true));
    co_return;
}

// What fades is one picture of all that its cameras have shown: faded one by one, what lies behind would
// shine through what covers it.
engine::Routine SceneBase::OnExitDirection() {
    if (!WholeCanvasGroup) co_return;
    std::vector<const engine::Camera*> cameras;
    const glm::ivec2 size = engine::Screen::Size();
    const auto picture = std::make_shared<engine::RenderTexture>("", size.x, size.y);
    for (const auto& camera : engine::Camera::ByDepth()) {
        if (camera->Target || camera->Object()->GetInParents<SceneBase>() != this) continue;
        if (cameras.empty() && camera->Clear != engine::Camera::Clearing::Colour) {
            camera->Clear = engine::Camera::Clearing::Colour;
            camera->Background = {0, 0, 0, 0};
        }
        camera->Target = picture;
        cameras.push_back(camera.Raw());
    }
    if (cameras.empty()) co_return;
    engine::Renderer::DrawNow(cameras);
    SetVisible(false);
    auto scenes = GameSceneManager::Instance();
    auto left = engine::Instantiate<engine::CanvasGroup>("UI/Fade/LeftScreen", scenes->Object());
    left->Object()->GetInChildren<engine::RawImage>()->SetTexture(picture);
    scenes->StartRoutine(FadeAway(left));
}

}  // namespace game
