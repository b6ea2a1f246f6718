#pragma once
#include <vector>

#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerPrmupMaster.h"

namespace game {

// The growth of each ability per level, and the number of bonus points per level, both in hundredths.
class FootballerPrmupDatabase : public Database<FootballerPrmupMaster> {
public:
    // Returns the growth of each ability, in the order of FootballerAbilityType.
    static std::vector<int> GetParamList(int key);
};

struct FootballerPrmupDatabaseExtension {
    static int GetAbilityRise(const FootballerPrmupMaster& footballerPrmupData,
                              FootballerAbilityType abilityType);
};

}  // namespace game
