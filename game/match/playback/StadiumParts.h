#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/anim/Animator.h"
#include "engine/draw/MeshRenderer.h"

namespace game {

// The parts of a stadium that change with the match, such as flags and advertising boards. They are
// identified by their object tags.
struct StadiumParts {
    using Renderers = std::vector<engine::Ptr<engine::MeshRenderer>>;

    // The supporters of one side, in four groups that jump at different times, with their shirts, flags and
    // emblems.
    struct Supporters {
        std::array<std::vector<engine::Ptr<engine::SceneObject>>, 4> Audience;
        Renderers AudienceCloths, FlagCloths, FlagEmblems;
    };
    Supporters Home, Away;
    Renderers AdvertisementLarges, AdvertisementMiddles, AdvertisementSmalls;
    std::vector<engine::Ptr<engine::SceneObject>> ImageEffectObjects;  // floodlight lamps

    void Find(const engine::Ptr<engine::SceneObject>& stadium);
};

}  // namespace game
