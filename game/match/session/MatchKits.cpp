#include "game/match/session/MatchKits.h"

#include "game/core/EnumNames.h"

namespace game {

static BodyType BodyOf(int sleeve, BodyType fallback) {
    return Utility::IsEnumDefined<BodyType>(sleeve) ? static_cast<BodyType>(sleeve) : fallback;
}

MatchKits MatchKits::Choose(const UniformMaster& home, const UniformMaster& away) {
    MatchKits kits;
    kits.home = {home.Id, home.Texture1, home.GkTexture1, BodyOf(home.Sleeve1, BodyType::FPLong)};
    kits.away = {away.Id, away.Texture1, away.GkTexture1, BodyOf(away.Sleeve1, BodyType::FPLong)};
    if (home.Color1 == away.Color1) {
        kits.away.fieldTexture = away.Texture2;
        kits.usesSecondAwayKit = Utility::IsEnumDefined<BodyType>(away.Sleeve2);
        kits.away.bodyType = BodyOf(away.Sleeve2, kits.away.bodyType);
    }
    if (home.GkColor1 == away.GkColor1) {
        kits.away.keeperTexture = away.GkTexture2;
        kits.usesSecondAwayKeeperKit = true;
    }
    return kits;
}

}  // namespace game
