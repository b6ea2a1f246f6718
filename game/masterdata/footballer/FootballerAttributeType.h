#pragma once
#include <span>

#include "game/core/EnumAttribute.h"

namespace game {

// The main strength of a footballer card: power, balance, speed or technique.
enum class FootballerAttributeType { None = 0, PWR = 1, BAL = 2, SPD = 3, TEC = 4 };
BOOST_DESCRIBE_ENUM(FootballerAttributeType, None, PWR, BAL, SPD, TEC)

inline constexpr AttachedValues<FootballerAttributeType> footballerAttributeTypeValues[] = {
    {FootballerAttributeType::None, LabelAttribute("")},  // for footballers who aren't in the master tables
    {FootballerAttributeType::PWR, LabelAttribute("FOOTBALLER_ATTRIBUTE_PWR")},
    {FootballerAttributeType::BAL, LabelAttribute("FOOTBALLER_ATTRIBUTE_BAL")},
    {FootballerAttributeType::SPD, LabelAttribute("FOOTBALLER_ATTRIBUTE_SPD")},
    {FootballerAttributeType::TEC, LabelAttribute("FOOTBALLER_ATTRIBUTE_TEC")},
};
constexpr std::span<const AttachedValues<FootballerAttributeType>> GetAttachedValues(
    FootballerAttributeType) {
    return footballerAttributeTypeValues;
}

}  // namespace game
