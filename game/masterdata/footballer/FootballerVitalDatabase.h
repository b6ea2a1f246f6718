#pragma once
#include <vector>

#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerVitalMaster.h"

namespace game {

// The daily changes of a footballer's condition, which repeat in a cycle. Each row is one day of a cycle and
// refers to a condition in VitalDatabase.
class FootballerVitalDatabase : public Database<FootballerVitalMaster> {
public:
    enum class VitalType { SuperUnder = 1, Under = 2, Middle = 3, Upper = 4, SuperUpper = 5 };

    // Returns a cycle of daily conditions. `vitalType` is its ID, as in FootballerMaster::VitalType.
    static std::vector<FootballerVitalMaster> GetVitalDatas(int vitalType);
};

}  // namespace game
