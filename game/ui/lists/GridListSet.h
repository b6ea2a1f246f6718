#pragma once
#include "game/ui/lists/GridListItem.h"

namespace game {

// The cells of a grid list.
class GridListSet : public ListSetBase {
public:
    // Ends when the cells are there, to be filled.
    engine::Routine InitializeGridSet(ObjectPtr nodePrefab, int poolNum, int maxCount,
                                      UpdateNode onUpdateNode, int horizontalNum, bool isAnimation);
    void Clear() override;

    std::vector<engine::Ptr<GridListItem>> GridItemList;

protected:
    void OnNodesCreated() override;

private:
    BOOST_DESCRIBE_CLASS(GridListSet, (ListSetBase), (GridItemList), (), ())
};

}  // namespace game
