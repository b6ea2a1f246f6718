/*
 * Selects the stamina range for a footballer by converting the stamina to a percentage and
 * comparing it with each range's upper limit.
 */
#include "game/masterdata/footballer/FootballerStaminaDatabase.h"

#include <algorithm>
#include <cstdint>

#include "game/core/Debug.h"

namespace game {

// Returns the highest range if the stamina exceeds all ranges.
FootballerStaminaMaster FootballerStaminaDatabase::GetDataWithSituation(int current, int max) {
    std::vector<FootballerStaminaMaster> ranges = GetAll();
    std::stable_sort(ranges.begin(), ranges.end(),
                     [](const auto& a, const auto& b) { return a.Value < b.Value; });

    // Rounds down for positive values: 101 of 300 is 33, which still fits a range up to 33. A
    // maximum of 0 counts as 0 percent instead of dividing by zero.
    const std::int64_t percent = max == 0 ? 0 : std::int64_t{current} * 100 / max;
    // Ascending order makes the first sufficient limit the narrowest one.
    for (const auto& range : ranges)
        if (range.Value >= percent) return range;

    Debug::LogError("GetDataWithSituation not found. stamina=", current, "/", max, " per=", percent);
    return ranges.empty() ? FootballerStaminaMaster() : ranges.back();
}

}  // namespace game
