#include "game/ui/lists/GridListSet.h"

#include "engine/core/Register.h"

namespace game {

engine::Routine GridListSet::InitializeGridSet(ObjectPtr nodePrefab, int poolNum, int maxCount,
                                               UpdateNode onUpdateNode, int horizontalNum, bool isAnimation) {
    co_await Generate(Initialize(std::move(nodePrefab), ListSetType::GridList, poolNum, maxCount,
                                 std::move(onUpdateNode), horizontalNum, isAnimation, true));
}

void GridListSet::OnNodesCreated() {
    GridItemList.clear();
    for (const auto& node : GetBaseNodeList())
        if (auto cell = node.As<GridListItem>()) {
            cell->SetPossibleRayCast(true);
            GridItemList.push_back(cell);
        }
}

void GridListSet::Clear() {
    ListSetBase::Clear();
    GridItemList.clear();
}

REGISTER_COMPONENT(GridListSet)

}  // namespace game
