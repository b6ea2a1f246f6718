#pragma once
#include "game/recruit/GachaEventList.h"

namespace game {

struct DetailsItemData {
    std::string NameString;
    int FootballerID = 0;  // or the item's id
    float Weight = 0;      // its chance in percent
    GachaEventList::PickUpType ItemType = GachaEventList::PickUpType::Item;
    int Rarity = 0;  // stars; 0 for items
};

// What a campaign draws, and how likely. The draw itself is the server's; this tells the player its rates.
struct DropRates {
    static constexpr std::size_t EventRarityDetailsDrawNum = 4;

    struct Rarity {
        int rarity = 0;  // 0: items
        float chance = 0;
    };
    // The highest ones; what belongs to others isn't listed either.
    static std::vector<Rarity> SearchWeight(const GachaEventList& event);

    // The rarest first, items last, and the likeliest first among them.
    using Lots = List<MessageGetGachaDropInfo::GachaItemInfo>;
    static std::vector<DetailsItemData> RowsOf(const std::vector<Rarity>& rarities, const Lots& lots);
};

}  // namespace game
