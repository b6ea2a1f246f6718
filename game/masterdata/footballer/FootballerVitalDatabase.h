#pragma once
#include <vector>

#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerVitalMaster.h"

namespace game {

// Cycles of a footballer's condition. A cycle advances by one step per day and restarts after the last step.
// Each step refers to a condition in VitalDatabase.
class FootballerVitalDatabase : public Database<FootballerVitalMaster> {
public:
    enum class VitalType { SuperUnder = 1, Under = 2, Middle = 3, Upper = 4, SuperUpper = 5 };

    // Returns the daily steps of a condition cycle, in order.
    static std::vector<FootballerVitalMaster> GetVitalDatas(int vitalType);
};

}  // namespace game
