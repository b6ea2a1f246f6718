#pragma once
#include "game/net/GachaMessages.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// The result of a gacha draw: new footballers and items. Passed from the recruitment screen to the animation
// that reveals them, then to the result screen, and finally back to the recruitment screen, which displays
// the same campaign again.
struct PlayGachDeliveryData : SceneDeliveryData {
    List<MessagePlayGacha::PlayGachaItemList> playGachaItemList;
    List<MessagePlayGacha::PlayGachaBonusList> playGachaBounsList;
    int nowBannerID = 0;      // ID of the selected recruitment campaign
    bool IsTutorial = false;  // true for the free gacha draw of a new player
    // True if some of the footballers or items were sent to the player's present box, because the club's
    // inventory is full.
    bool FootballerMaxOver = false, ItemMaxOver = false;
};

}  // namespace game
