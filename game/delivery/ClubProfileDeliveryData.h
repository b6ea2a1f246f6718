#pragma once
#include <string>

#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// Passed to the club profile screen.
struct ClubProfileDeliveryData : SceneDeliveryData {
    int UserID = 0;
    std::string GameID;  // as displayed to players
};

// Passed to the profile settings of the player's club: the footballers who model its kits, and its message.
struct ClubProfileUniformDeliveryData : SceneDeliveryData {
    int FootballerId1st = 1000101, FootballerId2nd = 1000401;  // card IDs
    bool IsCaptain = true;                                     // the first footballer is the captain
    std::string Message;
};

}  // namespace game
