#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/match/session/MatchTurnData.h"

namespace game {

// The effects to load before playback starts. Keys are prefab paths relative to "Match/Effects/", in loading
// order.
struct EffectCatalogue {
    std::vector<std::string> keys;

    bool IsTrail(const std::string& key) const { return trails.contains(key); }  // true for ball trails

    // Returns the effects that any scene can use, and those of the skills in `turns`. With `hasAllSkills`
    // (developer mode), includes the effects of all skills.
    static EffectCatalogue ForMatch(const std::vector<std::shared_ptr<MatchTurnData>>& turns,
                                    bool hasAllSkills);
    static EffectCatalogue ForRecruit();
    static EffectCatalogue ForTool();

private:
    void Add(const std::string& key, bool isTrail);
    template <class Skill>
    void AddSkill(const Skill& skill);

    std::set<std::string> trails;
};

}  // namespace game
