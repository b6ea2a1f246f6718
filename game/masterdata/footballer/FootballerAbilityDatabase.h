#pragma once
#include <vector>

#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerAbilityMaster.h"

namespace game {

// The abilities that a card starts with, and where on the pitch its footballer plays best. A position is
// written as its code in capitals ("CAM").
class FootballerAbilityDatabase : public Database<FootballerAbilityMaster> {
public:
    // Always three entries each; free ones hold no text.
    static std::vector<MasterText> GetBestPositionList(int key);
    static std::vector<MasterText> GetGoodPositionList(int key);
};

// The ability of a type that a row holds; 0 for types that have no column.
int GetByFootballerAbilityType(const FootballerAbilityMaster& footballerAbilityData,
                               FootballerAbilityType type);

struct FootballerAbilityDatabaseExtension {
    // The same, and a type without a column is logged.
    static int GetAbilityInitial(const FootballerAbilityMaster& footballerAbilityData,
                                 FootballerAbilityType abilityType);

    static int GetTotal(const FootballerAbilityMaster& data);
    static float GoalKeeperTotal(const FootballerAbilityMaster& data);
};

}  // namespace game
