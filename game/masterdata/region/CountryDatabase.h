#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/CountryMaster.h"

namespace game {

// Countries of origin of the footballers. The flags are in the common bundles, under "icon/flags/" + IconName
// + ".png".
class CountryDatabase : public Database<CountryMaster> {
public:
    static constexpr const char* FlagIconAtlasPath = "Atlases/NationalFlagAtlas";
};

}  // namespace game
