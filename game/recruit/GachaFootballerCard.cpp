/*
 * Fills the card from the footballer's master record, then passes its four skill IDs one by one to
 * SetSkill, which either hides the slot or looks up the skill's name, level and icon.
 */
#include "game/recruit/GachaFootballerCard.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/cards/IconManager.h"
#include "game/cards/SkillDatabaseExtension.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/skill/SkillDatabase.h"
#include "game/ui/design/FootballerPositionTypeExtensions.h"

namespace game {

void GachaFootballerCard::SetFooterballerInfo(int footballerID) {
    const FootballerMaster card = FootballerDatabase::Get(footballerID);
    FootballerName->SetText(FootballerDatabaseExtension::GetShootName(card));
    UniformNumber->SetText(std::to_string(card.OrgBackNumber));
    IconManager::Instance()->ShowRarityAndAttribute(card, RarityIcon, FootballerNamePlate, AttributeText);
    RarityIcon->SetNativeSize();
    const FootballerPositionType position = FootballerDatabaseExtension::GetBasePosition(card);
    PositionText->SetText(TextOf(GetLabel(position)));
    PositionText->SetColor(FootballerPositionTypeExtensions::GetColor(position));

    const int skills[] = {card.SkillId1, card.SkillId2, card.SkillId3, card.SkillId4};
    // The slot follows the position of the ID, so gaps aren't closed up: the IDs 7, 0, 9, 0 fill
    // slots 0 and 2 and make SkillNum 2. SkillFrame needs an entry for all four slots, even the
    // empty ones.
    for (std::size_t slot = 0; slot < std::size(skills); ++slot) SetSkill(slot, skills[slot]);
    SkillNum = static_cast<int>(std::ranges::count_if(skills, [](int skillID) { return skillID != 0; }));
}

void GachaFootballerCard::SetSkill(std::size_t slot, int skillID) {
    const bool hasSkill = skillID != 0;
    SkillFrame[slot]->SetActive(hasSkill);
    // Leaves before the database lookup, as 0 isn't a skill. The old texts stay in the slot until
    // a later call fills it.
    if (!hasSkill) return;

    const SkillMaster skill = SkillDatabase::Get(skillID);
    SkillName[slot]->SetText(TextOf(skill.NameTk));
    SkillLevel[slot]->SetText("LV." + std::to_string(skill.Level));
    SkillDatabaseExtension::ShowIcon(*SkillIcon[slot], IconManager::Instance()->GetSkillSprite(skillID));
}

REGISTER_COMPONENT(GachaFootballerCard)

}  // namespace game
