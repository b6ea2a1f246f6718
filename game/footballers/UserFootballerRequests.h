#pragma once
#include <array>

#include "engine/core/Routine.h"
#include "game/net/club/UserFootballer.h"

namespace game {

// Requests that concern a single footballer. Functions that return a footballer also store him in
// UserFootballerManager. They return null if the request has failed; the error has been displayed in that
// case.
struct UserFootballerRequests {
    using Footballer = std::shared_ptr<UserFootballer>;
    using Points = std::array<int, 13>;  // indexed by AbilityColumn

    static engine::Task<Footballer> RequestSetLockState(int userFootballerID, bool isLocked);
    static engine::Task<Footballer> RequestAssignAbilityPointsAPI(int userFootballerID, Points points);
    static engine::Task<Footballer> RequestSetUserFootballerEquipmentAPI(int userFootballerID,
                                                                         int itemID);  // 0 for the default
    static engine::Routine ClearNewFlag(int userFootballerID);
};

}  // namespace game
