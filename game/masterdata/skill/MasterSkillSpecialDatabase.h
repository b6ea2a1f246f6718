#pragma once
#include <optional>
#include <vector>

#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterSkillSpecialMaster.h"

namespace game {

// Special skills of a single person, and combination skills of two to four people who must play together.
class MasterSkillSpecialDatabase : public Database<MasterSkillSpecialMaster> {
public:
    // All combination skills. FootballerCombinationController fills the list on first use.
    static inline std::vector<MasterSkillSpecialMaster> AllCombinationSkillList;

    // Returns the people who must play together for a combination skill. For other skills, logs an error and
    // returns std::nullopt.
    static std::optional<std::vector<int>> GetCombinationPersonIDList(const MasterSkillSpecialMaster& skill);
    static bool IsContainPersonIDInCombinationSkill(const MasterSkillSpecialMaster& skill, int personID);
};

}  // namespace game
