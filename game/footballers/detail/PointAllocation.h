#pragma once
#include <array>
#include <vector>

#include "game/masterdata/footballer/FootballerAbilityType.h"

namespace game {

// The inverse of AbilityColumn.
constexpr FootballerAbilityType AbilityInColumn(std::size_t column) {
    return static_cast<FootballerAbilityType>(column + 1);
}

// Recommends how to distribute a footballer's bonus points. Abilities with a higher growth rate receive more
// points. All arrays are indexed by AbilityColumn.
struct PointAllocation {
    static constexpr int MaxParam = 999;  // maximum value of an ability
    using Values = std::array<int, 13>;

    // Returns the abilities after distributing `points` bonus points. `values` are the current abilities, and
    // `assigned` contains the points that each of them has already received. If abilities have the same
    // growth rate, those with more assigned points come first.
    static Values Recommend(bool isKeeper, const std::vector<int>& growth, const Values& assigned,
                            Values values, int points);
};

}  // namespace game
