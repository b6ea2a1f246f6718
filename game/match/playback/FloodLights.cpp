#include "game/match/playback/FloodLights.h"

#include <algorithm>

#include "game/match/playback/MatchSceneData.h"

namespace game {
namespace {

constexpr float night = 0.05f, groundAtNight = 0.14f;
// Lamps don't go on at once: their light comes in steps, a moment after each other.
constexpr float steps[] = {0.3f, 0.65f, 1};
constexpr float stepSeconds = 0.07f;

float LightAt(float sinceSwitchedOn) {
    if (sinceSwitchedOn < 0) return night;
    return steps[std::min(static_cast<std::size_t>(sinceSwitchedOn / stepSeconds), std::size(steps) - 1)];
}

}  // namespace

void FloodLights::Add(const engine::Ptr<engine::SceneObject>& object) {
    if (!object) return;
    for (const auto& renderer : object->GetAllInChildren<engine::MeshRenderer>(true))
        for (const auto& material : renderer->Materials)
            if (material && material->Look != engine::Material::Kind::Stepped &&
                !material->Name.ends_with("lamp"))
                parts.push_back({material, material->Tint});
    for (const auto& lamp : object->GetAllInChildren<engine::Halo>(true)) lamps.push_back(lamp);
}

void FloodLights::Show(const MatchSceneData& scene, float time, const engine::Ptr<engine::SunLight>& sun) {
    for (std::size_t i = 0; i < lamps.size(); ++i)
        if (lamps[i])
            lamps[i]->Object()->SetActive(i >= scene.MastTimes.size() || time >= scene.MastTimes[i]);
    const float light = scene.DarkSeconds > 0 ? LightAt(time - scene.DarkSeconds) : 1;
    const float before = std::exchange(shown, light);
    if (before == light) return;
    if (sun) sun->Intensity = light;
    for (Part& part : parts) {
        if (before == 1) part.tint = part.material->Tint;  // clubs have given their colours since
        engine::Color tint = part.tint;
        for (float* each : {&tint.r, &tint.g, &tint.b}) *each *= std::max(light, groundAtNight);
        part.material->Tint = tint;
    }
}

}  // namespace game
