#pragma once
#include <optional>

#include "engine/core/Routine.h"
#include "game/core/DateTime.h"
#include "game/net/ChampionshipSeasons.h"

namespace game {

// Keeps championship screens up to date. They may stay open for hours, even while the device sleeps. All
// requests are silent, so that an idle player isn't interrupted by connection errors.
struct SeasonPolling {
    // Waits until the next kick-off, but for at least one minute. If it is unknown, waits ten minutes.
    static engine::Routine WaitForNextPoll(std::optional<DateTime> kickOff);

    // Reopens the current screen when the latest of these seasons has changed and the player is idle.
    static engine::Routine ReloadOnChange(List<ChampionshipSeason> seasons, std::optional<DateTime> kickOff);
};

}  // namespace game
