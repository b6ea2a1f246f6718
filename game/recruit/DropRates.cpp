/*
 * Turns a campaign's chance per rarity and the server's prize weights into the rows of a
 * probability list. SearchWeight picks the rarities first; RowsOf then splits the chance of each
 * among its prizes in proportion to their weights.
 */
#include "game/recruit/DropRates.h"

#include <algorithm>

#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"

namespace game {
namespace {

using PickUpType = GachaEventList::PickUpType;
using Prize = MessageGetGachaDropInfo::GachaItemInfo;

PickUpType TypeOf(const Prize& prize) { return static_cast<PickUpType>(prize.obj_type); }

// Prizes of other types must be dropped before RowOf, which treats whatever isn't an item as a
// footballer.
bool IsObtainable(const Prize& prize) {
    const bool isKnownType = TypeOf(prize) == PickUpType::Item || TypeOf(prize) == PickUpType::Footballer;
    return isKnownType && prize.weight > 0;
}

DetailsItemData RowOf(const Prize& prize, float chance) {
    DetailsItemData row{.FootballerID = prize.obj_id, .Weight = chance, .ItemType = TypeOf(prize)};
    if (row.ItemType == PickUpType::Item) {
        row.NameString = TextOf(ItemDatabase::Get(prize.obj_id).NameTk);
    } else {
        const FootballerMaster card = FootballerDatabase::Get(prize.obj_id);
        row.NameString = FootballerDatabaseExtension::GetShootName(card);
        row.Rarity = FootballerRarityDatabase::Get(card.RarityId).StarNum;
    }
    return row;
}

}  // namespace

std::vector<DropRates::Rarity> DropRates::SearchWeight(const GachaEventList& campaign) {
    std::vector<Rarity> rarities;
    // The index in Weights is the number of stars, so counting down gives the highest rarity
    // first. Weights of {50, 0, 30, 20} give 3, 2 and 0 stars. The index is signed so that the
    // loop can end below 0, also for an empty list.
    for (int stars = static_cast<int>(campaign.Weights.size()) - 1; stars >= 0; --stars) {
        const float chance = campaign.Weights[static_cast<std::size_t>(stars)];
        if (chance != 0 && rarities.size() < EventRarityDetailsDrawNum) rarities.push_back({stars, chance});
    }
    return rarities;
}

// Returns the prizes that have one of these rarities, and the probability of each.
std::vector<DetailsItemData> DropRates::RowsOf(const std::vector<Rarity>& rarities, const Prizes& prizes) {
    std::vector<DetailsItemData> rows;
    for (const Rarity& rarity : rarities) {
        int totalWeight = 0;
        for (const auto& prize : prizes)
            if (prize->rarity == rarity.stars) totalWeight += prize->weight;

        for (const auto& prize : prizes) {
            if (prize->rarity != rarity.stars || !IsObtainable(*prize)) continue;
            // The divisor can't be 0 here, as it includes this prize's own positive weight. With a
            // chance of 5% and weights of 1 and 3, the prizes get 1.25% and 3.75%.
            const float share = static_cast<float>(prize->weight) / static_cast<float>(totalWeight);
            rows.push_back(RowOf(*prize, rarity.chance * share));
        }
    }
    // The sort is stable, so prizes with equal rarity and probability stay in the order in which
    // they were added.
    std::ranges::stable_sort(rows, [](const DetailsItemData& a, const DetailsItemData& b) {
        return a.Rarity != b.Rarity ? a.Rarity > b.Rarity : a.Weight > b.Weight;
    });
    return rows;
}

}  // namespace game
