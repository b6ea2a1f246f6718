/*
 * Collects the people of a combination skill from its four person columns, and tests whether
 * someone is among them.
 */
#include "game/masterdata/skill/MasterSkillSpecialDatabase.h"

#include <algorithm>

#include "game/core/Debug.h"

namespace game {

std::optional<std::vector<int>> MasterSkillSpecialDatabase::GetCombinationPersonIDList(
    const MasterSkillSpecialMaster& skill) {
    std::vector<int> persons = {skill.PersonId1, skill.PersonId2, skill.PersonId3, skill.PersonId4};
    // Columns with 0 or less are unused: 12, 0, 30, 0 becomes {12, 30}, but 12, 0, 0, 0 leaves one
    // person and is rejected.
    std::erase_if(persons, [](int person) { return person <= 0; });
    if (persons.size() >= 2) return persons;
    Debug::LogError("絆スキルではありません");
    return std::nullopt;
}

bool MasterSkillSpecialDatabase::IsContainPersonIDInCombinationSkill(const MasterSkillSpecialMaster& skill,
                                                                     int personID) {
    auto persons = GetCombinationPersonIDList(skill);
    return persons && std::find(persons->begin(), persons->end(), personID) != persons->end();
}

}  // namespace game
