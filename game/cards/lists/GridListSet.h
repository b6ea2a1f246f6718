#pragma once
#include "game/cards/lists/GridListItem.h"
#include "game/ui/lists/ListSetBase.h"

namespace game {

// A long grid of cards.
class GridListSet : public ListSetBase {
public:
    // Small cards that only tell whom a question is about.
    engine::Routine ShowFootballers(std::vector<std::shared_ptr<UserFootballer>> footballers);

    std::vector<engine::Ptr<GridListItem>> GridItemList() const;  // those that are there now

    BOOST_DESCRIBE_CLASS(GridListSet, (ListSetBase), (), (), ())
};

}  // namespace game
