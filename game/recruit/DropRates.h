#pragma once
#include "game/recruit/GachaEventList.h"

namespace game {

struct DetailsItemData {
    std::string NameString;
    int FootballerID = 0;  // footballer ID or item ID
    float Weight = 0;      // probability in percent
    GachaEventList::PickUpType ItemType = GachaEventList::PickUpType::Item;
    int Rarity = 0;  // number of stars; 0 for items
};

// Probabilities of a campaign, only for display. The server makes the actual draws.
struct DropRates {
    static constexpr std::size_t EventRarityDetailsDrawNum = 4;

    struct Rarity {
        int rarity = 0;  // 0 for items
        float chance = 0;
    };
    // Returns the highest rarities that can be drawn in the campaign. Lower rarities aren't displayed.
    static std::vector<Rarity> SearchWeight(const GachaEventList& event);

    // Returns all footballers and items of these rarities that can be drawn. Sorted by rarity, highest first,
    // then by probability. Items are at the end.
    using Lots = List<MessageGetGachaDropInfo::GachaItemInfo>;
    static std::vector<DetailsItemData> RowsOf(const std::vector<Rarity>& rarities, const Lots& lots);
};

}  // namespace game
