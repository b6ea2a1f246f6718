#include "game/match/playback/StadiumParts.h"

namespace game {
namespace {

// If the tag is `name` followed by a group number from 1 to 4, returns the zero-based index of the group.
std::optional<std::size_t> GroupOf(const std::string& tag, const std::string& name) {
    if (tag.size() != name.size() + 1 || !tag.starts_with(name)) return std::nullopt;
    const char number = tag.back();
    if (number < '1' || number > '4') return std::nullopt;
    return static_cast<std::size_t>(number - '1');
}

}  // namespace

// Adds an object and its descendants to the lists that match their tags.
void StadiumParts::Find(const engine::Ptr<engine::SceneObject>& part) {
    const std::string& tag = part->tag;
    auto renderer = part->Get<engine::MeshRenderer>();
    auto addIfTagged = [&](const std::string& name, Renderers& list) {
        if (tag == name && renderer) list.push_back(renderer);
    };
    auto addSupporters = [&](const std::string& side, Supporters& supporters) {
        if (auto group = GroupOf(tag, side + "Audience")) supporters.Audience[*group].push_back(part);
        if (auto group = GroupOf(tag, side + "AudienceCloth")) {
            supporters.Audience[*group].push_back(part);
            supporters.AudienceCloths.push_back(renderer);
        }
        addIfTagged(side + "FlagCloth", supporters.FlagCloths);
        addIfTagged(side + "FlagEmblem", supporters.FlagEmblems);
    };

    addSupporters("Home", Home);
    addSupporters("Away", Away);
    addIfTagged("AdvertisementLarge", AdvertisementLarges);
    addIfTagged("AdvertisementMiddle", AdvertisementMiddles);
    addIfTagged("AdvertisementSmall", AdvertisementSmalls);
    if (tag == "LightEffect") ImageEffectObjects.push_back(part);
    // A stadium can contain its own camera and a debug button, which aren't used in a match.
    if (tag == "DebugButton" || tag == "MainCamera") part->SetActive(false);

    for (const auto& child : part->Children()) Find(child);
}

}  // namespace game
