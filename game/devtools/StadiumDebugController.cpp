#include "game/devtools/StadiumDebugController.h"

#include "engine/core/Register.h"
#include "engine/draw/Halo.h"
#include "engine/draw/Vignette.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "game/match/playback/RenderTextureResolutionController.h"

namespace game {
namespace {

MatchScenePlaybackController& Stage() { return *MatchManager().ScenePlaybackController; }

// Shows or hides a group of scene objects if `isChanged` is true. Returns true if the group is now visible.
bool Switch(const std::vector<engine::Ptr<engine::SceneObject>>& objects, bool isChanged) {
    bool isOn = false;
    for (const auto& object : objects) {
        if (isChanged) object->SetActive(!object->ActiveSelf());
        isOn = object->ActiveSelf();
    }
    return isOn;
}
template <class T>
bool Switch(const std::vector<engine::Ptr<T>>& effects, bool isChanged) {
    bool isOn = false;
    for (const auto& effect : effects) {
        if (isChanged) effect->SetEnabled(!effect->IsEnabled());
        isOn = effect->IsEnabled();
    }
    return isOn;
}

}  // namespace

void StadiumDebugController::OnEnabled() { DebugChange(0); }

void StadiumDebugController::DebugChange(int type) {
    const auto& stage = Stage();
    const auto& camera = stage.CameraObject;
    auto resolution = camera->Get<RenderTextureResolutionController>();
    if (type == 1) resolution->DebugToggle();
    auto show = [](const auto& button, bool isOn) {
        button->SetColor(isOn ? engine::Color(1, 1, 1) : engine::Color(0.5f, 0.5f, 0.5f));
    };
    show(RenderTextureButtonImage, resolution->DivisionSize() == 1);
    show(BloomButtonImage, Switch(stage.StatdiumObject->GetAllInChildren<engine::Halo>(true), type == 2));
    show(ToneButtonImage, Switch(camera->Object()->GetAll<engine::Vignette>(), type == 3));
    show(LightEffectButtonImage, Switch(stage.Stadium.ImageEffectObjects, type == 4));
    show(LighObjectButtonImage, Switch(std::vector{stage.Sun->Object()}, type == 5));
    show(StadiumButtonImage, Switch(std::vector{stage.StatdiumObject}, type == 6));
}

REGISTER_COMPONENT(StadiumDebugController)

}  // namespace game
