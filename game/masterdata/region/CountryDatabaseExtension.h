#pragma once
#include "engine/resources/Texture.h"
#include "game/masterdata/region/CountryDatabase.h"

namespace game {

struct CountryDatabaseExtension {
    // Returns the flag that ships with the client, or null if there is none with that name.
    static engine::SpriteRef GetIconSprite(const CountryMaster& countryData);
};

}  // namespace game
