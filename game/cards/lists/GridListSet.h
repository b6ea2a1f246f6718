#pragma once
#include "game/cards/lists/GridListItem.h"
#include "game/ui/lists/ListSetBase.h"

namespace game {

// A scrollable grid of cards.
class GridListSet : public ListSetBase {
public:
    // Fills the grid with small cards of these footballers, weakest first, for use in confirmation dialogs.
    engine::Routine ShowFootballers(std::vector<std::shared_ptr<UserFootballer>> footballers);

    // Returns the existing cells. A long list only has cells for its visible part and a few lines around it.
    std::vector<engine::Ptr<GridListItem>> GridItemList() const;

    BOOST_DESCRIBE_CLASS(GridListSet, (ListSetBase), (), (), ())
};

}  // namespace game
