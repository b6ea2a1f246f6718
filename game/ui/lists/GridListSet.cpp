/*
 * Looks up the GridListItem of every current node anew on each call, so the result follows the
 * display order after scrolling has recycled lines.
 */
#include "game/ui/lists/GridListSet.h"

#include "engine/core/Register.h"
#include "game/ui/lists/RowListSetPool.h"

namespace game {

std::vector<engine::Ptr<GridListItem>> GridListSet::GridItemList() const {
    std::vector<engine::Ptr<GridListItem>> cells;
    for (const auto& node : GetBaseNodeList()) cells.push_back(node->Get<GridListItem>());
    return cells;
}

REGISTER_COMPONENT(GridListSet)
REGISTER_COMPONENT(RowListSetPool)

}  // namespace game
