#pragma once
#include "sample/server/World.h"

namespace sample {

// Returns the relation between two clubs from the point of view of `userId`: 0 none, 1 friend request sent, 2
// friend request received, 4 friends.
int FriendState(const World& world, int userId, int otherId);

// Simulates how the simulated clubs send and answer friend requests. They answer requests after half a
// minute, and send each player at most one request per hour. With `isImmediate`, they do both without delay.
void SimulateFriends(World& world, std::int64_t now, bool isImmediate = false);

}  // namespace sample
