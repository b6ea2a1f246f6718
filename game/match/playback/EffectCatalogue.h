#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/match/session/MatchTurnData.h"

namespace game {

// The visual effects to preload for match scenes. `keys` contains the paths of their prefabs, relative to
// "Match/Effects/", in loading order.
struct EffectCatalogue {
    std::vector<std::string> keys;

    // Returns true if the effect is a ball trail.
    bool IsTrail(const std::string& key) const { return trails.contains(key); }

    // Returns the effects for a match: those that any scene can use, and those of the skills in `turns`. With
    // `hasAllSkills` (developer mode), includes the effects of all skills.
    static EffectCatalogue ForMatch(const std::vector<std::shared_ptr<MatchTurnData>>& turns,
                                    bool hasAllSkills);
    static EffectCatalogue ForRecruit();  // returns the effects for the gacha animation
    static EffectCatalogue ForTool();     // returns the effects for the scene editor

private:
    void Add(const std::string& key, bool isTrail);
    template <class Skill>
    void AddSkill(const Skill& skill);
    void AddSkillsOf(const std::vector<std::shared_ptr<MatchTurnData>>& turns);

    std::set<std::string> trails;
};

}  // namespace game
