#pragma once
#include "game/core/EnumNames.h"

namespace game {

// What a squad is for. Every kind has squad sets of its own, one of them in use.
enum class TeamType { None = -1, Challenge = 1, Championship = 2, Event = 3, Profile = 4 };
BOOST_DESCRIBE_ENUM(TeamType, None, Challenge, Championship, Event, Profile)

// Whose squad a screen shows.
enum class PlayerType { None = -1, Self = 1, OpponentUser = 2, CPU = 3 };
BOOST_DESCRIBE_ENUM(PlayerType, None, Self, OpponentUser, CPU)

}  // namespace game
