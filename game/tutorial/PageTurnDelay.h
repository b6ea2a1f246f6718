#pragma once
#include "engine/core/Time.h"

namespace game {

// Ignores taps for a moment after a page has appeared, so that a double tap doesn't skip a page.
class PageTurnDelay {
public:
    void Begin() { since = engine::Time::UnscaledNow(); }
    bool IsOver() const { return engine::Time::UnscaledNow() - since > 0.3; }

private:
    double since = 0;
};

}  // namespace game
