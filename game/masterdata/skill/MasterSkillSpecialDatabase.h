#pragma once
#include <optional>
#include <vector>

#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterSkillSpecialMaster.h"

namespace game {

// Special skills: of one person alone, or of up to four who must play together (combination skills).
class MasterSkillSpecialDatabase : public Database<MasterSkillSpecialMaster> {
public:
    // The combination skills, shared by everybody; the squad grid fills it once.
    static inline std::vector<MasterSkillSpecialMaster> AllCombinationSkillList;

    // Nothing when the skill is no combination, which is logged.
    static std::optional<std::vector<int>> GetCombinationPersonIDList(const MasterSkillSpecialMaster& skill);
    static bool IsContainPersonIDInCombinationSkill(const MasterSkillSpecialMaster& skill, int personID);
};

}  // namespace game
