#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerStaminaMaster.h"

namespace game {

// The bands of stamina, each up to a percentage of the footballer's most; a band names the gauge's colour.
class FootballerStaminaDatabase : public Database<FootballerStaminaMaster> {
public:
    enum class GaugeID { Green = 1, Yellow = 2, Red = 3 };

    static FootballerStaminaMaster GetDataWithSituation(int current, int max);
};

}  // namespace game
