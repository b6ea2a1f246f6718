#pragma once
#include <array>
#include <vector>

namespace game {

// Recommends how to distribute a footballer's bonus points. Abilities with a higher growth receive more
// points. All arrays are indexed by AbilityColumn.
struct PointAllocation {
    static constexpr int MaxParam = 999;  // maximum value of an ability
    using Values = std::array<int, 13>;

    // Returns the abilities after the recommended assignment. `given` contains the points that the player has
    // assigned before. They decide between abilities with equal growth: those with more points are preferred.
    static Values Recommend(bool isKeeper, const std::vector<int>& growth, const Values& given, Values values,
                            int points);
};

}  // namespace game
