#pragma once
#include "engine/core/Time.h"

namespace game {

// Determines how long taps are ignored after a tutorial page has appeared, so a double tap doesn't skip the
// page.
class PageTurnDelay {
public:
    void Begin() { startTime = engine::Time::UnscaledNow(); }
    bool IsOver() const { return engine::Time::UnscaledNow() - startTime > seconds; }

private:
    static constexpr double seconds = 0.3;
    double startTime = 0;
};

}  // namespace game
