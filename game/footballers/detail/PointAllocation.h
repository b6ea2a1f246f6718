#pragma once
#include <array>
#include <vector>

namespace game {

// Recommends how to distribute a footballer's bonus points. Abilities with a higher growth rate receive more
// points. All arrays are indexed by AbilityColumn.
struct PointAllocation {
    static constexpr int MaxParam = 999;  // maximum value of an ability
    using Values = std::array<int, 13>;

    // Returns the abilities after the recommended assignment. `values` are the current abilities, and
    // `points` is the number of points to distribute. If the last points aren't enough for all abilities with
    // the same growth rate, prefers those that already have more points (`assigned`).
    static Values Recommend(bool isKeeper, const std::vector<int>& growth, const Values& assigned,
                            Values values, int points);
};

}  // namespace game
