#pragma once
#include "sample/server/World.h"

namespace sample {

// Returns the relation between two clubs from the point of view of `userId`: 0 none, 1 friend request sent, 2
// friend request received, 4 friends.
int FriendState(const World& world, int userId, int otherId);

// Simulates the friend requests of clubs without a player. These clubs respond to requests after half a
// minute, and accept nearly all of them. Once an hour, one of them sends a request to each player who has no
// pending request. With `isImmediate`, there is no delay.
void SimulateFriends(World& world, std::int64_t now, bool isImmediate = false);

}  // namespace sample
