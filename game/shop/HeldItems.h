#pragma once
#include <functional>

#include "game/masterdata/item/ItemDatabase.h"
#include "game/net/PlayerRecords.h"

namespace game {

// The player's items as lists offer them.
struct HeldItems {
    using Items = List<UserItem>;
    using Filter = std::function<bool(const UserItem&, const ItemMaster&)>;

    static constexpr int ForFootballers = 1;  // the category of what is used on them

    static Items Valid(const Filter& isWanted);  // those that haven't expired and pass
};

}  // namespace game
