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
    FloodLights() = default;
    FloodLights(const engine::Ptr<engine::SceneObject>& stadium, engine::Ptr<engine::SunLight> sun);

    void Show(const MatchSceneData& scene, float time);  // as the scene wants it at that moment

private:
    void Dim(float light);

    struct Part {
        engine::MaterialRef material;
        engine::Color tint;
    };
    std::vector<Part> parts;
    std::vector<engine::Ptr<engine::Halo>> lamps;
    engine::Ptr<engine::SunLight> sun;
    float shown = 1;
};

}  // namespace game
