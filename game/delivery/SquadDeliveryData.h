#pragma once
#include <memory>
#include <string>

#include "game/masterdata/competition/TeamType.h"
#include "game/net/club/MatchTeam.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// Data passed to the squad screen: the squad to display, and the match that can be started there.
struct SquadDeliveryData : SceneDeliveryData {
    game::TeamType TeamType = game::TeamType::None;
    game::PlayerType PlayerType = game::PlayerType::None;
    int TeamSetID = -1;  // 1 for the first squad, 2 for the second, …; -1 for the squad in use
    int MatchID = -1;    // ID of the match that can be started; less than 1 if there is none
    bool IsFrendlyMatch = false;
    std::string NextMatchTime;  // kick-off of the next championship match, in server time; empty if unknown
    std::shared_ptr<MatchTeam> VsTeamData;  // the opponent's squad

    // The club from whose profile the squad screen was opened. The back button returns to this profile.
    int EmblemID = 0;
    std::string ClubName;
    int DivisionRank = 0, Ranking = 0;
    int UserID = 0;
    std::string GameID;
};

}  // namespace game
