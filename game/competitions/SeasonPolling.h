#pragma once
#include <optional>

#include "engine/core/Routine.h"
#include "game/core/DateTime.h"
#include "game/net/ChampionshipSeasons.h"

namespace game {

// Keeps the championship screens up to date, because they may stay open for hours, even while the device
// sleeps. All requests are silent, so an idle player isn't interrupted by connection errors.
struct SeasonPolling {
    // Waits until the next kick-off, but for at least one minute. If `kickOff` has no value, waits ten
    // minutes.
    static engine::Routine WaitForNextPoll(std::optional<DateTime> kickOff);

    // Polls the server until the current season differs from the one in `seasons`. Then reopens the current
    // screen as soon as the player is idle. `kickOff`, the time of the next match, determines when the
    // requests are sent (see WaitForNextPoll).
    static engine::Routine ReloadOnChange(List<ChampionshipSeason> seasons,
                                          std::optional<DateTime> kickOff = std::nullopt);
};

}  // namespace game
