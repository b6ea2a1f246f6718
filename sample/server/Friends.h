#pragma once
#include "sample/server/World.h"

namespace sample {

// How one club stands to another, as its profile tells: 0 not at all, 1 it has asked, 2 it was asked, 4 friends.
int FriendState(const World& world, int userId, int otherId);

// What clubs without a player do on their own: they answer requests after half a minute, nearly all of them
// gladly, and once an hour one asks a player who has none waiting. Or both at once.
void ActAsFriends(World& world, std::int64_t now, bool isAtOnce = false);

}  // namespace sample
