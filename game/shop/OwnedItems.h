#pragma once
#include <functional>

#include "game/masterdata/item/ItemDatabase.h"
#include "game/net/PlayerRecords.h"

namespace game {

// Functions for finding items that the player owns.
struct OwnedItems {
    using Items = List<UserItem>;
    using Filter = std::function<bool(const UserItem&, const ItemMaster&)>;

    static constexpr int FootballerItemCategory = 1;  // category of the items that can be used on footballers

    // Returns the player's items that haven't expired and that `isWanted` accepts.
    static Items FindUnexpired(const Filter& isWanted);
};

}  // namespace game
