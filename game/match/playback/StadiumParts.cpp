#include "game/match/playback/StadiumParts.h"

namespace game {
namespace {

// Returns true if the tag is `name` followed by a group number from 1 to 4. Sets `group` to the zero-based
// index of the group.
bool IsGroup(const std::string& tag, const std::string& name, std::size_t& group) {
    if (tag.size() != name.size() + 1 || !tag.starts_with(name)) return false;
    group = static_cast<std::size_t>(tag.back() - '1');
    return group < 4;
}

}  // namespace

void StadiumParts::Find(const engine::Ptr<engine::SceneObject>& part) {
    const std::string& tag = part->tag;
    auto renderer = part->Get<engine::MeshRenderer>();
    auto addIfTagged = [&](const char* name, Renderers& list) {
        if (tag == name && renderer) list.push_back(renderer);
    };
    for (auto [side, name] : {std::pair(&Home, std::string("Home")), {&Away, std::string("Away")}}) {
        std::size_t group = 0;
        if (IsGroup(tag, name + "Audience", group)) side->Audience[group].push_back(part);
        if (IsGroup(tag, name + "AudienceCloth", group)) {
            side->Audience[group].push_back(part);
            side->AudienceCloths.push_back(renderer);
        }
        addIfTagged((name + "FlagCloth").c_str(), side->FlagCloths);
        addIfTagged((name + "FlagEmblem").c_str(), side->FlagEmblems);
    }
    addIfTagged("AdvertisementLarge", AdvertisementLarges);
    addIfTagged("AdvertisementMiddle", AdvertisementMiddles);
    addIfTagged("AdvertisementSmall", AdvertisementSmalls);
    if (tag == "LightEffect") ImageEffectObjects.push_back(part);
    if (tag == "DebugButton" || tag == "MainCamera") part->SetActive(false);
    for (const auto& child : part->Children()) Find(child);
}

}  // namespace game
