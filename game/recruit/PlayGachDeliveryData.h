#pragma once
#include "game/core/flow/SceneDeliveryData.h"

namespace game {

// Opens the presentation of a recruitment.
struct PlayGachDeliveryData : SceneDeliveryData {
    bool IsTutorial = false;
};

}  // namespace game
