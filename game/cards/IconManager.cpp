/*
 * Finds icons by sprite name in a list that Initialize fills from the atlas. The getters build a
 * name from a number or an attribute, or take it from the skill, and search the list. Until the
 * list is filled, and after IconCacheClear(true), they return null.
 */
#include "game/cards/IconManager.h"

#include "engine/core/Register.h"
#include "engine/resources/Resources.h"
#include "game/core/EnumNames.h"
#include "game/core/Format.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/skill/SkillDatabase.h"

namespace game {
namespace {

// Returns a sprite name such as "AttributeNameplatePWR", or an empty string if there is no attribute.
std::string NameplateSpriteName(std::string_view kind, FootballerAttributeType type) {
    return type == FootballerAttributeType::None ? "" : std::string(kind) + EnumName(type);
}

}  // namespace

void IconManager::Initialize() { Sprites = engine::Resources::Sprites(SkillAtlasPath); }

void IconManager::IconCacheClear(bool isUnloading) {
    if (isUnloading)
        Sprites.clear();
    else
        Initialize();
}

engine::SpriteRef IconManager::Find(std::string_view name) const {
    // A linear search for the exact name; if two sprites share a name, the first one wins.
    for (const auto& sprite : Sprites)
        if (sprite->name == name) return sprite;
    return nullptr;
}

engine::SpriteRef IconManager::FindOrFirst(const std::string& name, const std::string& errorText) const {
    if (auto sprite = Find(name)) return sprite;
    Debug::LogError(errorText);
    // Calling front() on an empty vector is undefined, so an unloaded atlas must be caught here.
    return Sprites.empty() ? nullptr : Sprites.front();
}

engine::SpriteRef IconManager::GetSkillSprite(int id) const {
    const SkillMaster skill = SkillDatabase::Get(id);
    // Uses Find directly, so a skill whose icon isn't in the atlas gives null without a log entry.
    if (!skill.IconName.empty()) return Find(skill.IconName);
    constexpr const char* noName = "";
    return FindOrFirst(noName, Join("アイコンIDがない : ", id));
}

engine::SpriteRef IconManager::GetRaritySprite(int rarity) const {
    // The zero is fixed text, not padding: rarity 3 gives "RarityMark03".
    return FindOrFirst(Join("RarityMark0", rarity), Join("アイコンレア度がない : ", rarity));
}

engine::SpriteRef IconManager::GetAttributeSprite(FootballerAttributeType type) const {
    return FindOrFirst(NameplateSpriteName("AttributeNameplate", type),
                       "アイコンタイプがない : " + EnumName(type));
}

engine::SpriteRef IconManager::GetDetailsAttributeSprite(FootballerAttributeType type) const {
    return FindOrFirst(NameplateSpriteName("DetailsAttributeNameplate", type),
                       "アイコンタイプがない : " + EnumName(type));
}

engine::SpriteRef IconManager::GetTentionWithShadowSprite(int id) const {
    return FindOrFirst(Format("SquadTension{0}", id), Join("アイコンIDがないです: not exist id =  ", id));
}

void IconManager::ShowRarityAndAttribute(const FootballerMaster& card,
                                         const engine::Ptr<engine::Image>& stars,
                                         const engine::Ptr<engine::Image>& plate,
                                         const engine::Ptr<engine::Text>& attribute) const {
    // The stars follow the displayed star count, not RarityId itself. A count of 0 hides them and
    // skips the lookup.
    const int rarity = FootballerRarityDatabase::GetDisplayedStarCount(card.RarityId);
    stars->SetEnabled(rarity > 0);
    if (rarity > 0) stars->SetSprite(GetRaritySprite(rarity));

    const FootballerAttributeType type = FootballerDatabaseExtension::GetAttributeType(card);
    const bool hasAttribute = type != FootballerAttributeType::None;
    // Without an attribute only the plate is hidden; the text is still set, from the label of
    // None.
    plate->SetEnabled(hasAttribute);
    if (hasAttribute) plate->SetSprite(GetDetailsAttributeSprite(type));
    attribute->SetText(TextOf(GetLabel(type)));
}

REGISTER_COMPONENT(IconManager)

}  // namespace game
