#include "game/cards/lists/GridListSet.h"

#include "engine/core/Register.h"
#include "game/ui/lists/RowListSetPool.h"

namespace game {

engine::Routine GridListSet::ShowFootballers(std::vector<std::shared_ptr<UserFootballer>> footballers) {
    return Show("UI/Other/Prefabs/FootballerGridItem", {ListNodeType::SellConfirm, 5}, footballers.size(),
                {this, [footballers](int index, ObjectPtr node) {
                     node->Get<GridListItem>()->ShowFootballer(
                         footballers[static_cast<std::size_t>(index)]->id,
                         FootballerIcon::ViewType::SellConfirm, FootballerSortType::Non);
                 }});
}

std::vector<engine::Ptr<GridListItem>> GridListSet::GridItemList() const {
    std::vector<engine::Ptr<GridListItem>> cells;
    for (const auto& node : GetBaseNodeList()) cells.push_back(node->Get<GridListItem>());
    return cells;
}

REGISTER_COMPONENT(GridListSet)
REGISTER_COMPONENT(RowListSetPool)

}  // namespace game
