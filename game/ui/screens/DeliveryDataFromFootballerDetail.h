#pragma once
#include "engine/core/Action.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// Data passed to the training screen.
struct DeliveryDataFromFootballerDetail : SceneDeliveryData {
    int UserFootballerID = -1;            // the footballer to train; -1 if none is selected
    engine::Action<> BackButtonCallback;  // opens the previous screen
};

}  // namespace game
