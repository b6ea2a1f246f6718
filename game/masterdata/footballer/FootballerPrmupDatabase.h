#pragma once
#include <vector>

#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerPrmupMaster.h"

namespace game {

// The growth of each ability per level, and the number of bonus points per level, both in hundredths.
class FootballerPrmupDatabase : public Database<FootballerPrmupMaster> {
public:
    static std::vector<int> GetParamList(int key);  // growth of each ability, from Pas to Rea
};

struct FootballerPrmupDatabaseExtension {
    static int GetAbilityRise(const FootballerPrmupMaster& footballerPrmupData,
                              FootballerAbilityType abilityType);
};

}  // namespace game
