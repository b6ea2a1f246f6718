/*
 * Sorts footballers by computing one key per entry and comparing only the keys. GetSortedNodeList
 * pairs each entry with its key, sorts the pairs and returns the entries in the new order.
 * SortKeyOf builds on GetSortValue and puts the sort direction into the key, so the sort itself
 * always runs in ascending order.
 */
#include "game/cards/lists/SortExtensions.h"

#include <algorithm>
#include <tuple>

#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerPersonDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/ui/MenuUtility.h"

namespace game {
namespace {

using Sort = FootballerSortType;

// Relies on the enum listing the abilities without gaps: a value inserted between PAS and REA
// would count as an ability. The same goes for the attributes below.
bool IsAbility(Sort type) { return type >= Sort::PAS && type <= Sort::REA; }
bool IsAttribute(Sort type) { return type >= Sort::Speed && type <= Sort::Balance; }

// The default comparison goes through the members in the order of their declaration, so moving a
// member changes the sorting.
struct SortKey {
    // When sorting by an attribute, footballers who have it come first in ascending order and last in
    // descending order. Otherwise, this is always false.
    bool isInSecondGroup;
    // Negated for descending order: 80 and 70 become -80 and -70, which puts 80 first.
    std::int64_t value;
    int power;
    auto operator<=>(const SortKey&) const = default;
};

SortKey SortKeyOf(const GridListNodeData& entry, Sort type, bool isAscending) {
    const std::int64_t value = SortExtensions::GetSortValue(entry, type);
    const bool hasAttribute = IsAttribute(type) && value == GetNumber(type);
    // In ascending order, a footballer with the attribute gets true != true, which is false, and
    // comes first. In descending order, it gets true != false and comes last.
    return {.isInSecondGroup = IsAttribute(type) && hasAttribute != isAscending,
            .value = isAscending ? value : -value,
            .power = IsAbility(type) ? 0 : entry.TotalPower};
}

}  // namespace

// The entry must have a footballer, since the pointer is dereferenced unchecked.
std::int64_t SortExtensions::GetSortValue(const GridListNodeData& entry, FootballerSortType sortType) {
    const UserFootballer& footballer = *entry.UserFootballer;
    const FootballerMaster card = footballer.GetFootballerMaster();
    if (IsAbility(sortType))
        return footballer.GetAbilityCurrent(static_cast<FootballerAbilityType>(GetNumber(sortType)),
                                            entry.GridPositionType);
    if (IsAttribute(sortType)) return static_cast<int>(FootballerDatabaseExtension::GetAttributeType(card));
    switch (sortType) {
        case Sort::Position:
            return static_cast<int>(footballer.GetBasePosition());
        case Sort::Favorite:
            return static_cast<int>(footballer.lock_flag);
        case Sort::Nationality:
            return FootballerPersonDatabase::Get(card.PersonId).CountryId;
        case Sort::Total:
            return entry.TotalPower;
        case Sort::Rarity:
            return FootballerRarityDatabase::Get(card.RarityId).StarNum;
        case Sort::Lv:
            return footballer.level;
        case Sort::Get: {
            auto acquisitionTime = MenuUtility::ConvertServerTimeToClientTime(footballer.get_dt);
            // Without a valid time, the footballer counts as the oldest.
            return acquisitionTime ? acquisitionTime->UnixMicroseconds() : 0;
        }
        default:
            return 0;
    }
}

SortExtensions::Entries SortExtensions::GetSortedNodeList(Entries entries, FootballerSortType sortType,
                                                          bool isAscending) {
    std::vector<std::pair<SortKey, std::shared_ptr<GridListNodeData>>> order;
    for (const auto& entry : entries) order.emplace_back(SortKeyOf(*entry, sortType, isAscending), entry);
    // Must be stable, because ability keys have a power of 0 and equal ones have to keep their
    // order.
    std::ranges::stable_sort(order, {}, [](const auto& keyAndEntry) { return keyAndEntry.first; });

    Entries sorted;
    for (const auto& [key, entry] : order) sorted.push_back(entry);
    return sorted;
}

}  // namespace game
