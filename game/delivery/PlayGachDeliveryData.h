#pragma once
#include "game/net/GachaMessages.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// The result of drawing new footballers and items. Passed from the recruit screen to the animation that
// reveals them, then to the result screen, and back to the recruit screen.
struct PlayGachDeliveryData : SceneDeliveryData {
    List<MessagePlayGacha::PlayGachaItemList> playGachaItemList;
    List<MessagePlayGacha::PlayGachaBonusList> playGachaBounsList;
    int nowBannerID = 0;      // ID of the selected recruitment campaign
    bool IsTutorial = false;  // true for the first draw of a new player
    // True if some of the footballers or items were sent to the player's presents, because the club has no
    // room for them.
    bool FootballerMaxOver = false, ItemMaxOver = false;
};

}  // namespace game
