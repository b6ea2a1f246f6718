#pragma once
#include "sample/server/World.h"

namespace sample {

// The relation between two clubs, as shown in profiles: 0 none, 1 friend request sent, 2 friend request
// received, 4 friends.
int FriendState(const World& world, int userId, int otherId);

// Simulates the clubs without a player. They answer friend requests after half a minute and accept nearly all
// of them. Once an hour, one of them sends a request to each player who has none pending. With `isAtOnce`,
// both happen immediately.
void SimulateFriends(World& world, std::int64_t now, bool isAtOnce = false);

}  // namespace sample
