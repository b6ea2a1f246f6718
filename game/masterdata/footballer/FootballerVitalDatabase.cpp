/*
 * Extracts one condition cycle from the vital table, ordered by step.
 */
#include "game/masterdata/footballer/FootballerVitalDatabase.h"

#include <algorithm>

#include "game/core/Debug.h"

namespace game {

std::vector<FootballerVitalMaster> FootballerVitalDatabase::GetVitalDatas(int vitalType) {
    std::vector<FootballerVitalMaster> steps = GetAll();
    std::erase_if(steps, [&](const auto& step) { return step.VitalType != vitalType; });
    // Puts the days in sequence, whatever their order in the table. An unknown type yields an
    // empty list, so check for that before indexing into it.
    std::stable_sort(steps.begin(), steps.end(),
                     [](const auto& a, const auto& b) { return a.StepNum < b.StepNum; });
    if (steps.empty()) Debug::LogError("GetVitalDatas not found vitalType=", vitalType);
    return steps;
}

}  // namespace game
