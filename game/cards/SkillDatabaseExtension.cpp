#include "game/cards/SkillDatabaseExtension.h"

#include "game/cards/IconManager.h"

namespace game {

engine::SpriteRef SkillDatabaseExtension::GetIconSprite(const SkillMaster& skillData) {
    return IconManager::Instance()->GetSkillSprite(skillData.SkillSpecId);
}

}  // namespace game
