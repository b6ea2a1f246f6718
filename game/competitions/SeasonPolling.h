#pragma once
#include <optional>

#include "engine/core/Routine.h"
#include "game/core/DateTime.h"

namespace game {

// Determines when the home screen asks the server for news of the championship. It may stay open for hours,
// even while the device sleeps.
struct SeasonPolling {
    // Waits until the next kick-off, but for at least one minute. If `kickOff` has no value, waits ten
    // minutes.
    static engine::Routine WaitForNextPoll(std::optional<DateTime> kickOff);
};

}  // namespace game
