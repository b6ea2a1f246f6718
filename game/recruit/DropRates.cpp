#include "game/recruit/DropRates.h"

#include <algorithm>

#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"

namespace game {

std::vector<DropRates::Rarity> DropRates::SearchWeight(const GachaEventList& event) {
    std::vector<Rarity> rarities;
    for (int rarity = static_cast<int>(event.Weights.size()) - 1; rarity >= 0; --rarity)
        if (float chance = event.Weights[static_cast<std::size_t>(rarity)];
            chance != 0 && rarities.size() < EventRarityDetailsDrawNum)
            rarities.push_back({rarity, chance});
    return rarities;
}

std::vector<DetailsItemData> DropRates::RowsOf(const std::vector<Rarity>& rarities, const Prizes& prizes) {
    using enum GachaEventList::PickUpType;
    std::vector<DetailsItemData> rows;
    for (const Rarity& rarity : rarities) {
        int sum = 0;
        for (const auto& prize : prizes)
            if (prize->rarity == rarity.rarity) sum += prize->weight;
        for (const auto& prize : prizes) {
            const auto type = static_cast<GachaEventList::PickUpType>(prize->obj_type);
            if (prize->rarity != rarity.rarity || prize->weight <= 0 || (type != Item && type != Footballer))
                continue;
            DetailsItemData row{.FootballerID = prize->obj_id, .ItemType = type};
            row.Weight = rarity.chance * (static_cast<float>(prize->weight) / static_cast<float>(sum));
            if (type == Item) {
                row.NameString = TextOf(ItemDatabase::Get(prize->obj_id).NameTk);
            } else {
                const FootballerMaster card = FootballerDatabase::Get(prize->obj_id);
                row.NameString = FootballerDatabaseExtension::GetShootName(card);
                row.Rarity = FootballerRarityDatabase::Get(card.RarityId).StarNum;
            }
            rows.push_back(row);
        }
    }
    std::ranges::stable_sort(rows, [](const DetailsItemData& a, const DetailsItemData& b) {
        return a.Rarity != b.Rarity ? a.Rarity > b.Rarity : a.Weight > b.Weight;
    });
    return rows;
}

}  // namespace game
