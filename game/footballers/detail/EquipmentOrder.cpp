#include "game/footballers/detail/EquipmentOrder.h"

#include <algorithm>
#include <limits>

#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"

namespace game {
namespace {

using Row = MasterEquipmentMaster;
using BonusColumns = std::vector<int Row::*>;

// Returns the table columns with the bonuses for the abilities that matter in a position, most important
// first.
const BonusColumns& AbilitiesFor(FootballerPositionType position) {
    static const BonusColumns forward{&Row::AdjustSho, &Row::AdjustDri, &Row::AdjustPas,
                                      &Row::AdjustCut, &Row::AdjustTkl, &Row::AdjustBlk},
        midfielder{&Row::AdjustPas, &Row::AdjustCut, &Row::AdjustDri,
                   &Row::AdjustTkl, &Row::AdjustSho, &Row::AdjustBlk},
        defender{&Row::AdjustCut, &Row::AdjustTkl, &Row::AdjustBlk,
                 &Row::AdjustPas, &Row::AdjustDri, &Row::AdjustSho},
        keeper{&Row::AdjustSav, &Row::AdjustRsh};
    switch (position) {
        case FootballerPositionType::Gk:
            return keeper;
        case FootballerPositionType::Df:
            return defender;
        case FootballerPositionType::Mf:
            return midfielder;
        default:
            return forward;
    }
}

struct Candidate {
    std::shared_ptr<UserItem> item;
    Row row;
    int score;
};
using Candidates = std::vector<Candidate>;

// Returns the index of the best of several candidates with the same total bonus. Compares their bonuses for
// one ability after another, starting with the most important one, until no tie occurs.
std::size_t BreakTie(const Candidates& tied, const BonusColumns& abilities) {
    for (int Row::*column : abilities) {
        int best = -1;
        std::size_t bestIndex = 0;
        bool isDecided = true;
        for (std::size_t i = 0; i < tied.size() && isDecided; ++i) {
            const int value = tied[i].row.*column;
            if (value == best) isDecided = false;
            if (value > best) {
                best = value;
                bestIndex = i;
            }
        }
        if (isDecided) return bestIndex;
    }
    return 0;
}

}  // namespace

Row EquipmentOrder::RowOf(int itemID) {
    return MasterEquipmentDatabase::TryGet(ItemDatabase::Get(itemID).ItemParam1).value_or(Row());
}

int EquipmentOrder::DefaultFor(FootballerPositionType position) {
    return ConfigDatabase::GetConfigKeyInt(position == FootballerPositionType::Gk
                                               ? "EQUIPMENT_DEFAULT_GLOBE_ITEM_ID"
                                               : "EQUIPMENT_DEFAULT_SHOES_ITEM_ID");
}

bool EquipmentOrder::IsDefault(int itemID) {
    return itemID == DefaultFor(FootballerPositionType::Gk) ||
           itemID == DefaultFor(FootballerPositionType::Fw);
}

EquipmentOrder::Items EquipmentOrder::SortListContents(Items items, FootballerPositionType position) {
    const BonusColumns& abilities = AbilitiesFor(position);
    Candidates remaining;
    for (const auto& item : items) {
        const Row row = RowOf(item->item_id);
        int score = 0;
        for (int Row::*column : abilities) score += row.*column;
        remaining.push_back({item, row, IsDefault(item->item_id) ? std::numeric_limits<int>::max() : score});
    }
    std::ranges::stable_sort(remaining, std::greater(), &Candidate::score);
    for (auto& item : items) {
        auto end = std::ranges::find_if(
            remaining, [&](const Candidate& other) { return other.score != remaining.front().score; });
        const std::size_t best = BreakTie({remaining.begin(), end}, abilities);
        item = remaining[best].item;
        remaining.erase(remaining.begin() + static_cast<std::ptrdiff_t>(best));
    }
    return items;
}

}  // namespace game
