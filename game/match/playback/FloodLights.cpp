#include "game/match/playback/FloodLights.h"

#include <algorithm>

#include "game/match/playback/MatchSceneData.h"

namespace game {
namespace {

constexpr float nightBrightness = 0.05f, minGroundBrightness = 0.14f;
// After the floodlights are switched on, they get brighter in these steps. 1 is full brightness.
constexpr float brightnessSteps[] = {0.3f, 0.65f, 1};
constexpr float stepSeconds = 0.07f;

float BrightnessAt(float sinceSwitchedOn) {
    if (sinceSwitchedOn < 0) return nightBrightness;
    return brightnessSteps[std::min(static_cast<std::size_t>(sinceSwitchedOn / stepSeconds),
                                    std::size(brightnessSteps) - 1)];
}

}  // namespace

void FloodLights::Add(const engine::Ptr<engine::SceneObject>& object) {
    if (!object) return;
    for (const auto& renderer : object->GetAllInChildren<engine::MeshRenderer>(true))
        for (const auto& material : renderer->Materials)
            if (material && material->Look != engine::Material::Kind::Stepped &&
                !material->Name.ends_with("lamp"))
                dimmedMaterials.push_back({material, material->Tint});
    for (const auto& lamp : object->GetAllInChildren<engine::Halo>(true)) lamps.push_back(lamp);
}

void FloodLights::Update(const MatchSceneData& scene, float time, const engine::Ptr<engine::SunLight>& sun) {
    for (std::size_t i = 0; i < lamps.size(); ++i)
        if (lamps[i])
            lamps[i]->Object()->SetActive(i >= scene.MastTimes.size() || time >= scene.MastTimes[i]);
    const float target = scene.DarkSeconds > 0 ? BrightnessAt(time - scene.DarkSeconds) : 1;
    const float previous = std::exchange(brightness, target);
    if (previous == target) return;
    if (sun) sun->Intensity = target;
    for (DimmedMaterial& dimmed : dimmedMaterials) {
        // Store the original tint each time, because some materials get the colour of a club after they have
        // been loaded.
        if (previous == 1) dimmed.tint = dimmed.material->Tint;
        engine::Color tint = dimmed.tint;
        for (float* each : {&tint.r, &tint.g, &tint.b}) *each *= std::max(target, minGroundBrightness);
        dimmed.material->Tint = tint;
    }
}

}  // namespace game
