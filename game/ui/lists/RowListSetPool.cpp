/*
 * Has the base class generate a single pooled column of rows, and keeps RowItemList as a typed
 * view of its nodes.
 */
#include "game/ui/lists/RowListSetPool.h"

#include "engine/core/Register.h"
#include "game/core/Debug.h"

namespace game {

engine::Routine RowListSetPool::InitializeRowSet(ObjectPtr nodePrefab, int maxCount, UpdateNode onUpdateNode,
                                                 bool isAnimation, bool isScroll) {
    co_await Generate(Initialize(std::move(nodePrefab), ListSetType::RowList, ItemPoolNum, maxCount,
                                 std::move(onUpdateNode), DisplayItemHorizontalNum, isAnimation, isScroll));
}

void RowListSetPool::OnNodesCreated() {
    RowItemList.clear();
    for (const auto& node : GetBaseNodeList()) {
        // Nodes without a RowPoolListItem are skipped, so RowItemList can be shorter than the node
        // list and its indexes can differ.
        if (auto row = node.As<RowPoolListItem>())
            RowItemList.push_back(row);
        else
            Debug::LogWarning("The component of a row's prefab has to derive from RowPoolListItem: ",
                              node->Object()->name);
    }
}

// The base class destroys the rows, so RowItemList must not keep pointing to them.
void RowListSetPool::Clear() {
    ListSetBase::Clear();
    RowItemList.clear();
}

REGISTER_COMPONENT(RowPoolListItem)
REGISTER_COMPONENT(RowListSetPool)

}  // namespace game
