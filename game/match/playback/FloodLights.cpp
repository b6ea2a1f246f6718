/*
 * Darkens a stadium and lights it up again as the scene time advances. Objects are registered
 * first, which collects their materials and lamps. Update then switches the lamps and derives a
 * brightness from the time; only when this value changes does it set the sunlight and pass the
 * value on to the materials.
 */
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
    // At 0.1 s, 0.1 / 0.07 is cut to step 1, which gives 0.65. From the third step on, the index
    // is limited to the last entry, so the brightness stays at 1.
    const auto step = static_cast<std::size_t>(sinceSwitchedOn / stepSeconds);
    return brightnessSteps[std::min(step, std::size(brightnessSteps) - 1)];
}

bool IsDimmable(const engine::Material& material) {
    const bool isLamp = material.Name.ends_with("lamp");
    return material.Look != engine::Material::Kind::Stepped && !isLamp;
}

}  // namespace

void FloodLights::Add(const engine::Ptr<engine::SceneObject>& object) {
    if (!object) return;
    for (const auto& renderer : object->GetAllInChildren<engine::MeshRenderer>(true))
        for (const auto& material : renderer->Materials)
            if (material && IsDimmable(*material)) dimmedMaterials.push_back({material, material->Tint});
    for (const auto& lamp : object->GetAllInChildren<engine::Halo>(true)) lamps.push_back(lamp);
}

void FloodLights::AddGlowing(const engine::Ptr<engine::SceneObject>& object) {
    for (const auto& renderer : object->GetAllInChildren<engine::MeshRenderer>(true))
        for (const auto& material : renderer->Materials)
            if (material) glowingMaterials.push_back(material);
}

void FloodLights::Update(const MatchSceneData& scene, float time, const engine::Ptr<engine::SunLight>& sun) {
    for (std::size_t i = 0; i < lamps.size(); ++i) {
        if (!lamps[i]) continue;
        // Lamps are matched to switch-on times by the order in which they were registered. A lamp
        // without a time of its own is on from the start.
        const bool isOn = i >= scene.MastTimes.size() || time >= scene.MastTimes[i];
        lamps[i]->Object()->SetActive(isOn);
    }

    // Without a dark phase the brightness is 1, which also restores the materials after a dark
    // scene.
    const float newBrightness = scene.DarkSeconds > 0 ? BrightnessAt(time - scene.DarkSeconds) : 1;
    // Exact comparison works because the brightness only takes a few fixed values. It skips the
    // material updates in frames within the same step.
    if (newBrightness == brightness) return;
    if (sun) sun->Intensity = newBrightness;
    SetBrightness(newBrightness);
}

void FloodLights::SetBrightness(float newBrightness) {
    const bool wasFullyLit = brightness == 1;
    // In the dark the sunlight falls to 0.05, but these materials keep 0.14 of their tint.
    const float factor = std::max(newBrightness, minGroundBrightness);
    for (DimmedMaterial& dimmed : dimmedMaterials) {
        // Store the original tint each time, because some materials get the colour of a club after they have
        // been loaded.
        if (wasFullyLit) dimmed.tint = dimmed.material->Tint;
        // Each step starts from the stored tint; scaling the current one would multiply the
        // factors of successive steps.
        engine::Color tint = dimmed.tint;
        tint.r *= factor;
        tint.g *= factor;
        tint.b *= factor;
        dimmed.material->Tint = tint;
    }
    for (const engine::MaterialRef& material : glowingMaterials) {
        // The glow is the inverse of the brightness: 0.95 of the tint in the dark, 0.35 at 0.65
        // and none at full light.
        const glm::vec3 glow = glm::vec3(material->Tint) * (1 - newBrightness);
        material->Emission = engine::Color(glow.r, glow.g, glow.b);
    }
    brightness = newBrightness;
}

}  // namespace game
