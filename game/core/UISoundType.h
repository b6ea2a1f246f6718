/*
 * Ties player actions to sound resources. The macro makes the enumerators' names available at
 * compile time, the table attaches a SoundResourceID to an action, and GetAttachedValues picks the
 * table by the enumeration's type. Several actions share one sound, such as Cancel, Negative and
 * MenuClose.
 */
#pragma once
#include <span>

#include "game/core/EnumAttribute.h"
#include "game/core/SoundResourceID.h"

namespace game {

// Player actions that are accompanied by a sound.
enum class UISoundType {
    // Has no row in uiSoundTypeValues, so no sound is attached to it.
    Non = 0,
    OK = 1110,
    Cancel = 1120,
    Negative = 1125,
    Tap = 1130,
    MenuOpen = 2110,
    MenuClose = 2120,
    MatchSkip = 3000,
    CoinPay = 5110,
    CashPay = 5120,
    Send = 5210,
    Recieve = 5220,
};
// Boost.Describe knows just the names listed here, so a new action must be added here too.
BOOST_DESCRIBE_ENUM(UISoundType, Non, OK, Cancel, Negative, Tap, MenuOpen, MenuClose, MatchSkip, CoinPay,
                    CashPay, Send, Recieve)

inline constexpr AttachedValues<UISoundType> uiSoundTypeValues[] = {
    {UISoundType::OK, IntValueAttribute(SoundResourceID::OK_3c2)},
    {UISoundType::Cancel, IntValueAttribute(SoundResourceID::Cancel_3c2)},
    {UISoundType::Negative, IntValueAttribute(SoundResourceID::Cancel_3c2)},
    {UISoundType::Tap, IntValueAttribute(SoundResourceID::OK_3c2)},
    {UISoundType::MenuOpen, IntValueAttribute(SoundResourceID::OK_3c2)},
    {UISoundType::MenuClose, IntValueAttribute(SoundResourceID::Cancel_3c2)},
    {UISoundType::MatchSkip, IntValueAttribute(SoundResourceID::OXU_inGameSE_18)},
    {UISoundType::CoinPay, IntValueAttribute(SoundResourceID::OK_3c2)},
    {UISoundType::CashPay, IntValueAttribute(SoundResourceID::OK_3c2)},
    {UISoundType::Send, IntValueAttribute(SoundResourceID::OK_3c2)},
    {UISoundType::Recieve, IntValueAttribute(SoundResourceID::OK_3c2)},
};
// The argument only selects this overload by its type. Its value is ignored, and the caller gets
// the whole table.
constexpr std::span<const AttachedValues<UISoundType>> GetAttachedValues(UISoundType) {
    return uiSoundTypeValues;
}

namespace UISoundTypeExtensions {

// Plays the sound for an action. Returns the index of the channel, or 0 if no sound is played.
int Play(UISoundType soundType);

}  // namespace UISoundTypeExtensions
}  // namespace game
