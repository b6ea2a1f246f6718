/*
 * Turns the kick-off into an end time for a single wait: with kick-off at 15:00 and the clock at
 * 14:59:30, it ends at 15:00:30.
 */
#include "game/competitions/SeasonPolling.h"

#include <algorithm>

#include "game/ui/MenuUtility.h"

namespace game {

engine::Routine SeasonPolling::WaitForNextPoll(std::optional<DateTime> kickOff) {
    constexpr double minDelay = 60, delayWithoutMatch = 600;  // in seconds
    const DateTime now = MenuUtility::CurrentTime();
    if (kickOff)
        co_await MenuUtility::WaitFor(std::max(*kickOff, now.AddSeconds(minDelay)));
    else
        co_await MenuUtility::WaitFor(now.AddSeconds(delayWithoutMatch));
}

}  // namespace game
