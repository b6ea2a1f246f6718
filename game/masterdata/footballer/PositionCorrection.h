#pragma once
#include <string>

#include "game/masterdata/footballer/FootballerGridPositionType.h"

namespace game {

// Returns the code that the ability table uses for a position, such as "CAM".
std::string PositionCode(FootballerGridPositionType position);

// Returns the factor by which a footballer's abilities are multiplied in a position. It depends on whether
// the ability table lists the position as one of the footballer's best, as a good one, or not at all. Returns
// 1 if the footballer isn't on the pitch.
float GetPositionCorrection(int abilityId, FootballerGridPositionType position);

}  // namespace game
