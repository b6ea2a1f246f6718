/*
 * Joins the flag atlas path and the country's IconName with a slash, and loads the sprite at that
 * path.
 */
#include "game/masterdata/region/CountryDatabaseExtension.h"

#include "engine/resources/Resources.h"

namespace game {

engine::SpriteRef CountryDatabaseExtension::GetIconSprite(const CountryMaster& countryData) {
    return engine::Resources::Sprite(std::string(CountryDatabase::FlagIconAtlasPath) + "/" +
                                     countryData.IconName);
}

}  // namespace game
