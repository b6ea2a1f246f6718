#pragma once
#include <vector>

#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerPrmupMaster.h"

namespace game {

// How much each ability grows per level, and how many bonus points a footballer receives per level. All
// values are in hundredths of a point.
class FootballerPrmupDatabase : public Database<FootballerPrmupMaster> {
public:
    // Returns how much each ability grows per level, in the order of FootballerAbilityType.
    static std::vector<int> GetParamList(int key);
};

struct FootballerPrmupDatabaseExtension {
    static int GetAbilityRise(const FootballerPrmupMaster& footballerPrmupData,
                              FootballerAbilityType abilityType);
};

}  // namespace game
