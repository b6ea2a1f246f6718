#pragma once
#include "engine/core/Routine.h"
#include "game/competitions/ChampionshipStandingsData.h"
#include "game/net/ChampionshipSeasons.h"

namespace game {

// The tables of the player's group. Contains only those that exist in the current phase of the season.
struct ChampionshipGroupTables {
    std::vector<ChampionshipStandingsClubItemData> Clubs;
    ChampionshipStandingFootballerAPIHelper Footballers;

    // Returns null if a request failed and its error has been shown.
    static engine::Task<std::shared_ptr<ChampionshipGroupTables>> Fetch(int seasonID, SequencePhase phase);
};

}  // namespace game
