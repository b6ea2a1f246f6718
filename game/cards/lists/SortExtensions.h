#pragma once
#include <memory>
#include <vector>

#include "game/cards/lists/FootballerSortType.h"
#include "game/cards/lists/GridListNodeData.h"

namespace game {

// The orders of footballer lists. Equal ones follow by their power, weaker first; among equal abilities they
// stay as they were.
struct SortExtensions {
    using Entries = std::vector<std::shared_ptr<GridListNodeData>>;

    static Entries GetSortedNodeList(Entries entries, FootballerSortType sortType, bool isAscending);
    static std::int64_t GetSortValue(const GridListNodeData& entry, FootballerSortType sortType);
};

}  // namespace game
