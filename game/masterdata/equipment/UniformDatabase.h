#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/UniformMaster.h"

namespace game {

// The two kits of a club, each with a version for field players and one for goalkeepers. The away team wears
// kit 2 if its kit 1 has the same colour as the home team's.
class UniformDatabase : public Database<UniformMaster> {
public:
    enum class Type { NameStraight = 1, NameArch = 2 };  // layout of the name on the back of the shirt
};

}  // namespace game
