#pragma once
#include <string>

#include "game/masterdata/footballer/FootballerGridPositionType.h"

namespace game {

// The code by which ability rows name a position: "CAM".
std::string PositionCode(FootballerGridPositionType position);

// What a footballer's abilities are worth on a position, as a factor: by whether his ability row names it
// among his best positions, among the good ones, or not at all. 1 off the pitch.
float GetPositionCorrection(int abilityId, FootballerGridPositionType position);

}  // namespace game
