#pragma once
#include <vector>

#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerVitalMaster.h"

namespace game {

// The courses that a footballer's condition takes, one step a day and then from the start. A step names its
// condition in VitalDatabase.
class FootballerVitalDatabase : public Database<FootballerVitalMaster> {
public:
    enum class VitalType { SuperUnder = 1, Under = 2, Middle = 3, Upper = 4, SuperUpper = 5 };

    static std::vector<FootballerVitalMaster> GetVitalDatas(int vitalType);  // the steps in their order
};

}  // namespace game
