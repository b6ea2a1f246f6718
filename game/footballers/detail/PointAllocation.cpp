#include "game/footballers/detail/PointAllocation.h"

#include <algorithm>

#include "game/footballers/AbilityTable.h"

namespace game {
namespace {

using Columns = std::vector<std::size_t>;

// Returns the ability in `tied` that the player has assigned the most points to. If two abilities have
// equally many, returns the first of them. If more than two do, returns the first ability in `tied`.
std::size_t Preferred(const Columns& tied, const PointAllocation::Values& assigned) {
    auto pointsOf = [&](std::size_t column) { return assigned[column]; };
    const std::size_t firstBest = *std::ranges::max_element(tied, {}, pointsOf);
    const auto bestCount = std::ranges::count(tied, assigned[firstBest], pointsOf);
    return bestCount > 2 ? tied.front() : firstBest;
}

// Returns the abilities of a goalkeeper or an outfield player that are below the maximum.
Columns RaisableAbilities(bool isKeeper, const PointAllocation::Values& values) {
    const auto& abilities = AbilityTable::AbilitiesOf(isKeeper);
    Columns raisable;
    for (std::size_t column = 0; column < values.size(); ++column) {
        const bool isUsed = std::ranges::find(abilities, AbilityInColumn(column)) != abilities.end();
        if (isUsed && values[column] < PointAllocation::MaxParam) raisable.push_back(column);
    }
    return raisable;
}

int GrowthRate(const std::vector<int>& growth, std::size_t column) { return std::max(1, growth[column]); }

// Returns the ability that receives the next point: the one with the highest growth rate.
std::size_t NextAbility(const Columns& waiting, const std::vector<int>& growth,
                        const PointAllocation::Values& assigned) {
    int maxGrowthRate = 0;
    for (std::size_t column : waiting) maxGrowthRate = std::max(maxGrowthRate, GrowthRate(growth, column));
    Columns tied;
    for (std::size_t column : waiting)
        if (GrowthRate(growth, column) == maxGrowthRate) tied.push_back(column);
    return Preferred(tied, assigned);
}

}  // namespace

PointAllocation::Values PointAllocation::Recommend(bool isKeeper, const std::vector<int>& growth,
                                                   const Values& assigned, Values values, int points) {
    auto raise = [&](std::size_t column, int requestedPoints) {
        const int raisedPoints = std::min(requestedPoints, MaxParam - values[column]);
        values[column] += raisedPoints;
        points -= raisedPoints;
    };

    // Distribute as many points as possible in proportion to the growth rates.
    Columns raisable = RaisableAbilities(isKeeper, values);
    int totalGrowthRate = 0;
    for (std::size_t column : raisable) totalGrowthRate += GrowthRate(growth, column);
    const int rounds = totalGrowthRate ? points / totalGrowthRate : 0;
    for (std::size_t column : raisable) raise(column, GrowthRate(growth, column) * rounds);

    // Distribute the remaining points in rounds. In each round, every ability receives one point, starting
    // with the highest growth rate.
    Columns waiting;  // abilities that still receive a point in this distribution round
    while (points > 0) {
        std::erase_if(raisable, [&](std::size_t column) { return values[column] >= MaxParam; });
        if (raisable.empty()) break;
        if (waiting.empty()) waiting = raisable;
        const std::size_t next = NextAbility(waiting, growth, assigned);
        std::erase(waiting, next);
        raise(next, 1);
    }
    return values;
}

}  // namespace game
