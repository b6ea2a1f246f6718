#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerStaminaMaster.h"

namespace game {

// Ranges of the stamina gauge, each with its own colour. The Value column is the range's upper limit, in
// percent of the footballer's maximum stamina.
class FootballerStaminaDatabase : public Database<FootballerStaminaMaster> {
public:
    enum class GaugeID { Green = 1, Yellow = 2, Red = 3 };

    // Returns the range that contains the current stamina.
    static FootballerStaminaMaster GetDataWithSituation(int current, int max);
};

}  // namespace game
