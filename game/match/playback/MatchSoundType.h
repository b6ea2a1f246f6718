/*
 * Names the sounds that a match scene can ask for and ties them to sound resources. The enum is
 * described to Boost, so its values can be looked up by name, and a constexpr table pairs them
 * with resource IDs as integer attributes. GetAttachedValues exposes that table for the attribute
 * lookup with which MatchSoundController::Update turns a cue's type into the sound to play. A new
 * sound therefore needs an enumerator, an entry in the description and a row in the table.
 */
#pragma once
#include "game/core/EnumAttribute.h"
#include "game/core/SoundResourceID.h"

namespace game {

// Sound events that a match scene can trigger. The table below assigns a sound file to each of them.
enum class MatchSoundType {
    // Default type of a cue. Like Max, it has no row in the table, so Update passes over it
    // without a sound.
    None,
    Pass,
    Shoot,
    ShootStrong,
    Trap,
    Catch,
    Net,
    PostHit,
    Goal,
    KickOff,
    KickOffWhistle,
    MatchWhistle,
    MatchEndWhistle,
    Dribble,
    Sliding,
    Cheer,
    Booing,
    StadiumAwkwardness,
    Punching,
    Gacha_Light_Se27,
    Gacha_Cutin_Se28,
    Gacha_Turn_Se29,
    Gacha_Get_Se30,
    Gacha_AllGet_Se31,
    // Shares its resource with Cheer; only the type tells Update to loop it and to allow one at a
    // time.
    CheerLoop,  // loops until the highlight ends
    Max
};
// Boost.Describe knows only the names in this list; an enumerator left out here still compiles but
// is missing from the reflection data.
BOOST_DESCRIBE_ENUM(MatchSoundType, None, Pass, Shoot, ShootStrong, Trap, Catch, Net, PostHit, Goal, KickOff,
                    KickOffWhistle, MatchWhistle, MatchEndWhistle, Dribble, Sliding, Cheer, Booing,
                    StadiumAwkwardness, Punching, Gacha_Light_Se27, Gacha_Cutin_Se28, Gacha_Turn_Se29,
                    Gacha_Get_Se30, Gacha_AllGet_Se31, CheerLoop, Max)

inline constexpr AttachedValues<MatchSoundType> matchSoundTypeValues[] = {
    {MatchSoundType::Pass, IntValueAttribute(SoundResourceID::OXU_inGameSE_01)},
    {MatchSoundType::Shoot, IntValueAttribute(SoundResourceID::OXU_inGameSE_02)},
    {MatchSoundType::ShootStrong, IntValueAttribute(SoundResourceID::OXU_inGameSE_03)},
    {MatchSoundType::Trap, IntValueAttribute(SoundResourceID::OXU_inGameSE_04)},
    {MatchSoundType::Catch, IntValueAttribute(SoundResourceID::OXU_inGameSE_05)},
    {MatchSoundType::Net, IntValueAttribute(SoundResourceID::OXU_inGameSE_06)},
    {MatchSoundType::PostHit, IntValueAttribute(SoundResourceID::OXU_inGameSE_07)},
    {MatchSoundType::Goal, IntValueAttribute(SoundResourceID::OXU_inGameVoice_01)},
    {MatchSoundType::KickOff, IntValueAttribute(SoundResourceID::OXU_inGameVoice_02)},
    {MatchSoundType::KickOffWhistle, IntValueAttribute(SoundResourceID::OXU_inGameSE_10)},
    {MatchSoundType::MatchWhistle, IntValueAttribute(SoundResourceID::OXU_inGameSE_11)},
    {MatchSoundType::MatchEndWhistle, IntValueAttribute(SoundResourceID::OXU_inGameSE_12)},
    {MatchSoundType::Dribble, IntValueAttribute(SoundResourceID::OXU_inGameSE_13)},
    {MatchSoundType::Sliding, IntValueAttribute(SoundResourceID::OXU_inGameSE_14)},
    {MatchSoundType::Cheer, IntValueAttribute(SoundResourceID::OXU_inGameSE_15)},
    {MatchSoundType::Booing, IntValueAttribute(SoundResourceID::OXU_inGameSE_16)},
    {MatchSoundType::StadiumAwkwardness, IntValueAttribute(SoundResourceID::OXU_inGameSE_17)},
    {MatchSoundType::Punching, IntValueAttribute(SoundResourceID::OXU_inGameSE_19)},
    {MatchSoundType::Gacha_Light_Se27, IntValueAttribute(SoundResourceID::OXU_SysSE_27)},
    {MatchSoundType::Gacha_Cutin_Se28, IntValueAttribute(SoundResourceID::OXU_SysSE_28)},
    {MatchSoundType::Gacha_Turn_Se29, IntValueAttribute(SoundResourceID::OXU_SysSE_29)},
    {MatchSoundType::Gacha_Get_Se30, IntValueAttribute(SoundResourceID::OXU_SysSE_30)},
    {MatchSoundType::Gacha_AllGet_Se31, IntValueAttribute(SoundResourceID::OXU_SysSE_31)},
    {MatchSoundType::CheerLoop, IntValueAttribute(SoundResourceID::OXU_inGameSE_15)},
};
// The value of the parameter is unused: its type alone selects this overload, and the whole table
// is returned.
constexpr std::span<const AttachedValues<MatchSoundType>> GetAttachedValues(MatchSoundType) {
    return matchSoundTypeValues;
}

}  // namespace game
