#pragma once
#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerPositionMaster.h"

namespace game {

// The positions in a formation, such as striker (ST), with their cells on the pitch.
class FootballerPositionDatabase : public Database<FootballerPositionMaster> {
public:
    // Returns true if both positions belong to goalkeepers, or both to field players.
    static bool IsContainedFPOrGK(FootballerPositionType targetType, FootballerPositionType comparedType) {
        if (comparedType == FootballerPositionType::Gk) return targetType == FootballerPositionType::Gk;
        return targetType >= FootballerPositionType::Fw && targetType <= FootballerPositionType::Df;
    }
};

}  // namespace game
