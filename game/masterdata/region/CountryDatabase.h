#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/CountryMaster.h"

namespace game {

// The countries that footballers come from. Their flags are in the common bundles, at
// "icon/flags/" + IconName + ".png".
class CountryDatabase : public Database<CountryMaster> {
public:
    static constexpr const char* FlagIconAtlasPath = "Atlases/NationalFlagAtlas";
};

}  // namespace game
