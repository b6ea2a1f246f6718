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

// Provides the icons for skills, rarities, attributes and conditions from an atlas. If an icon is missing,
// the functions log an error and return the first icon in the atlas. Only GetSkillSprite returns null if an
// existing skill has no icon there.
class IconManager : public Singleton<IconManager> {
public:
    static constexpr const char* SkillAtlasPath = "Atlases/IconAtlas";

    void Initialize();
    void IconCacheClear(bool isUnloading);  // true: unloads the icon atlas; false: reloads it

    engine::SpriteRef GetSkillSprite(int id) const;
    engine::SpriteRef GetRaritySprite(int rarity) const;
    engine::SpriteRef GetAttributeSprite(FootballerAttributeType type) const;
    engine::SpriteRef GetDetailsAttributeSprite(FootballerAttributeType type) const;
    engine::SpriteRef GetTentionWithShadowSprite(int id) const;  // `id` is the icon number of a condition

    // Shows the stars and the attribute of a footballer. Hides them if the footballer isn't in the master
    // table.
    void ShowRarityAndAttribute(const FootballerMaster& card, const engine::Ptr<engine::Image>& stars,
                                const engine::Ptr<engine::Image>& plate,
                                const engine::Ptr<engine::Text>& attribute) const;

private:
    engine::SpriteRef Find(std::string_view name) const;
    engine::SpriteRef FindOrFirst(const std::string& name, const std::string& errorText) const;

    std::vector<engine::SpriteRef> Sprites;

    BOOST_DESCRIBE_CLASS(IconManager, (Singleton<IconManager>), (), (), ())
};

}  // namespace game
