#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/UniformMaster.h"

namespace game {

// A club's two kits, each for field players and goalkeeper. The away side changes into kit 2 when its kit 1
// has the colour of the home side's.
class UniformDatabase : public Database<UniformMaster> {
public:
    enum class Type { NameStraight = 1, NameArch = 2 };  // how the name runs over the back
};

}  // namespace game
