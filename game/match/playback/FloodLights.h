#pragma once
#include <vector>

#include "engine/draw/Halo.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SunLight.h"

namespace game {

class MatchSceneData;

// The light of a stadium. While it is off, only lamps are seen, and the rims of who stands before them.
class FloodLights {
public:
    void Add(const engine::Ptr<engine::SceneObject>& object);  // what they shine on, and their lamps
    // As the scene wants it at that moment.
    void Show(const MatchSceneData& scene, float time, const engine::Ptr<engine::SunLight>& sun);

private:
    // The sun of the stage lights figures; everything else has its own tint.
    struct Part {
        engine::MaterialRef material;
        engine::Color tint;
    };
    std::vector<Part> parts;
    std::vector<engine::Ptr<engine::Halo>> lamps;
    float shown = 1;
};

}  // namespace game
