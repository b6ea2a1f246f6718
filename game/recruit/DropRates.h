#pragma once
#include "game/recruit/GachaEventList.h"

namespace game {

// A footballer or item that players can obtain in a recruitment campaign, with its probability.
struct DetailsItemData {
    std::string NameString;
    int FootballerID = 0;  // ID of the footballer or, despite the name, of the item
    float Weight = 0;      // probability in percent
    GachaEventList::PickUpType ItemType = GachaEventList::PickUpType::Item;
    int Rarity = 0;  // number of stars; 0 for items
};

// Calculates the displayed probability of each prize in a recruitment campaign. The server selects the actual
// prizes.
struct DropRates {
    static constexpr std::size_t EventRarityDetailsDrawNum = 4;

    struct Rarity {
        int stars = 0;     // 0 for items
        float chance = 0;  // in percent
    };
    // Returns the highest rarities that players can obtain in the campaign, at most
    // EventRarityDetailsDrawNum.
    static std::vector<Rarity> SearchWeight(const GachaEventList& campaign);

    // Returns the footballers and items in `prizes` that have one of the given rarities. They are sorted by
    // rarity and then by probability, both in descending order. Items have the rarity 0, so they come last.
    using Prizes = List<MessageGetGachaDropInfo::GachaItemInfo>;
    static std::vector<DetailsItemData> RowsOf(const std::vector<Rarity>& rarities, const Prizes& prizes);
};

}  // namespace game
