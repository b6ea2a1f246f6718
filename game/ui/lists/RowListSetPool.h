#pragma once
#include "game/ui/lists/ListSetBase.h"

namespace game {

// A long list of rows. Any component can be that of a row.
class RowListSetPool : public ListSetBase {
public:
    BOOST_DESCRIBE_CLASS(RowListSetPool, (ListSetBase), (), (), ())
};

}  // namespace game
