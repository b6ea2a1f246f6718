#pragma once
#include <memory>
#include <string>

#include "game/masterdata/competition/TeamType.h"
#include "game/net/club/MatchTeam.h"
#include "game/ui/screens/SceneDeliveryData.h"

namespace game {

// Opens the squad screen: whose squad, and the match that can be kicked off from there.
struct SquadDeliveryData : SceneDeliveryData {
    game::TeamType TeamType = game::TeamType::None;
    game::PlayerType PlayerType = game::PlayerType::None;
    int TeamSetID = -1;  // -1: the set in use
    int MatchID = -1;    // below 1: none
    bool IsFrendlyMatch = false;
    std::string NextMatchTime;              // of the championship, as the server tells it; empty: unknown
    std::shared_ptr<MatchTeam> VsTeamData;  // the opponent

    // Of another club's profile, and for the way back there. An event's match names its opponent.
    int EmblemID = 0;
    std::string ClubName;
    int DivisionRank = 0, Ranking = 0;
    int UserID = 0;
    std::string GameID;
};

}  // namespace game
