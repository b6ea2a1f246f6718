#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/anim/Animator.h"
#include "engine/draw/MeshRenderer.h"

namespace game {

// What the match changes in a stadium, found by the tags of its objects.
struct StadiumParts {
    using Renderers = std::vector<engine::Ptr<engine::MeshRenderer>>;

    // A side's supporters: four groups that jump at different moments, their shirts, flags and emblems.
    struct Supporters {
        std::array<std::vector<engine::Ptr<engine::SceneObject>>, 4> Audience;
        Renderers AudienceCloths, FlagCloths, FlagEmblems;
    };
    Supporters Home, Away;
    Renderers AdvertisementLarges, AdvertisementMiddles, AdvertisementSmalls;
    std::vector<engine::Ptr<engine::SceneObject>> ImageEffectObjects;  // lamps

    void Find(const engine::Ptr<engine::SceneObject>& stadium);
};

}  // namespace game
