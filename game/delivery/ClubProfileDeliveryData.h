#pragma once
#include <string>

#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// Data passed to the club profile screen.
struct ClubProfileDeliveryData : SceneDeliveryData {
    int UserID = 0;
    std::string GameID;  // ID of the club as displayed to players
};

// Data passed to the screen for editing the player's club profile: the club's message, and the two
// footballers who model its kits.
struct ClubProfileUniformDeliveryData : SceneDeliveryData {
    // Card IDs of the footballers who model the home kit and the away kit.
    int FootballerId1st = 1000101, FootballerId2nd = 1000401;
    bool IsCaptain = true;  // true if FootballerId1st is the captain
    std::string Message;
};

}  // namespace game
