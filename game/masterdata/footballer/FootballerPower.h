#pragma once
#include <cmath>

#include "game/core/ClampToInt.h"
#include "game/core/Debug.h"
#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/masterdata/footballer/FootballerPositionType.h"

namespace game {

// Returns a footballer's power: the mean of the abilities that are relevant to `position`. `valueOf` returns
// the value of an ability. Uses single precision and a fixed order of summation to match the game server's
// results.
template <class ValueOf>
int CalcFootballerPower(FootballerPositionType position, int abilityId, const ValueOf& valueOf) {
    auto sum = [&](const auto& abilities) {
        float total = 0;
        for (FootballerAbilityType type : abilities) total += valueOf(type);
        return total;
    };
    switch (position) {
        case FootballerPositionType::Fw:
        case FootballerPositionType::Mf:
        case FootballerPositionType::Df:
            return ClampToInt(std::floor(sum(fieldAbilities) * 0.125f));  // an eighth, for eight abilities
        case FootballerPositionType::Gk:
            return ClampToInt(std::floor(sum(keeperAbilities) / 5.0f));
        default:
            Debug::LogError("wrong position=", EnumName(position), " AbilityId=", abilityId);
            return 0;
    }
}

}  // namespace game
