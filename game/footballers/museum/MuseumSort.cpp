#include "game/footballers/museum/MuseumSort.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"

namespace game {
namespace {

bool IsAbility(MuseumSortType type) { return type >= MuseumSortType::PAS && type <= MuseumSortType::SET; }

}  // namespace

// Abilities have the same names in MuseumSortType and FootballerSortType, so they are converted by name.
FootballerSortType MuseumSortExtension::DisplayedValue(MuseumSortType sortType) {
    if (!IsAbility(sortType)) return FootballerSortType::Lv;
    return FindEnumValue<FootballerSortType>(EnumName(sortType)).value_or(FootballerSortType::Lv);
}

int MuseumSortExtension::GetSortValue(const GridListNodeData& card, MuseumSortType sortType) {
    const FootballerMaster& master = card.FootballerMasterData;
    if (IsAbility(sortType))
        return FootballerDatabaseExtension::GetAbility(
            master, FootballerDatabaseExtension::GetLevelMax(master),
            static_cast<FootballerAbilityType>(GetNumber(DisplayedValue(sortType))));
    switch (sortType) {
        case MuseumSortType::No:
            return master.Id;
        case MuseumSortType::Total:
            return card.TotalPower;
        case MuseumSortType::Attribute:
            return master.AttributeType;
        case MuseumSortType::Rarity:
            return FootballerRarityDatabase::Get(master.RarityId).StarNum;
        default:
            return 0;
    }
}

MuseumSortExtension::Cards MuseumSortExtension::GetSortedNodeList(Cards cards, MuseumSortType sortType,
                                                                  bool isAscending) {
    struct Entry {
        int value, second;
        std::size_t index;
    };
    const bool isByPower = IsAbility(sortType) || sortType == MuseumSortType::Non;
    std::vector<Entry> entries;
    for (std::size_t i = 0; i < cards.size(); ++i)
        entries.push_back({GetSortValue(cards[i], sortType),
                           isByPower ? cards[i].TotalPower : cards[i].FootballerMasterData.Id, i});
    std::ranges::stable_sort(entries, [isAscending](const Entry& a, const Entry& b) {
        const std::pair left(a.value, a.second), right(b.value, b.second);
        return isAscending ? left < right : right < left;
    });
    Cards sorted;
    for (const Entry& entry : entries) sorted.push_back(std::move(cards[entry.index]));
    return sorted;
}

REGISTER_COMPONENT(SortMuseumDialog)

}  // namespace game
