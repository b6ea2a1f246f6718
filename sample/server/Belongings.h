#pragma once
#include <string>

#include "game/net/PlayerRecords.h"
#include "game/net/club/UserFootballer.h"

namespace sample {

// What a club owns, as one line of text: to compare what a client believes with what the server has. Without
// what comes back by itself, such as vitality.
std::string Belongings(const game::UserPoint& point, const game::List<game::UserItem>& items,
                       const game::List<game::UserFootballer>& footballers);

}  // namespace sample
