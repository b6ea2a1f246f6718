#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/match/session/MatchTurnData.h"

namespace game {

// The effects that are loaded before anything plays: prefabs below "Match/Effects/", in the order of loading.
struct EffectCatalogue {
    std::vector<std::string> keys;

    bool IsTrail(const std::string& key) const { return trails.contains(key); }  // hangs on the ball

    // What every scene may ask for, and what the skills of these turns bring; for developers: of all skills.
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
