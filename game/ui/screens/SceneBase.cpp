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

// Redirects the cameras of a screen to a texture and renders them. Returns null if the screen has no cameras.
engine::RenderTextureRef RenderToTexture(const SceneBase& screen) {
    const glm::ivec2 size = engine::Screen::Size();
    const auto texture = std::make_shared<engine::RenderTexture>("", size.x, size.y);
    std::vector<const engine::Camera*> cameras;
    for (const auto& camera : engine::Camera::ByDepth()) {
        const bool drawsThisScreen =
            !camera->Target && camera->Object()->GetInParents<SceneBase>() == &screen;
        if (!drawsThisScreen) continue;

        // The first camera must clear the new texture.
        if (cameras.empty() && camera->Clear != engine::Camera::Clearing::Colour) {
            camera->Clear = engine::Camera::Clearing::Colour;
            camera->Background = {0, 0, 0, 0};
        }
        camera->Target = texture;
        cameras.push_back(camera.Raw());
    }
    if (cameras.empty()) return nullptr;
    engine::Renderer::DrawNow(cameras);
    return texture;
}

engine::Routine FadeOutAndDestroy(engine::Ptr<engine::CanvasGroup> snapshot) {
    co_await MenuDirection::EnterScreenByFade(snapshot, false);
    engine::Destroy(snapshot->Object());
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
    engine::OnRoutineError = &SceneBase::ReportFailedStart;
    isStarting = true;
    StartRoutine(RunStart());
}

// Runs OnStart. Reports an error if OnStart neither reveals the screen nor opens a dialog or another screen.
engine::Routine SceneBase::RunStart() {
    auto scenes = GameSceneManager::Instance();
    const int oldChangeCount = scenes->SceneChangeCount();
    co_await OnStart();
    const bool opensOtherScreen = scenes->SceneChangeCount() != oldChangeCount;
    if (!IsReadyScene && !opensOtherScreen && Dialog::DialogObjects.empty()) ReportFailedStart(*this);
    isStarting = false;
}

// Returns to the title if a screen fails to start. Otherwise, the screen would stay hidden. Also called when
// any routine ends with an error; ignores the error unless its owner is a screen that is starting.
void SceneBase::ReportFailedStart(engine::Component& owner) {
    auto* screen = dynamic_cast<SceneBase*>(&owner);
    if (!screen || !screen->isStarting) return;
    screen->isStarting = false;
    FatalError::Report(GameErrorCode::Scene_Start, "scene=" + screen->Object()->name);
}

engine::Routine SceneBase::OnStart() {
    IsReadyScene = true;
    co_return;
}

engine::Routine SceneBase::OnEnd(std::string) { co_return; }

void SceneBase::RunIfIdle(engine::Routine work) {
    if (!IsWorking()) working = StartRoutine(std::move(work));
}

void SceneBase::SetVisible(bool visible) {
    for (const auto& camera : Object()->GetAllInChildren<engine::Camera>(true)) camera->SetEnabled(visible);
}

engine::Routine SceneBase::OnEntranceDirection() {
    if (WholeCanvasGroup) co_await MenuDirection::EnterScreenByFade(WholeCanvasGroup, true);
}

// Replaces the screen with a snapshot, which fades out while the next screen is loading. If the objects faded
// out separately, those behind others would become visible.
engine::Routine SceneBase::OnExitDirection() {
    if (!WholeCanvasGroup) co_return;
    const engine::RenderTextureRef snapshot = RenderToTexture(*this);
    if (!snapshot) co_return;
    SetVisible(false);

    auto scenes = GameSceneManager::Instance();
    auto overlay = engine::Instantiate<engine::CanvasGroup>("UI/Fade/LeftScreen", scenes->Object());
    overlay->Object()->GetInChildren<engine::RawImage>()->SetTexture(snapshot);
    scenes->LeftScreen = overlay->Object();
    scenes->StartRoutine(FadeOutAndDestroy(overlay));
}

}  // namespace game
