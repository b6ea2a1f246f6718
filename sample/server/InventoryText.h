#pragma once
#include <string>

#include "game/net/PlayerRecords.h"
#include "game/net/club/UserFootballer.h"

namespace sample {

// Lists the level of a club and what it owns as one line of text, so tests can compare the client's state
// with the server's. Values that recover over time, such as vitality, are not included.
std::string InventoryText(const game::UserData& club, const game::UserPoint& point,
                          const game::List<game::UserItem>& items,
                          const game::List<game::UserFootballer>& footballers);

}  // namespace sample
