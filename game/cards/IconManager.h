#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/resources/Texture.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/Singleton.h"
#include "game/masterdata/footballer/FootballerAttributeType.h"
#include "game/masterdata/footballer/FootballerDatabase.h"

namespace game {

// The small icons of skills, rarities, attributes and conditions, from one atlas that is loaded at start-up.
// What it lacks is told in the log and shown as its first icon.
class IconManager : public Singleton<IconManager> {
public:
    static constexpr const char* SkillAtlasPath = "Atlases/IconAtlas";

    void Initialize();
    void IconCacheClear(bool isCache);  // true lets the atlas go, false loads it again

    engine::SpriteRef GetSkillSprite(int id) const;
    engine::SpriteRef GetRaritySprite(int rarity) const;
    engine::SpriteRef GetAttributeSprite(FootballerAttributeType type) const;
    engine::SpriteRef GetDetailsAttributeSprite(FootballerAttributeType type) const;
    engine::SpriteRef GetTentionWithShadowSprite(int id) const;

    // The stars and the attribute of a footballer; nothing of one whom the tables lack.
    void ShowKind(const FootballerMaster& card, const engine::Ptr<engine::Image>& stars,
                  const engine::Ptr<engine::Image>& plate, const engine::Ptr<engine::Text>& attribute) const;

private:
    engine::SpriteRef Find(std::string_view name) const;
    engine::SpriteRef FindOrFirst(const std::string& name, const std::string& complaint) const;

    std::vector<engine::SpriteRef> Sprites;

    BOOST_DESCRIBE_CLASS(IconManager, (Singleton<IconManager>), (), (), ())
};

}  // namespace game
