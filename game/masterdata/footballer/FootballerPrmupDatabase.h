#pragma once
#include <vector>

#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerPrmupMaster.h"

namespace game {

// How much each ability rises with a level, and how many points a level gives to hand out: both in
// hundredths.
class FootballerPrmupDatabase : public Database<FootballerPrmupMaster> {
public:
    static std::vector<int> GetParamList(int key);  // the rises of Pas to Rea in the order of the types
};

struct FootballerPrmupDatabaseExtension {
    static int GetAbilityRise(const FootballerPrmupMaster& footballerPrmupData,
                              FootballerAbilityType abilityType);
};

}  // namespace game
