#include "game/match/playback/RenderTextureResolutionController.h"

#include "engine/core/Register.h"
#include "engine/core/Screen.h"
#include "engine/draw/FullscreenTexture.h"

namespace game {

void RenderTextureResolutionController::OnCreated() {
    if (IsAwakeSetUp) SetUp();
}

void RenderTextureResolutionController::Initialize(int divisionSize) {
    ResolutionDivisionSize = divisionSize;
    SetUp();
}

// Recreates the render texture when the window size changes. Otherwise, the image would be distorted.
void RenderTextureResolutionController::OnFrame() {
    if (CameraObject && screenSize != engine::Screen::Size()) SetUp();
}

// Creates a texture for the current screen size and makes the camera render into it.
void RenderTextureResolutionController::SetUp() {
    screenSize = engine::Screen::Size();
    const glm::ivec2 size = glm::max(glm::ivec2(screenSize) / ResolutionDivisionSize, 1);
    auto texture = std::make_shared<engine::RenderTexture>("Match", size.x, size.y);
    texture->isPixelated = true;

    Get<engine::Camera>()->Target = texture;
    if (!CameraObject) CreateScreenCamera();
    CameraObject->Get<engine::FullscreenTexture>()->Texture = texture;
}

// Creates the camera that draws the texture on the screen.
void RenderTextureResolutionController::CreateScreenCamera() {
    CameraObject = engine::SceneObject::New("RenderTextureCamera", Object());
    auto camera = CameraObject->AddComponent<engine::Camera>();
    camera->Layers = 0;
    camera->Depth = CameraDepth;
    CameraObject->AddComponent<engine::FullscreenTexture>();
}

void RenderTextureResolutionController::DebugToggle() { Initialize(ResolutionDivisionSize == 2 ? 1 : 2); }

REGISTER_COMPONENT(RenderTextureResolutionController)

}  // namespace game
