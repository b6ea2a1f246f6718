#pragma once
#include "engine/resources/Texture.h"
#include "game/masterdata/region/CountryDatabase.h"

namespace game {

struct CountryDatabaseExtension {
    // Returns a country's flag from the images that ship with the client, or null if it isn't among them.
    static engine::SpriteRef GetIconSprite(const CountryMaster& countryData);
};

}  // namespace game
