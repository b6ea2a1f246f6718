#include "game/footballers/FootballerFigure.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Register.h"
#include "engine/core/RenderLayers.h"
#include "game/ui/design/CameraSetter.h"

namespace game {

static constexpr float cameraDistance = 6;  // in world units

void FootballerFigure::Show(FootballerAppearance look) {
    Clear();
    loading = StartRoutine(Load(std::move(look)));
}

engine::Routine FootballerFigure::Load(FootballerAppearance look) {
    co_await engine::Until([this] { return static_cast<bool>(models); });
    constexpr glm::vec3 towardsCamera{0, 172, 0};  // 180 degrees would be a frontal view
    co_await models->Load(std::move(look), {.rotation = towardsCamera});
}

void FootballerFigure::Clear() {
    loading.Stop();
    if (models) models->AllDeleteIfExist();
}

void FootballerFigure::ChangeFootballerAnimation() {
    constexpr int animationCount = 3;  // number of motions for the trigger
    for (const auto& figure : models->ModelControllerList()) {
        if (!figure) continue;
        int& state = figure->SelfAnimator()->AnimationState;
        state = state % animationCount + 1;
        figure->SetAnimatorTrigger("ChangeAnimation");
    }
}

void FootballerFigure::OnEnabled() {
    if (!stage) MakeStage();
    stage->SetActive(true);
    CameraImage::OnEnabled();
    FitView();
}

void FootballerFigure::OnFrame() {
    CameraImage::OnFrame();
    FitView();
}

void FootballerFigure::OnDisabled() {
    if (stage) stage->SetActive(false);
    CameraImage::OnDisabled();
}

void FootballerFigure::OnDestroyed() {
    if (stage) engine::Destroy(stage);
}

// Creates the stage: an object with the footballer and a camera. All stages are in the same scene, far enough
// apart that each camera sees only its own footballer.
void FootballerFigure::MakeStage() {
    static int stageCount = 0;
    constexpr int placeCount = 100;  // later stages reuse the places of the first ones
    constexpr float firstPlace = 1000, spacing = 50;
    const float place = firstPlace + spacing * static_cast<float>(stageCount % placeCount);
    ++stageCount;
    stage = engine::SceneObject::New("FigureStage");
    stage->transform.SetLocalPosition({place, 0, 0});

    auto actors = engine::SceneObject::New("Figures", stage);
    actors->layer = engine::RenderLayers::Number("RenderTexture2");
    models = actors->AddComponent<FootballerModelParentController>();

    auto cameraObject = engine::SceneObject::New("Eye", stage);
    Camera = cameraObject->AddComponent<engine::Camera>();
    Camera->Depth = -100;
    Camera->Layers = CameraSetter::GetCullingMask(CameraSetter::DepthType::RenderTexture2);
    Camera->Clear = engine::Camera::Clearing::Colour;
    Camera->Background = {0, 0, 0, 0};
}

// Adapts the camera to the shape of the image. If the image is too narrow for the shoulders, the view extends
// downwards.
void FootballerFigure::FitView() {
    const glm::vec2 size = Camera->PixelSize();
    const float aspect = size.x / size.y;
    if (aspect == fittedAspect) return;
    fittedAspect = aspect;

    constexpr float minVisibleWidth = 0.56f;  // in world units
    const float height = std::max(VisibleHeight, minVisibleWidth / aspect);
    const float middle = BottomEdge + VisibleHeight / 2 - (height - VisibleHeight) / 2;
    Camera->transform().SetLocalPosition({0, middle, -cameraDistance});
    Camera->FieldOfView = glm::degrees(2 * std::atan(height / 2 / cameraDistance));
}

REGISTER_COMPONENT(FootballerFigure)

}  // namespace game
