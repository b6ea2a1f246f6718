#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/VitalMaster.h"

namespace game {

// Levels of a footballer's condition, with their effects on abilities, skills and stamina.
class VitalDatabase : public Database<VitalMaster> {
public:
    enum class IconID { Down = 1, DiagonalDown = 2, Horizontal = 3, DiagonalUp = 4, Up = 5 };
};

}  // namespace game
