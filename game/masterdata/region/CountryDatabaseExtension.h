#pragma once
#include "engine/resources/Texture.h"
#include "game/masterdata/region/CountryDatabase.h"

namespace game {

struct CountryDatabaseExtension {
    // The flag that is built into the client; null when there is none of that name.
    static engine::SpriteRef GetIconSprite(const CountryMaster& countryData);
};

}  // namespace game
