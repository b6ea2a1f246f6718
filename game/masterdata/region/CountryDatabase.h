#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/CountryMaster.h"

namespace game {

// Countries of origin of the footballers. The flag of a country is the asset "icon/flags/" + IconName +
// ".png" in the common bundles.
class CountryDatabase : public Database<CountryMaster> {
public:
    static constexpr const char* FlagIconAtlasPath = "Atlases/NationalFlagAtlas";
};

}  // namespace game
