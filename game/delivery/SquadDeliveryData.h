#pragma once
#include <memory>
#include <string>

#include "game/masterdata/competition/TeamType.h"
#include "game/net/club/MatchTeam.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// Passed to the squad screen: whose squad it shows, and the match that can be started there.
struct SquadDeliveryData : SceneDeliveryData {
    game::TeamType TeamType = game::TeamType::None;
    game::PlayerType PlayerType = game::PlayerType::None;
    int TeamSetID = -1;  // -1: the current one
    int MatchID = -1;    // below 1: none
    bool IsFrendlyMatch = false;
    std::string NextMatchTime;              // kick-off in the championship, in server time; empty: unknown
    std::shared_ptr<MatchTeam> VsTeamData;  // the opponent

    // The club whose profile opened this screen, for returning to it. In event matches, the opponent.
    int EmblemID = 0;
    std::string ClubName;
    int DivisionRank = 0, Ranking = 0;
    int UserID = 0;
    std::string GameID;
};

}  // namespace game
