#pragma once
#include <cmath>

#include "game/core/Debug.h"
#include "game/core/WithinInt.h"
#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/masterdata/footballer/FootballerPositionType.h"

namespace game {

// The power of a footballer, whether a card, one that a player owns or one of a computer team: the mean of
// the abilities that count for his position. valueOf gives each as a float, corrected for where he stands. In
// single precision and in this order, as the game server counts it.
template <class ValueOf>
int FootballerPower(FootballerPositionType position, int abilityId, const ValueOf& valueOf) {
    auto sum = [&](const auto& abilities) {
        float total = 0;
        for (FootballerAbilityType type : abilities) total += valueOf(type);
        return total;
    };
    switch (position) {
        case FootballerPositionType::Fw:
        case FootballerPositionType::Mf:
        case FootballerPositionType::Df:
            return WithinInt(std::floor(sum(fieldAbilities) * 0.125f));
        case FootballerPositionType::Gk:
            return WithinInt(std::floor(sum(keeperAbilities) / 5.0f));
        default:
            Debug::LogError("wrong position=", EnumName(position), " AbilityId=", abilityId);
            return 0;
    }
}

}  // namespace game
