#pragma once
#include "game/ui/lists/ListNodeBase.h"

namespace game {

// Base of the rows of a RowListSetPool.
class RowPoolListItem : public ListNodeBase {
public:
    BOOST_DESCRIBE_CLASS(RowPoolListItem, (ListNodeBase), (), (), ())
};

}  // namespace game
