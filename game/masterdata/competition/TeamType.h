#pragma once
#include "game/core/EnumNames.h"

namespace game {

// The competition that a squad plays in. Players can save several squads for each type, but only one is in
// use.
enum class TeamType { None = -1, Challenge = 1, Championship = 2, Event = 3, Profile = 4 };
BOOST_DESCRIBE_ENUM(TeamType, None, Challenge, Championship, Event, Profile)

// The owner of a squad: the player, another player or the computer.
enum class PlayerType { None = -1, Self = 1, OpponentUser = 2, CPU = 3 };
BOOST_DESCRIBE_ENUM(PlayerType, None, Self, OpponentUser, CPU)

}  // namespace game
