#include "game/footballers/detail/PointAllocation.h"

#include <algorithm>

#include "game/footballers/AbilityTable.h"

namespace game {
namespace {

using Columns = std::vector<std::size_t>;

// Selects one of several abilities with equal growth: the one with the most points assigned so far. If two
// are tied, the first of them is selected. If three or more are tied, the first ability in `equals` is
// selected.
std::size_t Preferred(const Columns& equals, const PointAllocation::Values& given) {
    std::size_t best = equals.front();
    int ties = 0;
    for (std::size_t column : equals) {
        if (column == best) continue;
        if (given[column] > given[best])
            best = column, ties = 0;
        else if (given[column] == given[best])
            ++ties;
    }
    return ties >= 2 ? equals.front() : best;
}

}  // namespace

PointAllocation::Values PointAllocation::Recommend(bool isKeeper, const std::vector<int>& growth,
                                                   const Values& given, Values values, int points) {
    auto speed = [&](std::size_t column) { return std::max(1, growth[column]); };
    Columns open;  // abilities below the maximum
    int total = 0;
    for (std::size_t column = 0; column < values.size(); ++column) {
        const auto& kind = AbilityTable::AbilitiesOf(isKeeper);
        if (std::ranges::find(kind, static_cast<FootballerAbilityType>(column + 1)) == kind.end()) continue;
        if (values[column] >= MaxParam) continue;
        open.push_back(column);
        total += speed(column);
    }
    auto raise = [&](std::size_t column, int by) {
        by = std::min(by, MaxParam - values[column]);
        values[column] += by;
        points -= by;
    };
    if (const int rounds = total ? points / total : 0; rounds > 0)
        for (std::size_t column : open) raise(column, speed(column) * rounds);

    Columns waiting;  // abilities that haven't received a point in this round
    while (points > 0) {
        std::erase_if(open, [&](std::size_t column) { return values[column] >= MaxParam; });
        if (open.empty()) break;
        if (waiting.empty()) waiting = open;
        int fastest = 0;
        for (std::size_t column : waiting) fastest = std::max(fastest, speed(column));
        Columns equals;
        for (std::size_t column : waiting)
            if (speed(column) == fastest) equals.push_back(column);
        const std::size_t chosen = Preferred(equals, given);
        std::erase(waiting, chosen);
        raise(chosen, 1);
    }
    return values;
}

}  // namespace game
