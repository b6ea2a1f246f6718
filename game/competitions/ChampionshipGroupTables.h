#pragma once
#include "engine/core/Routine.h"
#include "game/competitions/ChampionshipStandingsData.h"
#include "game/net/ChampionshipSeasons.h"

namespace game {

// All that the server tells of the player's group in a season, as far as that season has come.
struct ChampionshipGroupTables {
    std::vector<ChampionshipStandingsClubItemData> Clubs;
    ChampionshipStandingFootballerAPIHelper Footballers;

    // Nothing when a request fails, after its error has been told.
    static engine::Answer<std::shared_ptr<ChampionshipGroupTables>> Fetch(int seasonID, SequencePhase phase);
};

}  // namespace game
