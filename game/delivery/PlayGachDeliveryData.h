#pragma once
#include "game/net/GachaMessages.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// The result of a draw. Passed from the recruit screen to the presentation, then to the result screen and
// back.
struct PlayGachDeliveryData : SceneDeliveryData {
    List<MessagePlayGacha::PlayGachaItemList> playGachaItemList;
    List<MessagePlayGacha::PlayGachaBonusList> playGachaBounsList;
    int nowBannerID = 0;      // the campaign shown in the centre
    bool IsTutorial = false;  // a new player's first draw
    // Some were sent to the present box for lack of room.
    bool FootballerMaxOver = false, ItemMaxOver = false;
};

}  // namespace game
