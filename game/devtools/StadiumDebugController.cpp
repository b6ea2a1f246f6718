/*
 * Switches parts of the running match scene on and off and mirrors their state in the button
 * colours. DebugChange looks up the objects and effects of each part on every call, toggles the
 * selected part, and then recolours all the buttons from the actual state. No on/off flags are
 * stored here, so changes made elsewhere show up at the next call.
 */
#include "game/devtools/StadiumDebugController.h"

#include "engine/core/Register.h"
#include "engine/draw/Halo.h"
#include "engine/draw/Vignette.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "game/match/playback/RenderTextureResolutionController.h"

namespace game {
namespace {

MatchScenePlaybackController& Stage() { return *MatchManager().ScenePlaybackController; }

using Objects = std::vector<engine::Ptr<engine::SceneObject>>;

// A part of the match rendering is either a group of scene objects or a group of effects. All members of a
// group are switched on and off together.

void TogglePart(const Objects& objects) {
    // Each member inverts its own state, so members that differ stay different: on and off become
    // off and on.
    for (const auto& object : objects) object->SetActive(!object->ActiveSelf());
}
template <class Effect>
void TogglePart(const std::vector<engine::Ptr<Effect>>& effects) {
    for (const auto& effect : effects) effect->SetEnabled(!effect->IsEnabled());
}

// The last member stands for the whole group. An empty group counts as off, which makes its button
// grey.
bool IsPartOn(const Objects& objects) { return !objects.empty() && objects.back()->ActiveSelf(); }
template <class Effect>
bool IsPartOn(const std::vector<engine::Ptr<Effect>>& effects) {
    return !effects.empty() && effects.back()->IsEnabled();
}

void ShowState(const engine::Ptr<engine::Image>& button, bool isOn) {
    const engine::Color white(1, 1, 1), grey(0.5f, 0.5f, 0.5f);
    button->SetColor(isOn ? white : grey);
}

}  // namespace

// Nothing matches no part, so this call only refreshes the colours.
void StadiumDebugController::OnEnabled() { DebugChange(Nothing); }

// Toggles a part of the rendering, and updates the colours of all buttons.
void StadiumDebugController::DebugChange(int type) {
    const auto& stage = Stage();
    const auto resolution = stage.CameraObject->Get<RenderTextureResolutionController>();
    if (type == FullResolution) resolution->DebugToggle();
    // Read after the toggle, so that the button shows the new resolution. A divisor of 1 means
    // that the resolution isn't reduced.
    const bool isFullResolution = resolution->DivisionSize() == 1;
    ShowState(RenderTextureButtonImage, isFullResolution);

    // Runs for every part, whether selected or not. Toggling comes before ShowState, because the
    // colour has to reflect the result.
    auto toggleIfSelected = [type](Part part, const auto& members, const engine::Ptr<engine::Image>& button) {
        if (type == part) TogglePart(members);
        ShowState(button, IsPartOn(members));
    };
    toggleIfSelected(Bloom, stage.StatdiumObject->GetAllInChildren<engine::Halo>(true), BloomButtonImage);
    toggleIfSelected(Vignette, stage.CameraObject->Object()->GetAll<engine::Vignette>(), ToneButtonImage);
    toggleIfSelected(LightEffects, stage.Stadium.ImageEffectObjects, LightEffectButtonImage);
    // The sun and the stadium are single objects. Each is wrapped in a list of one, so that the
    // same group functions handle them.
    toggleIfSelected(Sun, Objects{stage.Sun->Object()}, LighObjectButtonImage);
    toggleIfSelected(Stadium, Objects{stage.StatdiumObject}, StadiumButtonImage);
}

REGISTER_COMPONENT(StadiumDebugController)

}  // namespace game
