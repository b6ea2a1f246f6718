#include "game/match/hud/MatchSkillView.h"

#include "engine/core/Register.h"
#include "game/cards/IconManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/skill/SkillDatabase.h"

namespace game {

void MatchSkillText::Initialze(int skillID) {
    auto& texts = TextManager::Instance();
    SkillMaster skill = SkillDatabase::Get(skillID);
    auto icon = IconManager::Instance()->GetSkillSprite(skillID);
    Icon->SetSprite(icon);
    Icon->Object()->SetActive(icon != nullptr);
    NameText->SetText(texts.GetString(skill.NameTk));
    LevelText->SetText(texts.GetString("MATCH_SKILL_LEVEL", ""));
    ValueText->SetText(std::to_string(skill.Level));
}

void MatchSkillView::OnCreated() {
    for (const auto& animation : SkillAnimations) animation->Object()->SetActive(false);
}

void MatchSkillView::Play(bool isHome, int skillID, bool isSpecialSkill, bool isCombinationSkill) {
    if (!SkillDatabase::TryGet(skillID)) return;  // an unknown skill has no name to show
    const std::size_t side = isHome ? 0 : 1;
    SkillAnimations[side]->Object()->SetActive(true);
    MatchSkillTexts[side]->Initialze(skillID);
    SkillAnimations[side]->Play(std::string(isSpecialSkill       ? "MatchSpecialSkill"
                                            : isCombinationSkill ? "MatchCombinationSkill"
                                                                 : "MatchSkill") +
                                (isHome ? "Home" : "Away"));
    isPlaying[side] = true;
}

void MatchSkillView::FinishPlay() {
    for (std::size_t side : {0, 1})
        if (std::exchange(isPlaying[side], false))
            SkillAnimations[side]->Play(side == 0 ? "MatchSkillFinishHome" : "MatchSkillFinishAway");
}

REGISTER_COMPONENT(MatchSkillText)
REGISTER_COMPONENT(MatchSkillView)

}  // namespace game
