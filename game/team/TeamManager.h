#pragma once
#include "game/core/Singleton.h"
#include "game/team/TeamType.h"

namespace game {

// The player's and the opponent's teams.
class TeamManager : public Singleton<TeamManager> {
public:
    using TeamType = game::TeamType;

    BOOST_DESCRIBE_CLASS(TeamManager, (Singleton<TeamManager>), (), (), ())
};

}  // namespace game
