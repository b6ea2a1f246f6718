/*
 * Gets a skill's icon from the shared IconManager, using SkillSpecId as the key.
 */
#include "game/masterdata/skill/SkillDatabaseExtension.h"

#include "game/ui/IconManager.h"

namespace game {

engine::SpriteRef SkillDatabaseExtension::GetIconSprite(const SkillMaster& skillData) {
    return IconManager::Instance()->GetSkillSprite(skillData.SkillSpecId);
}

}  // namespace game
