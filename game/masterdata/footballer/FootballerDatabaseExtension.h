#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/masterdata/footballer/FootballerAttributeType.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerPositionType.h"

namespace game {

// Calculates properties of a footballer card, such as its abilities at a given level, from the master tables.
struct FootballerDatabaseExtension {
    static std::string GetVisibleName(const FootballerMaster& footballerData, bool isLong);
    // Returns the person's short name, without the card's version and class, which GetVisibleName appends.
    static std::string GetShootName(const FootballerMaster& footballerData);
    static std::string GetBackName(const FootballerMaster& footballerData);  // name on the back of the shirt

    static FootballerPositionType GetBasePosition(const FootballerMaster& footballerData);
    static bool CheackBasePosition(const FootballerMaster& footballerData,
                                   FootballerPositionType positionType);
    static FootballerAttributeType GetAttributeType(const FootballerMaster& footballerData);

    static int GetLevelGroupID(const FootballerMaster& footballerData);
    static int GetLevelMax(const FootballerMaster& footballerData);

    static std::vector<int> GetSkillList(const FootballerMaster& footballerData);
    // Returns -1 if the card has no captain skill.
    static int GetCaptainSkillID(const FootballerMaster& footballerData);

    static int GetAbility(const FootballerMaster& footballerData, int level,
                          FootballerAbilityType abilityType);

    // Returns the mean of the abilities that are relevant to the footballer's position, each multiplied by
    // `correctionNum` (default: 1).
    static int GetTotalPower(const FootballerMaster& footballerData, int level,
                             std::optional<float> correctionNum = std::nullopt);
};

}  // namespace game
