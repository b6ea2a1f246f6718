#pragma once
#include <array>
#include <vector>

namespace game {

// How a footballer's bonus points are best given out: most to what grows fastest on his card. All arrays go
// by AbilityColumn.
struct PointShares {
    static constexpr int MaxParam = 999;  // no ability gets beyond
    using Values = std::array<int, 13>;

    // The abilities afterwards. Who has given points to an ability before is thought to like it.
    static Values Recommend(bool isKeeper, const std::vector<int>& growth, const Values& given, Values values,
                            int points);
};

}  // namespace game
