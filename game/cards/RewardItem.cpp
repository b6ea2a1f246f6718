/*
 * Switches between two child icons so that only the one for the current reward is active, then
 * passes the master ID on to it. Rewarded items are shown without the mark for new items.
 */
#include "game/cards/RewardItem.h"

#include "engine/core/Register.h"

namespace game {

void RewardItem::SetItem(int itemID, int count) {
    Item->Object()->SetActive(true);
    Footballer->Object()->SetActive(false);
    constexpr bool isNew = false;
    Item->SetupWithMasterData(ItemIcon::ViewType::LoginBonus, itemID, count, isNew);
}

void RewardItem::SetFootballer(int footballerID, FootballerIcon::ViewType view) {
    Item->Object()->SetActive(false);
    Footballer->Object()->SetActive(true);
    Footballer->SetupWithMasterData(view, footballerID, FootballerSortType::Non);
}

REGISTER_COMPONENT(RewardItem)

}  // namespace game
