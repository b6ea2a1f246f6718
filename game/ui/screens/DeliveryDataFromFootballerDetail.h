#pragma once
#include "engine/core/Action.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// Opens the training screen, for one footballer or for none.
struct DeliveryDataFromFootballerDetail : SceneDeliveryData {
    int UserFootballerID = -1;
    engine::Action<> BackButtonCallback;
};

}  // namespace game
