#pragma once
#include <string>

#include "game/net/PlayerRecords.h"
#include "game/net/club/UserFootballer.h"

namespace sample {

// Lists what a club owns as one line of text, to compare the client's state with the server's. Values that
// recover by themselves, such as vitality, are left out.
std::string InventoryText(const game::UserPoint& point, const game::List<game::UserItem>& items,
                          const game::List<game::UserFootballer>& footballers);

}  // namespace sample
