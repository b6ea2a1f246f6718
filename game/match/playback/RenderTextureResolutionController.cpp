#include "game/match/playback/RenderTextureResolutionController.h"

#include "engine/core/Register.h"
#include "engine/core/Screen.h"
#include "engine/draw/ScreenPicture.h"

namespace game {

void RenderTextureResolutionController::OnCreated() {
    if (IsAwakeSetUp) SetUp();
}

void RenderTextureResolutionController::Initialize(int divisionSize) {
    ResolutionDivisionSize = divisionSize;
    SetUp();
}

// A window that gets another shape would stretch the players.
void RenderTextureResolutionController::OnFrame() {
    if (CameraObject && screen != engine::Screen::Size()) SetUp();
}

void RenderTextureResolutionController::SetUp() {
    screen = engine::Screen::Size();
    glm::ivec2 size = glm::max(glm::ivec2(screen) / ResolutionDivisionSize, 1);
    auto texture = std::make_shared<engine::RenderTexture>("Match", size.x, size.y);
    texture->isPixelated = true;
    Get<engine::Camera>()->Target = texture;
    if (!CameraObject) {  // else it stays, and stays off while the scene is hidden
        CameraObject = engine::SceneObject::New("RenderTextureCamera", Object());
        auto camera = CameraObject->AddComponent<engine::Camera>();
        camera->Layers = 0;
        camera->Depth = CameraDepth;
        CameraObject->AddComponent<engine::ScreenPicture>();
    }
    CameraObject->Get<engine::ScreenPicture>()->Texture = texture;
}

void RenderTextureResolutionController::DebugToggle() { Initialize(ResolutionDivisionSize == 2 ? 1 : 2); }

REGISTER_COMPONENT(RenderTextureResolutionController)

}  // namespace game
