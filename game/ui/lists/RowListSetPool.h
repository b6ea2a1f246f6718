#pragma once
#include "game/ui/lists/ListSetBase.h"

namespace game {

// A virtualized list with one column. Rows can use any prefab.
class RowListSetPool : public ListSetBase {
public:
    BOOST_DESCRIBE_CLASS(RowListSetPool, (ListSetBase), (), (), ())
};

}  // namespace game
