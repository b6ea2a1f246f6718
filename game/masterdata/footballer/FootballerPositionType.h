#pragma once
#include <span>

#include "game/core/EnumAttribute.h"

namespace game {

// The basic position of a footballer: forward, midfielder, defender or goalkeeper.
enum class FootballerPositionType { None = 0, Fw = 1, Mf = 2, Df = 3, Gk = 4 };
BOOST_DESCRIBE_ENUM(FootballerPositionType, None, Fw, Mf, Df, Gk)

inline constexpr AttachedValues<FootballerPositionType> footballerPositionTypeValues[] = {
    {FootballerPositionType::None, LabelAttribute("")},  // for footballers who aren't in the master tables
    {FootballerPositionType::Fw, LabelAttribute("FOOTBALLER_POSITION_FW")},
    {FootballerPositionType::Mf, LabelAttribute("FOOTBALLER_POSITION_MF")},
    {FootballerPositionType::Df, LabelAttribute("FOOTBALLER_POSITION_DF")},
    {FootballerPositionType::Gk, LabelAttribute("FOOTBALLER_POSITION_GK")},
};
constexpr std::span<const AttachedValues<FootballerPositionType>> GetAttachedValues(FootballerPositionType) {
    return footballerPositionTypeValues;
}

}  // namespace game
