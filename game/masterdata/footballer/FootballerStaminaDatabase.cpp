#include "game/masterdata/footballer/FootballerStaminaDatabase.h"

#include <algorithm>
#include <cstdint>

#include "game/core/Debug.h"

namespace game {

// If the stamina exceeds all ranges, the highest range is returned.
FootballerStaminaMaster FootballerStaminaDatabase::GetDataWithSituation(int current, int max) {
    std::vector<FootballerStaminaMaster> bands = GetAll();
    std::stable_sort(bands.begin(), bands.end(),
                     [](const auto& a, const auto& b) { return a.Value < b.Value; });
    std::int64_t percent = max == 0 ? 0 : std::int64_t{current} * 100 / max;
    for (const auto& band : bands)
        if (band.Value >= percent) return band;
    Debug::LogError("GetDataWithSituation not found. stamina=", current, "/", max, " per=", percent);
    return bands.empty() ? FootballerStaminaMaster() : bands.back();
}

}  // namespace game
