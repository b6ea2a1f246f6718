#pragma once
#include "sample/server/World.h"

namespace sample {

// How one club stands to another, as its profile tells: 0 not at all, 1 it has asked, 2 it was asked, 4 friends.
int FriendState(const World& world, int userId, int otherId);

}  // namespace sample
