/*
 * Creates a dialog with a close button and fills it from the skill's master data. The name and
 * description are stored there as text keys, which TextManager turns into the displayed texts.
 */
#include "game/cards/SkillDetailDialog.h"

#include "engine/core/Register.h"
#include "game/cards/IconManager.h"
#include "game/cards/SkillDatabaseExtension.h"
#include "game/core/TextManager.h"
#include "game/masterdata/skill/SkillDatabase.h"
#include "game/ui/MenuUtility.h"

namespace game {

void SkillDetailDialog::Open(int skillID) {
    auto dialog = Make<SkillDetailDialog>(Buttons::Close);
    // The content is set before the dialog is asked to begin, so it doesn't start out empty.
    dialog->SetItem(skillID);
    dialog->RequestBegin();
}

void SkillDetailDialog::SetItem(int skillID) {
    const SkillMaster skill = SkillDatabase::Get(skillID);
    auto& texts = TextManager::Instance();
    NameText->SetText(texts.GetString(skill.NameTk));
    LevelText->SetText(std::to_string(skill.Level));
    DescriptionText->SetText(texts.GetString(skill.DescriptionTk));
    // ShowIcon makes the image transparent if the atlas has no such sprite.
    SkillDatabaseExtension::ShowIcon(*IconImage,
                                     MenuUtility::GetSprite(IconManager::SkillAtlasPath, skill.IconName));
}

REGISTER_COMPONENT(SkillDetailDialog)

}  // namespace game
