#pragma once
#include <optional>

#include "engine/core/Routine.h"
#include "game/core/DateTime.h"
#include "game/net/ChampionshipSeasons.h"

namespace game {

// Screens about the championship may stay open for hours, also while the device sleeps. Whoever just rests
// there hears of no lost connection.
struct SeasonNews {
    // Until there may be some: past the next kick-off, or from time to time while none is known.
    static engine::Routine Wait(std::optional<DateTime> kickOff);

    // Opens the screen on show anew once the last of these seasons has gone on.
    static engine::Routine Follow(List<ChampionshipSeason> seasons, std::optional<DateTime> kickOff);
};

}  // namespace game
