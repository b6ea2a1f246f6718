#pragma once
#include <optional>
#include <vector>

#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterSkillSpecialMaster.h"

namespace game {

// Special skills of a single person, and combination skills of two to four people who must play together.
class MasterSkillSpecialDatabase : public Database<MasterSkillSpecialMaster> {
public:
    // All combination skills. Filled once by the squad grid.
    static inline std::vector<MasterSkillSpecialMaster> AllCombinationSkillList;

    // Returns no value and logs an error if the skill isn't a combination skill.
    static std::optional<std::vector<int>> GetCombinationPersonIDList(const MasterSkillSpecialMaster& skill);
    static bool IsContainPersonIDInCombinationSkill(const MasterSkillSpecialMaster& skill, int personID);
};

}  // namespace game
