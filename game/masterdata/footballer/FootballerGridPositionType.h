#pragma once
#include <span>

#include "game/core/EnumAttribute.h"

namespace game {

// Positions in a formation. The value is the number of the leftmost grid cell that belongs to the position
// (see GridFromDetailPosition). None means that the footballer isn't on the pitch.
enum class FootballerGridPositionType {
    None = 0,
    Lwf = 11,
    St = 12,
    Rwf = 15,
    Lam = 21,
    Cam = 22,
    Ram = 25,
    Lmf = 31,
    Cmf = 32,
    Rmf = 35,
    Lwb = 41,
    Cdm = 42,
    Rwb = 45,
    Lsb = 51,
    Cb = 52,
    Rsb = 55,
    Gk = 90
};
BOOST_DESCRIBE_ENUM(FootballerGridPositionType, None, Lwf, St, Rwf, Lam, Cam, Ram, Lmf, Cmf, Rmf, Lwb, Cdm,
                    Rwb, Lsb, Cb, Rsb, Gk)

inline constexpr AttachedValues<FootballerGridPositionType> footballerGridPositionTypeValues[] = {
    {FootballerGridPositionType::Lwf, LabelAttribute("FOOTBALLER_POSITION_LWF")},
    {FootballerGridPositionType::St, LabelAttribute("FOOTBALLER_POSITION_ST")},
    {FootballerGridPositionType::Rwf, LabelAttribute("FOOTBALLER_POSITION_RWF")},
    {FootballerGridPositionType::Lam, LabelAttribute("FOOTBALLER_POSITION_LAM")},
    {FootballerGridPositionType::Cam, LabelAttribute("FOOTBALLER_POSITION_CAM")},
    {FootballerGridPositionType::Ram, LabelAttribute("FOOTBALLER_POSITION_RAM")},
    {FootballerGridPositionType::Lmf, LabelAttribute("FOOTBALLER_POSITION_LMF")},
    {FootballerGridPositionType::Cmf, LabelAttribute("FOOTBALLER_POSITION_CMF")},
    {FootballerGridPositionType::Rmf, LabelAttribute("FOOTBALLER_POSITION_RMF")},
    {FootballerGridPositionType::Lwb, LabelAttribute("FOOTBALLER_POSITION_LWB")},
    {FootballerGridPositionType::Cdm, LabelAttribute("FOOTBALLER_POSITION_CDM")},
    {FootballerGridPositionType::Rwb, LabelAttribute("FOOTBALLER_POSITION_RWB")},
    {FootballerGridPositionType::Lsb, LabelAttribute("FOOTBALLER_POSITION_LSB")},
    {FootballerGridPositionType::Cb, LabelAttribute("FOOTBALLER_POSITION_CB")},
    {FootballerGridPositionType::Rsb, LabelAttribute("FOOTBALLER_POSITION_RSB")},
    {FootballerGridPositionType::Gk, LabelAttribute("FOOTBALLER_POSITION_GK")},
};
constexpr std::span<const AttachedValues<FootballerGridPositionType>> GetAttachedValues(
    FootballerGridPositionType) {
    return footballerGridPositionTypeValues;
}

// Returns the position that a grid cell belongs to, or None for the bench. The number of a cell is 10 times
// its row plus its column; the goalkeeper's cell is 90.
constexpr FootballerGridPositionType GridFromDetailPosition(int cell) {
    if (cell == static_cast<int>(FootballerGridPositionType::Gk)) return FootballerGridPositionType::Gk;

    const int row = cell / 10;
    const int column = cell % 10;
    const bool isOnPitch = row >= 1 && row <= 5 && column >= 1 && column <= 5;
    if (!isOnPitch) return FootballerGridPositionType::None;

    // The central position of a row covers the columns 2 to 4.
    const bool isWing = column == 1 || column == 5;
    const int leftmostColumn = isWing ? column : 2;
    return static_cast<FootballerGridPositionType>(row * 10 + leftmostColumn);
}

}  // namespace game
