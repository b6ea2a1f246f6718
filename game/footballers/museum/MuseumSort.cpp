/*
 * Sorts museum cards by pairs of integers. GetSortedNodeList gets the first number of each card
 * from GetSortValue, adds a second one to settle ties, sorts these small entries and then moves
 * the cards into the resulting order. Abilities take a detour through ToFootballerSortType, whose
 * result also selects what the cards display.
 */
#include "game/footballers/museum/MuseumSort.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"

namespace game {
namespace {

// Relies on PAS to SET being consecutive in the enum. A type inserted between them would be
// treated as an ability.
bool IsAbility(MuseumSortType type) { return type >= MuseumSortType::PAS && type <= MuseumSortType::SET; }

}  // namespace

// Abilities have the same names in MuseumSortType and FootballerSortType, so they are converted by name.
FootballerSortType MuseumSortExtension::ToFootballerSortType(MuseumSortType sortType) {
    if (!IsAbility(sortType)) return FootballerSortType::Lv;
    return FindEnumValue<FootballerSortType>(EnumName(sortType)).value_or(FootballerSortType::Lv);
}

int MuseumSortExtension::GetSortValue(const GridListNodeData& card, MuseumSortType sortType) {
    const FootballerMaster& master = card.FootballerMasterData;
    if (IsAbility(sortType)) {
        const int level = FootballerDatabaseExtension::GetLevelMax(master);
        // The number is cast without a check, so each ability's FootballerSortType must yield the
        // matching FootballerAbilityType.
        const int ability = GetNumber(ToFootballerSortType(sortType));
        return FootballerDatabaseExtension::GetAbility(master, level,
                                                       static_cast<FootballerAbilityType>(ability));
    }
    switch (sortType) {
        case MuseumSortType::No:
            return master.Id;
        case MuseumSortType::Total:
            return card.TotalPower;
        case MuseumSortType::Attribute:
            return master.AttributeType;
        case MuseumSortType::Rarity:
            return FootballerRarityDatabase::Get(master.RarityId).StarNum;
        // Non ends up here. All cards then get the same first key, so total power alone decides
        // their order.
        default:
            return 0;
    }
}

MuseumSortExtension::Cards MuseumSortExtension::GetSortedNodeList(Cards cards, MuseumSortType sortType,
                                                                  bool isAscending) {
    // Cards with equal values are sorted by total power or by ID, depending on the sort order.
    const bool isPowerSecond = IsAbility(sortType) || sortType == MuseumSortType::Non;
    // Pairs compare by their first number, then by their second. Sorted by PAS in descending
    // order, the keys (80, 450), (75, 900) and (80, 500) become (80, 500), (80, 450), (75, 900).
    struct Entry {
        std::pair<int, int> key;
        std::size_t index;
    };
    std::vector<Entry> order;
    for (std::size_t i = 0; i < cards.size(); ++i) {
        const int secondValue = isPowerSecond ? cards[i].TotalPower : cards[i].FootballerMasterData.Id;
        order.push_back({.key = {GetSortValue(cards[i], sortType), secondValue}, .index = i});
    }
    // The direction applies to both numbers of the key. Cards with identical keys keep their
    // incoming order either way, because the sort is stable.
    if (isAscending)
        std::ranges::stable_sort(order, std::less(), &Entry::key);
    else
        std::ranges::stable_sort(order, std::greater(), &Entry::key);

    Cards sorted;
    // Each index occurs exactly once, so no card is moved from twice.
    for (const Entry& entry : order) sorted.push_back(std::move(cards[entry.index]));
    return sorted;
}

REGISTER_COMPONENT(SortMuseumDialog)

}  // namespace game
