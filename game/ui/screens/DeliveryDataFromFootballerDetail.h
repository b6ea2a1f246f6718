#pragma once
#include "engine/core/Action.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// Data passed to the training screen: the footballer to train, or -1 if no footballer is selected.
struct DeliveryDataFromFootballerDetail : SceneDeliveryData {
    int UserFootballerID = -1;
    engine::Action<> BackButtonCallback;
};

}  // namespace game
