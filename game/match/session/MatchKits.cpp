/*
 * Both clubs start in their first kits, and only the away side then changes where colours match.
 * Outfield and keeper colours are compared separately, so the away side can combine a first
 * outfield kit with a second keeper kit, or the reverse.
 */
#include "game/match/session/MatchKits.h"

#include "game/core/EnumNames.h"

namespace game {
namespace {

// A sleeve number that is no BodyType value gives the fallback, so the cast never produces an
// undefined enum value.
BodyType BodyOf(int sleeve, BodyType fallback) {
    return Utility::IsEnumDefined<BodyType>(sleeve) ? static_cast<BodyType>(sleeve) : fallback;
}

MatchKits::Side FirstKitOf(const UniformMaster& club) {
    return {.uniformID = club.Id,
            .fieldTexture = club.Texture1,
            .keeperTexture = club.GkTexture1,
            .bodyType = BodyOf(club.Sleeve1, BodyType::FPLong)};
}

}  // namespace

MatchKits MatchKits::Choose(const UniformMaster& home, const UniformMaster& away) {
    MatchKits kits;
    kits.home = FirstKitOf(home);
    kits.away = FirstKitOf(away);
    if (home.Color1 == away.Color1) {
        kits.away.fieldTexture = away.Texture2;
        kits.usesSecondAwayKit = Utility::IsEnumDefined<BodyType>(away.Sleeve2);
        // The fallback is still the body type of the first kit here, so an undefined Sleeve2
        // leaves it unchanged.
        kits.away.bodyType = BodyOf(away.Sleeve2, kits.away.bodyType);
    }

    if (home.GkColor1 == away.GkColor1) {
        kits.away.keeperTexture = away.GkTexture2;
        kits.usesSecondAwayKeeperKit = true;
    }
    return kits;
}

}  // namespace game
