#pragma once
#include "engine/core/Time.h"

namespace game {

// Keeps a page that has just come for a moment: a double tap turns only one.
class PageRest {
public:
    void Begin() { since = engine::Time::UnscaledNow(); }
    bool IsOver() const { return engine::Time::UnscaledNow() - since > 0.3; }

private:
    double since = 0;
};

}  // namespace game
