/*
 * Fills a grid with footballers through a callback that sets up one cell at a time, and gives
 * access to the cells that currently exist.
 */
#include "game/cards/lists/GridListSet.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/ui/lists/RowListSetPool.h"

namespace game {

engine::Routine GridListSet::ShowFootballers(std::vector<std::shared_ptr<UserFootballer>> footballers) {
    // Sorts by ascending total power without a position. Footballers with equal power keep the
    // order in which they were passed.
    std::ranges::stable_sort(footballers, {}, [](const auto& footballer) {
        return footballer->GetTotalPower(FootballerGridPositionType::None);
    });

    // The callback holds its own copy of the sorted list, because it is still needed for binding
    // cells after this function has returned.
    auto showFootballer = [footballers](int index, ObjectPtr node) {
        const int id = footballers[static_cast<std::size_t>(index)]->id;
        node->Get<GridListItem>()->ShowFootballer(id, FootballerIcon::ViewType::SellConfirm,
                                                  FootballerSortType::Non);
    };
    return Show("UI/Other/Prefabs/FootballerGridItem", {.type = ListNodeType::SellConfirm, .columns = 5},
                footballers.size(), {this, showFootballer});
}

std::vector<engine::Ptr<GridListItem>> GridListSet::GridItemList() const {
    std::vector<engine::Ptr<GridListItem>> cells;
    for (const auto& node : GetBaseNodeList()) cells.push_back(node->Get<GridListItem>());
    return cells;
}

REGISTER_COMPONENT(GridListSet)
REGISTER_COMPONENT(RowListSetPool)

}  // namespace game
