#pragma once
#include "game/ui/lists/ListSetBase.h"
#include "game/ui/lists/RowPoolListItem.h"

namespace game {

// A long list of rows, shown by 14 of them.
class RowListSetPool : public ListSetBase {
public:
    static constexpr int ItemPoolNum = 14, DisplayItemHorizontalNum = 1;

    // Ends when the first rows are there, to be filled. Clear it before it is set up another time.
    engine::Routine InitializeRowSet(ObjectPtr nodePrefab, int maxCount, UpdateNode onUpdateNode,
                                     bool isAnimation, bool isScroll);
    void Clear() override;

    std::vector<engine::Ptr<RowPoolListItem>> RowItemList;

protected:
    void OnNodesCreated() override;

private:
    BOOST_DESCRIBE_CLASS(RowListSetPool, (ListSetBase), (RowItemList), (), ())
};

}  // namespace game
