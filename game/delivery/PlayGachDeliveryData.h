#pragma once
#include "game/net/GachaMessages.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// The result of a draw of new footballers and items. Passed from the recruit screen to the presentation of
// the draw, then to the result screen, and back to the recruit screen.
struct PlayGachDeliveryData : SceneDeliveryData {
    List<MessagePlayGacha::PlayGachaItemList> playGachaItemList;
    List<MessagePlayGacha::PlayGachaBonusList> playGachaBounsList;
    int nowBannerID = 0;      // ID of the campaign selected on the recruit screen
    bool IsTutorial = false;  // true for the first draw of a new player
    // True if some of the footballers or items were sent to the list of presents, because the club has
    // reached the maximum number.
    bool FootballerMaxOver = false, ItemMaxOver = false;
};

}  // namespace game
