/*
 * Announces skills on two sides, with index 0 for the left and 1 for the right in all three
 * containers. Play fills the texts of a side, starts its opening clip and sets its flag;
 * FinishPlay uses the flags to choose the closing clips.
 */
#include "game/match/hud/MatchSkillView.h"

#include "engine/core/Register.h"
#include "game/cards/IconManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/skill/SkillDatabase.h"

namespace game {

void MatchSkillText::Initialze(int skillID) {
    const SkillMaster skill = SkillDatabase::Get(skillID);
    const auto icon = IconManager::Instance()->GetSkillSprite(skillID);
    Icon->SetSprite(icon);
    Icon->Object()->SetActive(icon != nullptr);
    NameText->SetText(TextOf(skill.NameTk));
    LevelText->SetText(TextOf("MATCH_SKILL_LEVEL", ""));
    ValueText->SetText(std::to_string(skill.Level));
}

void MatchSkillView::OnCreated() {
    for (const auto& animation : SkillAnimations) animation->Object()->SetActive(false);
}

void MatchSkillView::Play(bool isHome, int skillID, bool isSpecialSkill, bool isCombinationSkill) {
    if (!SkillDatabase::TryGet(skillID)) return;  // an unknown skill has no name to show

    std::string clip = "MatchSkill";
    // The special clip takes precedence if both flags are set.
    if (isSpecialSkill)
        clip = "MatchSpecialSkill";
    else if (isCombinationSkill)
        clip = "MatchCombinationSkill";
    // The side completes the clip name: a combination skill on the right plays
    // "MatchCombinationSkillAway".
    clip += isHome ? "Home" : "Away";

    const std::size_t side = isHome ? 0 : 1;
    SkillAnimations[side]->Object()->SetActive(true);
    MatchSkillTexts[side]->Initialze(skillID);
    SkillAnimations[side]->Play(clip);
    isPlaying[side] = true;
}

void MatchSkillView::FinishPlay() {
    if (isPlaying[0]) SkillAnimations[0]->Play("MatchSkillFinishHome");
    if (isPlaying[1]) SkillAnimations[1]->Play("MatchSkillFinishAway");
    // Without this reset, another call would replay the closing clips and IsPlaying would stay
    // true.
    isPlaying = {};
}

REGISTER_COMPONENT(MatchSkillText)
REGISTER_COMPONENT(MatchSkillView)

}  // namespace game
