#pragma once
#include "game/masterdata/equipment/BodyType.h"
#include "game/masterdata/equipment/UniformDatabase.h"

namespace game {

// What both sides wear: the away side changes its shirts when the colours are the same.
struct MatchKits {
    struct Side {
        int uniformID = 1, fieldTexture = 1, keeperTexture = 1;
        BodyType bodyType = BodyType::FPLong;  // of field players
    };
    Side home, away;
    bool isAwayFieldSecond = false, isAwayKeeperSecond = false;

    static MatchKits Choose(const UniformMaster& home, const UniformMaster& away);
};

}  // namespace game
