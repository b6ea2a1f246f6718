#pragma once
#include "sample/server/World.h"

namespace sample {

// How one club stands to another: a MessageGetFriends::StateType.
int FriendState(const World& world, int userId, int otherId);

}  // namespace sample
