#pragma once
#include <vector>

#include "engine/draw/Halo.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SunLight.h"

namespace game {

class MatchSceneData;

// Controls the floodlights of a stadium. A scene can begin in the dark: until the floodlights are switched
// on, the footballers appear as silhouettes.
class FloodLights {
public:
    // Registers an object whose materials and lamps are affected by the floodlights, such as the stadium or a
    // goal.
    void Add(const engine::Ptr<engine::SceneObject>& object);
    // Registers an object that glows while the floodlights are off, such as the ball.
    void AddGlowing(const engine::Ptr<engine::SceneObject>& object);
    // Updates the brightness of the stadium. `time` is in seconds since the start of the scene.
    void Update(const MatchSceneData& scene, float time, const engine::Ptr<engine::SunLight>& sun);

private:
    void SetBrightness(float newBrightness);

    // A material whose tint is darkened while the floodlights are off. Toon-shaded materials, such as those
    // of the footballers, aren't included, because their brightness depends on the sunlight.
    struct DimmedMaterial {
        engine::MaterialRef material;
        engine::Color tint;  // tint of the material at full brightness
    };
    std::vector<DimmedMaterial> dimmedMaterials;
    std::vector<engine::MaterialRef> glowingMaterials;
    std::vector<engine::Ptr<engine::Halo>> lamps;
    float brightness = 1;
};

}  // namespace game
