#pragma once
#include "game/masterdata/footballer/FootballerFilterFlags.h"

namespace game {

// Which footballers a list shows: bits of FootballerPositionTypeFlags and FootballerRarityFlags.
struct FootballerFilter {
    int positions = static_cast<int>(FootballerPositionTypeFlags::All);
    int rarities = static_cast<int>(FootballerRarityFlags::All);

    // What a mask becomes when one of its toggles is tapped. All is a state of its own, in which no single
    // one is on: the first one chosen leaves it, and it comes back with the last one that goes.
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
