#pragma once
#include <array>

#include "engine/core/Routine.h"
#include "game/net/club/UserFootballer.h"

namespace game {

// Small requests about single footballers. Each answers the footballer as the server has him afterwards, who
// is stored then; null when it failed and has shown why.
struct FootballerCare {
    using Footballer = std::shared_ptr<UserFootballer>;
    using Points = std::array<int, 13>;  // by AbilityColumn

    static engine::Answer<Footballer> RequestSetLockState(int userFootballerID, bool isLocked);
    static engine::Answer<Footballer> RequestAssignAbilityPointsAPI(int userFootballerID, Points points);
    static engine::Answer<Footballer> RequestSetUserFootballerEquipmentAPI(int userFootballerID,
                                                                           int itemID);  // 0: the usual one
    static engine::Routine ClearNewFlag(int userFootballerID);
};

}  // namespace game
