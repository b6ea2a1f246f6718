#include "game/match/playback/FloodLights.h"

#include <algorithm>

#include "game/match/playback/MatchSceneData.h"

namespace game {
namespace {

constexpr float night = 0.05f;
// Lamps don't go on at once: their light comes in steps, a moment after each other.
constexpr float steps[] = {0.3f, 0.65f, 1};
constexpr float stepSeconds = 0.07f;

}  // namespace

FloodLights::FloodLights(const engine::Ptr<engine::SceneObject>& stadium, engine::Ptr<engine::SunLight> sun)
    : sun(std::move(sun)) {
    for (const auto& renderer : stadium->GetAllInChildren<engine::MeshRenderer>(true))
        for (const auto& material : renderer->Materials)
            if (material && !material->Name.ends_with("lamp")) parts.push_back({material, material->Tint});
    lamps = stadium->GetAllInChildren<engine::Halo>(true);
}

void FloodLights::Show(const MatchSceneData& scene, float time) {
    const float since = time - scene.DarkSeconds;
    const auto step = static_cast<std::size_t>(std::max(since, 0.0f) / stepSeconds);
    Dim(scene.DarkSeconds <= 0 ? 1 : since < 0 ? night : steps[std::min(step, std::size(steps) - 1)]);
    for (std::size_t i = 0; i < lamps.size(); ++i)
        lamps[i]->Object()->SetActive(i >= scene.MastTimes.size() || time >= scene.MastTimes[i]);
}

void FloodLights::Dim(float light) {
    const float before = std::exchange(shown, light);
    if (before == light) return;
    if (sun) sun->Intensity = light;
    for (Part& part : parts) {
        if (before == 1) part.tint = part.material->Tint;  // supporters have got their colours since
        engine::Color tint = part.tint;
        tint.r *= light, tint.g *= light, tint.b *= light;
        part.material->Tint = tint;
    }
}

}  // namespace game
