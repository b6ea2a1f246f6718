#include "game/footballers/museum/MuseumSort.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"

namespace game {
namespace {

bool IsAbility(MuseumSortType type) { return type >= MuseumSortType::PAS && type <= MuseumSortType::SET; }

}  // namespace

// Abilities go by the same names in both orders.
FootballerSortType MuseumSortExtension::ShownValue(MuseumSortType sortType) {
    if (!IsAbility(sortType)) return FootballerSortType::Lv;
    return FindEnumValue<FootballerSortType>(EnumName(sortType)).value_or(FootballerSortType::Lv);
}

int MuseumSortExtension::GetSortValue(const GridListNodeData& card, MuseumSortType sortType) {
    const FootballerMaster& master = card.FootballerMasterData;
    if (IsAbility(sortType))
        return FootballerDatabaseExtension::GetAbility(
            master, FootballerDatabaseExtension::GetLevelMax(master),
            static_cast<FootballerAbilityType>(GetNumber(ShownValue(sortType))));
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
    struct Place {
        int value, second;
        std::size_t index;
    };
    const bool isByPower = IsAbility(sortType) || sortType == MuseumSortType::Non;
    std::vector<Place> places;
    for (std::size_t i = 0; i < cards.size(); ++i)
        places.push_back({GetSortValue(cards[i], sortType),
                          isByPower ? cards[i].TotalPower : cards[i].FootballerMasterData.Id, i});
    std::ranges::stable_sort(places, [isAscending](const Place& a, const Place& b) {
        const std::pair left(a.value, a.second), right(b.value, b.second);
        return isAscending ? left < right : right < left;
    });
    Cards sorted;
    for (const Place& place : places) sorted.push_back(std::move(cards[place.index]));
    return sorted;
}

REGISTER_COMPONENT(SortMuseumDialog)

}  // namespace game
