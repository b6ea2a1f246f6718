#pragma once
#include "game/core/flow/SceneDeliveryData.h"

namespace game {

// Starts a match.
struct MatchDeliveryData : SceneDeliveryData {
    bool IsTutorial = false;
};

}  // namespace game
