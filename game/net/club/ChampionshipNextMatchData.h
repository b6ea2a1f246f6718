#pragma once
#include "game/net/ChampionshipMessages.h"

namespace game {

// The player's next championship match and, if already fetched, the opponent.
struct ChampionshipNextMatchData {
    int NextMatchID = 0;
    MessageGetTeamInfo::CSMatchType NextMatchType = {};
    std::shared_ptr<ChampionshipUser> NextHomeUser, NextAwayUser;  // null if the club is unknown

    std::shared_ptr<MatchTeamData> NextVsTeam;
    std::shared_ptr<ChampionshipUser> NextVsChampionshipUser;
    int NextVsUserUniformID = 0, NextVsUserEmblemID = 0;
    List<MasterChallengeFootballer> NextVsTeamFootballerList = Empty;
};

}  // namespace game
