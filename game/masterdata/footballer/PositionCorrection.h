#pragma once
#include <string>

#include "game/masterdata/footballer/FootballerGridPositionType.h"

namespace game {

// Returns the code that the ability table uses for a position, such as "CAM".
std::string PositionCode(FootballerGridPositionType position);

// Returns the multiplier for a footballer's abilities in a position. It depends on whether the position is
// one of the footballer's best positions, a good one, or neither. Returns 1 if the footballer isn't on the
// pitch.
float GetPositionCorrection(int abilityId, FootballerGridPositionType position);

}  // namespace game
