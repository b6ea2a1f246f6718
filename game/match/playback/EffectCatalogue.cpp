/*
 * Collects the paths of the effects to preload, without loading anything. The three factory
 * functions each choose a different set for a match, the gacha animation or the scene editor. All
 * paths go through Add, which keeps the list free of duplicates; trails are also recorded in a
 * set, which IsTrail queries.
 */
#include "game/match/playback/EffectCatalogue.h"

#include <algorithm>

#include "game/match/playback/MatchEffectType.h"

namespace game {

using Kind = MatchSkillEffectType;

void EffectCatalogue::Add(const std::string& key, bool isTrail) {
    // The linear search keeps the order of first insertion, which is the loading order; a sorted
    // set would lose it.
    if (std::find(keys.begin(), keys.end(), key) == keys.end()) keys.push_back(key);
    // This also runs for a known path, so an effect that was first added as something else can
    // still become a trail.
    if (isTrail) trails.insert(key);
}

template <class Skill>
void EffectCatalogue::AddSkill(const Skill& skill) {
    auto addEffect = [this](Kind kind, const std::string& name) {
        // An empty name means that the skill has no effect of this kind. Otherwise the path is the
        // one for the kind followed by the name.
        if (!name.empty()) Add(GetResourcesPath(kind) + name, kind == Kind::Trail);
    };
    addEffect(Kind::Burst, skill.PositionEffect);
    addEffect(Kind::Aura, skill.AuraEffect);
    addEffect(Kind::Trail, skill.TailEffect);
    addEffect(Kind::Hit, skill.HitEffect);
    addEffect(Kind::Area, skill.AreaEffect);
}

// Adds the effects of all skills that are used in the turns: first the normal skills, then the special ones.
void EffectCatalogue::AddSkillsOf(const std::vector<std::shared_ptr<MatchTurnData>>& turns) {
    for (const auto& turn : turns)
        for (const auto* skill : {&turn->OffenseSkillNormalMaster, &turn->DefenseSkillNormalMaster,
                                  &turn->ShooterSkillNormalMaster, &turn->BlockerSkillNormalMaster})
            if (*skill) AddSkill(**skill);
    for (const auto& turn : turns)
        if (turn->SpecialMaster) AddSkill(*turn->SpecialMaster);
}

EffectCatalogue EffectCatalogue::ForMatch(const std::vector<std::shared_ptr<MatchTurnData>>& turns,
                                          bool hasAllSkills) {
    EffectCatalogue catalogue;
    catalogue.AddSkillsOf(turns);
    if (hasAllSkills) {
        // Skills already added for the turns keep their earlier place in the order, because Add
        // ignores repeated paths.
        for (const auto& skill : SkillNormalDatabase::GetAll()) catalogue.AddSkill(skill);
        for (const auto& skill : MasterSkillSpecialDatabase::GetAll()) catalogue.AddSkill(skill);
    }

    // Add the default trails and the effects that don't belong to skills.
    for (const auto& effect : matchEffectTypeValues) {
        const Kind kind = KindOf(effect.member);
        // Max is skipped, and gacha trails are left to the recruit catalogue.
        if (effect.member == MatchEffectType::Max || kind == Kind::GachaTrail) continue;
        const bool isTrail = kind == Kind::Trail;
        // Skill effects other than trails are left out here, since AddSkill adds the ones that are
        // needed by name.
        if (isTrail || !IsSkillEffect(kind)) catalogue.Add(GetResourcesPath(effect.member), isTrail);
    }
    return catalogue;
}

EffectCatalogue EffectCatalogue::ForRecruit() {
    EffectCatalogue catalogue;
    for (const auto& effect : matchEffectTypeValues) {
        if (effect.member == MatchEffectType::Max) continue;
        const Kind kind = KindOf(effect.member);
        // Here the gacha trails and flashes count as trails, while the ball trails of a match
        // don't.
        const bool isTrail = kind == Kind::GachaTrail || kind == Kind::GachaFlash;
        catalogue.Add(GetResourcesPath(effect.member), isTrail);
    }
    return catalogue;
}

EffectCatalogue EffectCatalogue::ForTool() {
    EffectCatalogue catalogue = ForRecruit();
    // ForRecruit has already listed these paths, so they only need to be marked as trails, in
    // addition to the gacha ones.
    for (const auto& effect : matchEffectTypeValues)
        if (KindOf(effect.member) == Kind::Trail) catalogue.trails.insert(GetResourcesPath(effect.member));
    return catalogue;
}

}  // namespace game
