#pragma once
#include "game/masterdata/footballer/FootballerFilterFlags.h"

namespace game {

// A filter for lists of footballers: bit masks of FootballerPositionTypeFlags and FootballerRarityFlags.
struct FootballerFilter {
    int positions = static_cast<int>(FootballerPositionTypeFlags::All);
    int rarities = static_cast<int>(FootballerRarityFlags::All);

    // Returns the new mask after one of its toggles has been tapped. `all` is a separate state in which no
    // individual toggle is on: selecting a toggle leaves it, and deselecting the last one returns to it.
    static int Switched(int mask, int flag, bool isOn, int all) {
        if (flag == all) return all;
        if (isOn) return mask == all ? flag : mask | flag;
        if (mask == all) return all;
        const int rest = (mask & flag) == flag ? mask & ~flag : mask;
        return rest ? rest : all;
    }
    static bool IsOn(int mask, int flag, int all) {
        return mask == all ? flag == all : (mask & flag) == flag;
    }
};

}  // namespace game
