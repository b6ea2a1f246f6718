/*
 * Switches a skill slot between empty and filled; both setups set the ID, the placeholder, the
 * icon object and the level text, so a reused slot can change either way.
 */
#include "game/cards/FootballerSkillIcon.h"

#include "engine/core/Register.h"
#include "game/cards/SkillDatabaseExtension.h"
#include "game/cards/SkillDetailDialog.h"
#include "game/core/TextManager.h"

namespace game {

void FootballerSkillIcon::SetupNon() {
    SkillID = -1;
    NonSkill->SetActive(true);
    Icon->Object()->SetActive(false);
    Level->SetText("");
}

void FootballerSkillIcon::Setup(int skillID, bool isOpenSkillDialog) {
    const SkillMaster skill = SkillDatabase::Get(skillID);
    SkillID = skillID;
    NonSkill->SetActive(false);
    Icon->Object()->SetActive(true);
    SkillDatabaseExtension::ShowIcon(*Icon, SkillDatabaseExtension::GetIconSprite(skill));
    Icon->SetTouchable(isOpenSkillDialog);
    Level->SetText(TextManager::Instance().GetString("COMMON_PARAMETER_LV", skill.Level));
}

void FootballerSkillIcon::OnClickIcon() {
    // SetupNon stores -1, so a tap on an empty slot opens nothing.
    if (SkillID > 0) SkillDetailDialog::Open(SkillID);
}

REGISTER_COMPONENT(FootballerSkillIcon)

}  // namespace game
