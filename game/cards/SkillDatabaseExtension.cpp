/*
 * Looks up skill sprites by SkillSpecId and puts them on images, using the alpha value to hide an
 * image that has no sprite.
 */
#include "game/cards/SkillDatabaseExtension.h"

#include "game/cards/IconManager.h"

namespace game {

engine::SpriteRef SkillDatabaseExtension::GetIconSprite(const SkillMaster& skillData) {
    return IconManager::Instance()->GetSkillSprite(skillData.SkillSpecId);
}

void SkillDatabaseExtension::ShowIcon(engine::Image& image, engine::SpriteRef icon) {
    // The test must come before the move below, which may leave `icon` empty.
    image.SetColor({1, 1, 1, icon ? 1.0f : 0.0f});
    image.SetSprite(std::move(icon));
}

}  // namespace game
