#pragma once
#include <memory>
#include <vector>

#include "game/cards/lists/FootballerSortType.h"
#include "game/cards/lists/GridListNodeData.h"

namespace game {

// Sorts lists of footballers. If the list is sorted by an ability, footballers with equal values keep their
// order. For all other criteria, footballers with equal values are sorted by ascending total power.
struct SortExtensions {
    using Entries = std::vector<std::shared_ptr<GridListNodeData>>;

    static Entries GetSortedNodeList(Entries entries, FootballerSortType sortType, bool isAscending);
    static std::int64_t GetSortValue(const GridListNodeData& entry, FootballerSortType sortType);
};

}  // namespace game
