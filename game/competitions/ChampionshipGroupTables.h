#pragma once
#include "engine/core/Routine.h"
#include "game/competitions/ChampionshipStandingsData.h"
#include "game/net/ChampionshipSeasons.h"

namespace game {

// The standings and footballer rankings of the player's group. Contains only the tables that exist in the
// current phase of the season.
struct ChampionshipGroupTables {
    std::vector<ChampionshipStandingsClubItemData> Clubs;
    ChampionshipStandingFootballerAPIHelper Footballers;

    // Fetches the tables of the player's group. If a request fails, shows the error and returns null.
    static engine::Task<std::shared_ptr<ChampionshipGroupTables>> Fetch(int seasonID, SequencePhase phase);
};

}  // namespace game
