#include "game/match/playback/EffectCatalogue.h"

#include <algorithm>

#include "game/match/playback/MatchEffectType.h"

namespace game {

using Kind = MatchSkillEffectType;

void EffectCatalogue::Add(const std::string& key, bool isTrail) {
    if (std::find(keys.begin(), keys.end(), key) == keys.end()) keys.push_back(key);
    if (isTrail) trails.insert(key);
}

template <class Skill>
void EffectCatalogue::AddSkill(const Skill& skill) {
    auto add = [this](Kind kind, const std::string& name) {
        if (!name.empty()) Add(GetResourcesPath(kind) + name, kind == Kind::Trail);
    };
    add(Kind::Burst, skill.PositionEffect);
    add(Kind::Aura, skill.AuraEffect);
    add(Kind::Trail, skill.TailEffect);
    add(Kind::Hit, skill.HitEffect);
    add(Kind::Area, skill.AreaEffect);
}

EffectCatalogue EffectCatalogue::ForMatch(const std::vector<std::shared_ptr<MatchTurnData>>& turns,
                                          bool hasAllSkills) {
    EffectCatalogue all;
    // IDs of the skills that have been added. Normal and special skills have separate sets, because their IDs
    // can overlap.
    std::set<int> addedSkills, addedSpecialSkills;
    std::vector<MasterSkillSpecialMaster> special;
    for (const auto& turn : turns) {
        if (turn->SpecialMaster && addedSpecialSkills.insert(turn->SpecialSkillID).second)
            special.push_back(*turn->SpecialMaster);
        const std::pair<int, const std::optional<SkillNormalMaster>&> skills[] = {
            {turn->OffenseSkillID, turn->OffenseSkillNormalMaster},
            {turn->DefenseSkillID, turn->DefenseSkillNormalMaster},
            {turn->ShooterSkillID, turn->ShooterSkillNormalMaster},
            {turn->BlockerSkillID, turn->BlockerSkillNormalMaster}};
        for (const auto& [id, skill] : skills)
            if (id > 0 && skill && addedSkills.insert(id).second) all.AddSkill(*skill);
    }
    for (const auto& skill : special) all.AddSkill(skill);
    if (hasAllSkills) {
        for (const auto& skill : SkillNormalDatabase::GetAll()) all.AddSkill(skill);
        for (const auto& skill : MasterSkillSpecialDatabase::GetAll()) all.AddSkill(skill);
    }
    for (const auto& effect : matchEffectTypeValues) {
        Kind kind = KindOf(effect.member);
        if (effect.member == MatchEffectType::Max || kind == Kind::GachaTrail) continue;
        if (kind == Kind::Trail || !IsSkillEffect(kind))
            all.Add(GetResourcesPath(effect.member), kind == Kind::Trail);
    }
    return all;
}

EffectCatalogue EffectCatalogue::ForRecruit() {
    EffectCatalogue all;
    for (const auto& effect : matchEffectTypeValues) {
        Kind kind = KindOf(effect.member);
        if (effect.member != MatchEffectType::Max)
            all.Add(GetResourcesPath(effect.member), kind == Kind::GachaTrail || kind == Kind::GachaFlash);
    }
    return all;
}

EffectCatalogue EffectCatalogue::ForTool() {
    EffectCatalogue all = ForRecruit();
    for (const auto& effect : matchEffectTypeValues)
        if (KindOf(effect.member) == Kind::Trail) all.trails.insert(GetResourcesPath(effect.member));
    return all;
}

}  // namespace game
