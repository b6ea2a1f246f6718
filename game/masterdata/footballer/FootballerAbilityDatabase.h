#pragma once
#include <vector>

#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerAbilityMaster.h"

namespace game {

// The initial abilities of a footballer card, and the footballer's best positions. Positions are stored as
// upper-case codes, such as "CAM".
class FootballerAbilityDatabase : public Database<FootballerAbilityMaster> {
public:
    // Return the codes of the positions that suit the footballer best, and of those that suit him well. Each
    // list has three entries; unused entries are empty.
    static std::vector<MasterText> GetBestPositionList(int key);
    static std::vector<MasterText> GetGoodPositionList(int key);
};

// Returns the value of an ability, or 0 if the table has no column for it.
int GetByFootballerAbilityType(const FootballerAbilityMaster& footballerAbilityData,
                               FootballerAbilityType type);

struct FootballerAbilityDatabaseExtension {
    // Like GetByFootballerAbilityType, but also logs an error if the table has no column for the ability.
    static int GetAbilityInitial(const FootballerAbilityMaster& footballerAbilityData,
                                 FootballerAbilityType abilityType);

    static int GetTotal(const FootballerAbilityMaster& data);
    static float GoalKeeperTotal(const FootballerAbilityMaster& data);
    // Return the strength of a footballer in attack and in defence, and write it to the log of the match
    // laboratory. Implemented in devtools/prototype/TestFootballers.cpp.
    static float OffenseJudeRatio(float ratio, const FootballerAbilityMaster& data);
    static float DefenceJudeRatio(float ratio, const FootballerAbilityMaster& data);
};

}  // namespace game
