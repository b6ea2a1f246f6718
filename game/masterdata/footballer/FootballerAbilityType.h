#pragma once
#include <cstddef>
#include <optional>
#include <span>

#include "game/core/EnumAttribute.h"

namespace game {

// The abilities of a footballer. Gk is only a label, for a goalkeeper's strength against a shot.
enum class FootballerAbilityType {
    None = 0,
    Pas = 1,
    Dri = 2,
    Sho = 3,
    Cut = 4,
    Tkl = 5,
    Blk = 6,
    Sav = 7,
    Rsh = 8,
    Set = 9,
    Vsn = 10,
    Men = 11,
    Jdg = 12,
    Rea = 13,
    Gk = 14
};
BOOST_DESCRIBE_ENUM(FootballerAbilityType, None, Pas, Dri, Sho, Cut, Tkl, Blk, Sav, Rsh, Set, Vsn, Men, Jdg,
                    Rea, Gk)

// Returns the index of an ability in arrays that contain one value for each ability from Pas to Rea. Returns
// nothing for None and Gk.
constexpr std::optional<std::size_t> AbilityColumn(FootballerAbilityType type) {
    if (type < FootballerAbilityType::Pas || type > FootballerAbilityType::Rea) return std::nullopt;
    return static_cast<std::size_t>(type) - 1;
}

// The abilities that contribute to the power of field players and of goalkeepers. CalcFootballerPower adds
// them up in this order.
inline constexpr FootballerAbilityType fieldAbilities[] = {
    FootballerAbilityType::Pas, FootballerAbilityType::Dri, FootballerAbilityType::Sho,
    FootballerAbilityType::Cut, FootballerAbilityType::Tkl, FootballerAbilityType::Blk,
    FootballerAbilityType::Vsn, FootballerAbilityType::Men};
inline constexpr FootballerAbilityType keeperAbilities[] = {
    FootballerAbilityType::Sav, FootballerAbilityType::Rsh, FootballerAbilityType::Set,
    FootballerAbilityType::Jdg, FootballerAbilityType::Rea};

// The text key and the ColorType of each ability's label. The colour depends on whether the ability is for
// attack, defence, both, or goalkeeping.
// clang-format off
inline constexpr AttachedValues<FootballerAbilityType> footballerAbilityTypeValues[] = {
    {FootballerAbilityType::Pas, LabelAttribute("FOOTBALLER_PARAMETER_PAS"), NumberAttribute(20020)},
    {FootballerAbilityType::Dri, LabelAttribute("FOOTBALLER_PARAMETER_DRI"), NumberAttribute(20020)},
    {FootballerAbilityType::Sho, LabelAttribute("FOOTBALLER_PARAMETER_SHO"), NumberAttribute(20020)},
    {FootballerAbilityType::Cut, LabelAttribute("FOOTBALLER_PARAMETER_CUT"), NumberAttribute(20040)},
    {FootballerAbilityType::Tkl, LabelAttribute("FOOTBALLER_PARAMETER_TKL"), NumberAttribute(20040)},
    {FootballerAbilityType::Blk, LabelAttribute("FOOTBALLER_PARAMETER_BLK"), NumberAttribute(20040)},
    {FootballerAbilityType::Sav, LabelAttribute("FOOTBALLER_PARAMETER_SAV"), NumberAttribute(20050)},
    {FootballerAbilityType::Rsh, LabelAttribute("FOOTBALLER_PARAMETER_RSH"), NumberAttribute(20050)},
    {FootballerAbilityType::Set, LabelAttribute("FOOTBALLER_PARAMETER_SET"), NumberAttribute(20050)},
    {FootballerAbilityType::Vsn, LabelAttribute("FOOTBALLER_PARAMETER_VSN"), NumberAttribute(20060)},
    {FootballerAbilityType::Men, LabelAttribute("FOOTBALLER_PARAMETER_MEN"), NumberAttribute(20060)},
    {FootballerAbilityType::Jdg, LabelAttribute("FOOTBALLER_PARAMETER_JDG"), NumberAttribute(20050)},
    {FootballerAbilityType::Rea, LabelAttribute("FOOTBALLER_PARAMETER_REA"), NumberAttribute(20050)},
    {FootballerAbilityType::Gk,  LabelAttribute("FOOTBALLER_PARAMETER_GK"),  NumberAttribute(20050)},
};
// clang-format on
constexpr std::span<const AttachedValues<FootballerAbilityType>> GetAttachedValues(FootballerAbilityType) {
    return footballerAbilityTypeValues;
}

}  // namespace game
