#pragma once
#include "game/core/Singleton.h"

namespace game {

// The player's and the opponent's teams.
class TeamManager : public Singleton<TeamManager> {
public:
    BOOST_DESCRIBE_CLASS(TeamManager, (Singleton<TeamManager>), (), (), ())
};

}  // namespace game
