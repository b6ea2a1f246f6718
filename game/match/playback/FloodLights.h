#pragma once
#include <vector>

#include "engine/draw/Halo.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SunLight.h"

namespace game {

class MatchSceneData;

// Controls the floodlights of a stadium. Until they are switched on, only the lamps are visible, and figures
// appear as silhouettes.
class FloodLights {
public:
    void Add(const engine::Ptr<engine::SceneObject>& object);  // adds the object's materials and lamps
    // Updates the lighting. `time` is in seconds since the start of the scene.
    void Update(const MatchSceneData& scene, float time, const engine::Ptr<engine::SunLight>& sun);

private:
    // A material that is darkened by its tint. Not needed for figures, which are lit by the sun.
    struct Part {
        engine::MaterialRef material;
        engine::Color tint;
    };
    std::vector<Part> parts;
    std::vector<engine::Ptr<engine::Halo>> lamps;
    float brightness = 1;
};

}  // namespace game
