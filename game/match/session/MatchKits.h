#pragma once
#include "game/masterdata/equipment/BodyType.h"
#include "game/masterdata/equipment/UniformDatabase.h"

namespace game {

// The kits of both clubs in a match. The away side wears its second kit if both first kits have the same
// colour.
struct MatchKits {
    struct Side {
        int uniformID = 1, fieldTexture = 1, keeperTexture = 1;
        BodyType bodyType = BodyType::FPLong;  // body type of the outfield players
    };
    Side home, away;
    bool usesSecondAwayKit = false, usesSecondAwayKeeperKit = false;

    static MatchKits Choose(const UniformMaster& home, const UniformMaster& away);
};

}  // namespace game
