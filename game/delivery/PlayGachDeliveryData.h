#pragma once
#include "game/net/GachaMessages.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// Goes with a draw from the recruit screen through its presentation to the result and back.
struct PlayGachDeliveryData : SceneDeliveryData {
    List<MessagePlayGacha::PlayGachaItemList> playGachaItemList;
    List<MessagePlayGacha::PlayGachaBonusList> playGachaBounsList;
    int nowBannerID = 0;                                  // the campaign that stood in the middle
    bool IsTutorial = false;                              // a new player's first draw
    bool FootballerMaxOver = false, ItemMaxOver = false;  // what found no room lies in the present box
};

}  // namespace game
