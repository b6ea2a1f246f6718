/*
 * Defines the sort criteria for footballers and links some of them to the ability or attribute
 * that they compare. The links are kept in a constant table, which GetAttachedValues hands to the
 * enum attribute helpers. MemberListBase saves the selected criterion as a number in the settings,
 * so existing values must not be renumbered.
 */
#pragma once
#include <span>

#include "game/core/EnumAttribute.h"
#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/masterdata/footballer/FootballerAttributeType.h"

namespace game {

// Sort criteria for lists of footballers. For abilities and attributes, GetNumber returns the corresponding
// FootballerAbilityType or FootballerAttributeType.
enum class FootballerSortType {
    Non = 0,
    Position = 1,
    Favorite = 2,
    Nationality = 3,
    Total = 4,
    // The criteria from PAS to REA (5 to 17) each have a table entry with a FootballerAbilityType;
    // PAS, for example, is linked to Pas.
    PAS = 5,
    DRI = 6,
    SHO = 7,
    CUT = 8,
    TKL = 9,
    BLK = 10,
    VSN = 11,
    MEN = 12,
    SAV = 13,
    RSH = 14,
    SET = 15,
    JDG = 16,
    REA = 17,
    // Speed, Power, Technic and Balance are linked to a FootballerAttributeType instead, for
    // example Speed to SPD.
    Speed = 18,
    Power = 19,
    Technic = 20,
    Balance = 21,
    // Like the criteria before PAS, the last three have no entry in the table.
    Rarity = 22,
    Get = 23,
    Lv = 24,
};
// A new criterion must be added to this list too, or it is missing from the enum's reflection
// data.
BOOST_DESCRIBE_ENUM(FootballerSortType, Non, Position, Favorite, Nationality, Total, PAS, DRI, SHO, CUT, TKL,
                    BLK, VSN, MEN, SAV, RSH, SET, JDG, REA, Speed, Power, Technic, Balance, Rarity, Get, Lv)

inline constexpr AttachedValues<FootballerSortType> footballerSortTypeValues[] = {
    {FootballerSortType::PAS, NumberAttribute(FootballerAbilityType::Pas)},
    {FootballerSortType::DRI, NumberAttribute(FootballerAbilityType::Dri)},
    {FootballerSortType::SHO, NumberAttribute(FootballerAbilityType::Sho)},
    {FootballerSortType::CUT, NumberAttribute(FootballerAbilityType::Cut)},
    {FootballerSortType::TKL, NumberAttribute(FootballerAbilityType::Tkl)},
    {FootballerSortType::BLK, NumberAttribute(FootballerAbilityType::Blk)},
    {FootballerSortType::VSN, NumberAttribute(FootballerAbilityType::Vsn)},
    {FootballerSortType::MEN, NumberAttribute(FootballerAbilityType::Men)},
    {FootballerSortType::SAV, NumberAttribute(FootballerAbilityType::Sav)},
    {FootballerSortType::RSH, NumberAttribute(FootballerAbilityType::Rsh)},
    {FootballerSortType::SET, NumberAttribute(FootballerAbilityType::Set)},
    {FootballerSortType::JDG, NumberAttribute(FootballerAbilityType::Jdg)},
    {FootballerSortType::REA, NumberAttribute(FootballerAbilityType::Rea)},
    {FootballerSortType::Speed, NumberAttribute(FootballerAttributeType::SPD)},
    {FootballerSortType::Power, NumberAttribute(FootballerAttributeType::PWR)},
    {FootballerSortType::Technic, NumberAttribute(FootballerAttributeType::TEC)},
    {FootballerSortType::Balance, NumberAttribute(FootballerAttributeType::BAL)},
};
// The parameter is unnamed because only its type matters: it selects the overload for this enum.
constexpr std::span<const AttachedValues<FootballerSortType>> GetAttachedValues(FootballerSortType) {
    return footballerSortTypeValues;
}

}  // namespace game
