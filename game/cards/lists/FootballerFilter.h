#pragma once
#include "game/masterdata/footballer/FootballerFilterFlags.h"

namespace game {

// A filter for lists of footballers: bit masks of FootballerPositionTypeFlags and FootballerRarityFlags.
struct FootballerFilter {
    int positions = static_cast<int>(FootballerPositionTypeFlags::All);
    int rarities = static_cast<int>(FootballerRarityFlags::All);

    // Returns the new bit mask after the player has switched the toggle for `flag` on or off. `all` contains
    // all flags and has its own toggle, which replaces the others: the result is `all` if no flag remains.
    static int MaskAfterTap(int mask, int flag, bool isOn, int all) {
        if (flag == all) return all;
        if (isOn) return mask == all ? flag : mask | flag;
        if (mask == all) return all;
        const int remainingMask = (mask & flag) == flag ? mask & ~flag : mask;
        return remainingMask ? remainingMask : all;
    }
    // Returns true if the toggle for `flag` is on.
    static bool IsOn(int mask, int flag, int all) {
        return mask == all ? flag == all : (mask & flag) == flag;
    }
};

}  // namespace game
