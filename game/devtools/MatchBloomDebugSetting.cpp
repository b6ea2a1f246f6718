/*
 * Reads and sets the alpha of the stadium's halos, which serves as their intensity. The first halo
 * stands for all when the slider is shown, and a change is written to each of them.
 */
#include "game/devtools/MatchBloomDebugSetting.h"

#include "engine/core/Register.h"
#include "game/match/playback/MatchScenePlaybackController.h"

namespace game {
namespace {

std::vector<engine::Ptr<engine::Halo>> Lamps() {
    return MatchManager().ScenePlaybackController->StatdiumObject->GetAllInChildren<engine::Halo>(true);
}

}  // namespace

void MatchBloomDebugSetting::OnEnabled() {
    const auto lamps = Lamps();
    const float intensity = lamps.empty() ? 0 : lamps.front()->Color.a;
    // Set silently, because OnDebugBloomChanged would write the first halo's value to the others.
    SliderObject->SetSilently(intensity);
    IntensityText->SetText(Format("{0:f2}", intensity));
}

void MatchBloomDebugSetting::OnDebugBloomChanged(float value) {
    for (const auto& lamp : Lamps()) lamp->Color.a = value;
    IntensityText->SetText(Format("{0:f2}", value));
}

REGISTER_COMPONENT(MatchBloomDebugSetting)

}  // namespace game
