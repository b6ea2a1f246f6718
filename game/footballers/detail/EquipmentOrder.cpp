#include "game/footballers/detail/EquipmentOrder.h"

#include <algorithm>
#include <limits>
#include <optional>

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
                                      &Row::AdjustCut, &Row::AdjustTkl, &Row::AdjustBlk};
    static const BonusColumns midfielder{&Row::AdjustPas, &Row::AdjustCut, &Row::AdjustDri,
                                         &Row::AdjustTkl, &Row::AdjustSho, &Row::AdjustBlk};
    static const BonusColumns defender{&Row::AdjustCut, &Row::AdjustTkl, &Row::AdjustBlk,
                                       &Row::AdjustPas, &Row::AdjustDri, &Row::AdjustSho};
    static const BonusColumns keeper{&Row::AdjustSav, &Row::AdjustRsh};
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
    int score;  // sum of the bonuses for the abilities that matter
};
using Candidates = std::vector<Candidate>;

Candidate Rate(const std::shared_ptr<UserItem>& item, const BonusColumns& abilities) {
    Candidate candidate{.item = item, .row = EquipmentOrder::RowOf(item->item_id), .score = 0};
    for (int Row::*column : abilities) candidate.score += candidate.row.*column;
    // The default equipment always comes first.
    if (EquipmentOrder::IsDefault(item->item_id)) candidate.score = std::numeric_limits<int>::max();
    return candidate;
}

// Returns the index of the candidate with the highest bonus for an ability. Returns nullopt if a candidate
// ties with the best one before it in the list.
std::optional<std::size_t> FindHighestBonus(const Candidates& candidates, int Row::*column) {
    int highestBonus = -1;
    std::size_t bestIndex = 0;
    for (std::size_t i = 0; i < candidates.size(); ++i) {
        const int bonus = candidates[i].row.*column;
        if (bonus == highestBonus) return std::nullopt;
        if (bonus > highestBonus) {
            highestBonus = bonus;
            bestIndex = i;
        }
    }
    return bestIndex;
}

// Returns the index of the best of several candidates with the same total bonus. Compares their bonuses for
// one ability after another, starting with the most important one, until no tie occurs.
std::size_t BreakTie(const Candidates& tied, const BonusColumns& abilities) {
    for (int Row::*column : abilities)
        if (auto best = FindHighestBonus(tied, column)) return *best;
    return 0;
}

// Removes the most suitable item from the candidates and returns it. The candidates must be sorted by score.
std::shared_ptr<UserItem> TakeBest(Candidates& candidates, const BonusColumns& abilities) {
    const int highestScore = candidates.front().score;
    const auto tiedEnd = std::ranges::find_if(
        candidates, [highestScore](const Candidate& other) { return other.score != highestScore; });
    const std::size_t best = BreakTie({candidates.begin(), tiedEnd}, abilities);

    auto item = candidates[best].item;
    candidates.erase(candidates.begin() + static_cast<std::ptrdiff_t>(best));
    return item;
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
    Candidates candidates;
    for (const auto& item : items) candidates.push_back(Rate(item, abilities));
    std::ranges::stable_sort(candidates, std::greater(), &Candidate::score);

    Items sorted;
    while (!candidates.empty()) sorted.push_back(TakeBest(candidates, abilities));
    return sorted;
}

}  // namespace game
