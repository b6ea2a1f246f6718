#include "game/footballers/detail/PointAllocation.h"

#include <algorithm>

#include "game/footballers/AbilityTable.h"

namespace game {
namespace {

using Columns = std::vector<std::size_t>;

// Returns the ability in `tied` that the player has assigned the most points to. If two abilities have
// equally many, returns the first of them. If more than two do, returns the first ability in `tied`.
std::size_t Preferred(const Columns& tied, const PointAllocation::Values& assigned) {
    std::size_t best = tied.front();
    int tieCount = 0;
    for (std::size_t column : tied) {
        if (column == best) continue;
        if (assigned[column] > assigned[best]) {
            best = column;
            tieCount = 0;
        } else if (assigned[column] == assigned[best])
            ++tieCount;
    }
    return tieCount >= 2 ? tied.front() : best;
}

}  // namespace

PointAllocation::Values PointAllocation::Recommend(bool isKeeper, const std::vector<int>& growth,
                                                   const Values& assigned, Values values, int points) {
    auto growthRate = [&](std::size_t column) { return std::max(1, growth[column]); };
    Columns raisable;  // abilities that are below the maximum
    int total = 0;
    for (std::size_t column = 0; column < values.size(); ++column) {
        const auto& kind = AbilityTable::AbilitiesOf(isKeeper);
        if (std::ranges::find(kind, static_cast<FootballerAbilityType>(column + 1)) == kind.end()) continue;
        if (values[column] >= MaxParam) continue;
        raisable.push_back(column);
        total += growthRate(column);
    }
    auto raise = [&](std::size_t column, int by) {
        by = std::min(by, MaxParam - values[column]);
        values[column] += by;
        points -= by;
    };
    if (const int rounds = total ? points / total : 0; rounds > 0)
        for (std::size_t column : raisable) raise(column, growthRate(column) * rounds);

    // Distribute the remaining points in rounds. In each round, every ability receives one point, starting
    // with the highest growth rate.
    Columns waiting;  // abilities that still receive a point in this distribution round
    while (points > 0) {
        std::erase_if(raisable, [&](std::size_t column) { return values[column] >= MaxParam; });
        if (raisable.empty()) break;
        if (waiting.empty()) waiting = raisable;
        int maxGrowthRate = 0;
        for (std::size_t column : waiting) maxGrowthRate = std::max(maxGrowthRate, growthRate(column));
        Columns tied;
        for (std::size_t column : waiting)
            if (growthRate(column) == maxGrowthRate) tied.push_back(column);
        const std::size_t chosen = Preferred(tied, assigned);
        std::erase(waiting, chosen);
        raise(chosen, 1);
    }
    return values;
}

}  // namespace game
