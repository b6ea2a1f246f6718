#pragma once
#include <string>

#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// Opens a club's profile.
struct ClubProfileDeliveryData : SceneDeliveryData {
    int UserID = 0;
    std::string GameID;  // as it is shown to players
};

// Opens the settings of the player's club: who shows its kits there, and its message.
struct ClubProfileUniformDeliveryData : SceneDeliveryData {
    int FootballerId1st = 1000101, FootballerId2nd = 1000401;  // cards
    bool IsCaptain = true;                                     // the first one
    std::string Message;
};

}  // namespace game
