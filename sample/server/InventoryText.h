#pragma once
#include <string>

#include "game/net/PlayerRecords.h"
#include "game/net/club/UserFootballer.h"
#include "game/net/club/UserTeam.h"

namespace sample {

// Lists the level of a club, what it owns and its squads as one line of text, so tests can compare the
// client's state with the server's. Values that recover over time, such as vitality, are not included.
std::string InventoryText(const game::UserData& club, const game::UserPoint& point,
                          const game::List<game::UserItem>& items,
                          const game::List<game::UserFootballer>& footballers,
                          const game::List<game::UserTeam>& squads);

}  // namespace sample
