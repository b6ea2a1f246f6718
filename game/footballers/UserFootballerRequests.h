#pragma once
#include <array>
#include <vector>

#include "engine/core/Routine.h"
#include "game/net/club/UserFootballer.h"

namespace game {

// Requests that change a single footballer. Functions that return a footballer also update him in
// UserFootballerManager. If a request fails, they display the error and return null.
struct UserFootballerRequests {
    using Footballer = std::shared_ptr<UserFootballer>;
    using Points = std::array<int, 13>;  // bonus points for each ability, indexed by AbilityColumn

    static engine::Task<Footballer> RequestSetLockState(int userFootballerID, bool isLocked);
    static engine::Task<Footballer> RequestAssignAbilityPointsAPI(int userFootballerID, Points points);
    // Changes a footballer's equipment. Pass 0 as `itemID` for the default equipment.
    static engine::Task<Footballer> RequestSetUserFootballerEquipmentAPI(int userFootballerID, int itemID);
    static engine::Routine ClearNewFlag(int userFootballerID);
    // Reloads the player's data and returns true if all of these footballers have left the club. Returns
    // false if this can't be determined.
    static engine::Task<bool> HaveLeftClub(std::vector<int> userFootballerIDs);
};

}  // namespace game
