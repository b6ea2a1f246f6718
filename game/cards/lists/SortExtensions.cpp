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

bool IsAbility(Sort type) { return type >= Sort::PAS && type <= Sort::REA; }
bool IsAttribute(Sort type) { return type >= Sort::Speed && type <= Sort::Balance; }

}  // namespace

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
            return acquisitionTime ? acquisitionTime->UnixMicroseconds() : 0;
        }
        default:
            return 0;
    }
}

SortExtensions::Entries SortExtensions::GetSortedNodeList(Entries entries, FootballerSortType sortType,
                                                          bool isAscending) {
    struct Key {
        // When sorting by an attribute, footballers who have it come first in ascending order and last in
        // descending order. Otherwise, this is always false.
        bool isInSecondGroup;
        std::int64_t value;
        int power;
        auto operator<=>(const Key&) const = default;
    };
    std::vector<std::pair<Key, std::shared_ptr<GridListNodeData>>> order;
    for (auto& entry : entries) {
        Key key{false, GetSortValue(*entry, sortType), IsAbility(sortType) ? 0 : entry->TotalPower};
        if (IsAttribute(sortType)) key.isInSecondGroup = (key.value != GetNumber(sortType)) == isAscending;
        if (!isAscending) key.value = -key.value;
        order.emplace_back(key, std::move(entry));
    }
    std::stable_sort(order.begin(), order.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    for (std::size_t i = 0; i < entries.size(); ++i) entries[i] = std::move(order[i].second);
    return entries;
}

}  // namespace game
