#pragma once
#include "game/core/flow/SceneDeliveryData.h"

namespace game {

// Opens a club's profile.
struct ClubProfileDeliveryData : SceneDeliveryData {
    int UserID = 0;
};

}  // namespace game
