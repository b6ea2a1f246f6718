/*
 * Defines the visual effects and their kinds, and ties both to prefab paths and numbers through
 * two constexpr tables. The kind of an effect can't be read from its enum value: KindOf takes the
 * number from the effect's table row and casts it to MatchSkillEffectType. The enums and tables
 * therefore depend on each other, and a new order of the kinds has to be carried into both tables.
 * The playback controller uses the kind to decide how an effect is set up, started and stopped,
 * and the path to find its prefab.
 */
#pragma once
#include <string>

#include "game/core/EnumAttribute.h"

namespace game {

// Kinds of visual effects. The prefabs of each kind are in a separate folder. The skill tables contain only
// the names of effects, without the folder.
enum class MatchSkillEffectType {
    // The values are implicit and count up from 0 here to 9 for Presentation. A kind inserted in
    // the middle would shift all later ones, and the numbers in both tables would then point to
    // the wrong kinds.
    None,
    // The kinds from here to Area are the ones a skill can supply. They must stay next to each
    // other, because IsSkillEffect tests them as a range.
    Hit,
    // Played as the trail of the ball, so the playback controller creates no scene object for it.
    Trail,
    // Its name comes from the PositionEffect field of the skill.
    Burst,
    // Creating the object for this kind also plays a sound.
    Aura,
    Area,
    // From here on, PathOf returns an empty string, so these kinds use the default path from the
    // effect table.
    Smoke,
    // Handled by StartGachaTrail, which chooses the ball's trail from the gacha result.
    GachaTrail,
    // Besides showing its own object, it changes the ball's trail while it plays.
    GachaFlash,
    Presentation
};
// Boost.Describe knows only the enumerators listed here, so a new kind has to be added to this
// list as well.
BOOST_DESCRIBE_ENUM(MatchSkillEffectType, None, Hit, Trail, Burst, Aura, Area, Smoke, GachaTrail, GachaFlash,
                    Presentation)

inline constexpr AttachedValues<MatchSkillEffectType> matchSkillEffectTypeValues[] = {
    {MatchSkillEffectType::None, IntValueAttribute(0), ResourcesPathAttribute("")},
    {MatchSkillEffectType::Hit, IntValueAttribute(1), ResourcesPathAttribute("hitEffect/")},
    {MatchSkillEffectType::Trail, IntValueAttribute(2), ResourcesPathAttribute("trailEffect/")},
    {MatchSkillEffectType::Burst, IntValueAttribute(3), ResourcesPathAttribute("burstEffect/")},
    {MatchSkillEffectType::Aura, IntValueAttribute(4), ResourcesPathAttribute("auraEffect/")},
    {MatchSkillEffectType::Area, IntValueAttribute(5), ResourcesPathAttribute("areaEffect/")},
    {MatchSkillEffectType::Smoke, IntValueAttribute(6), ResourcesPathAttribute("smokeEffect/")},
    {MatchSkillEffectType::GachaTrail, IntValueAttribute(7), ResourcesPathAttribute("gachaTrailEffect/")},
    {MatchSkillEffectType::GachaFlash, IntValueAttribute(8), ResourcesPathAttribute("gachaFlashEffect/")},
    {MatchSkillEffectType::Presentation, IntValueAttribute(9), ResourcesPathAttribute("presentation/")},
};
// The parameter has no name because its value isn't used; its type selects the table. The span
// points to a constexpr array at namespace scope, so it stays valid and copies nothing.
constexpr std::span<const AttachedValues<MatchSkillEffectType>> GetAttachedValues(MatchSkillEffectType) {
    return matchSkillEffectTypeValues;
}

// All visual effects that can appear in match scenes. The table below assigns each effect the path of its
// prefab, relative to "Match/Effects/", and its MatchSkillEffectType as a number.
enum class MatchEffectType {
    // Each group starts at an explicit number and leaves a gap after it, so an effect can be added
    // at the end of a group without renumbering the next one. These numbers aren't kinds:
    // HitEffectLv3 is 3, but its kind is 1.
    Test = 0,
    HitEffectLv1 = 1,
    HitEffectLv2,
    HitEffectLv3,
    // The three trails are 10, 11 and 12. The playback controller takes their default paths in
    // tool mode only; otherwise it uses the trail of the skill.
    TrailEffectLv1 = 10,
    TrailEffectLv2,
    TrailEffectLv3,
    // Like the other skill effects, these are placeholders outside tool mode: the prefab named by
    // the skill is loaded in their place.
    BurstEffectLv1 = 20,
    BurstEffectLv2,
    BurstEffectLv3,
    // The nine auras take 30 to 38, so 39 is the last free number before the area effects.
    AuraEffectLv1 = 30,
    AuraEffectLv2,
    AuraEffectLv3,
    // Has its own prefabs but the same kind as the plain auras, so on one track it shares an
    // object with them.
    AuraEffectSpecialLv1,
    AuraEffectSpecialLv2,
    AuraEffectSpecialLv3,
    // The prefab names start differently, but they are in the aura folder and the kind is 4 as
    // well.
    AuraEffectCombinationLv1,
    AuraEffectCombinationLv2,
    AuraEffectCombinationLv3,
    AreaEffectLv1 = 40,
    AreaEffectLv2,
    AreaEffectLv3,
    // Shown whether or not the footballer uses a skill.
    smokeEffect01 = 50,
    smokeEffect02,
    GachaTrailEffectLv1 = 60,
    GachaTrailEffectLv2,
    GachaTrailEffectLv3,
    // The loop trails below follow on from this value as 66, 67 and 68, although their kind is 7
    // and that of the flash is 8. A range of values therefore doesn't identify a kind; the table
    // does.
    GachaFlashEffect_01 = 65,
    // The loop trails are the ones that the playback controller gives to the ball in the gacha
    // animation. Lv1 also serves for items, for tool mode and after a flash.
    GachaTrailEffectLoopLv1,
    GachaTrailEffectLoopLv2,
    GachaTrailEffectLoopLv3,
    Presentation = 70,
    // Follows Presentation, so it is 71. It has a table row with an empty path and kind 0, which
    // makes KindOf return None.
    Max
};
// A new effect needs an entry in this list and a row in the table below, besides its enumerator.
BOOST_DESCRIBE_ENUM(MatchEffectType, Test, HitEffectLv1, HitEffectLv2, HitEffectLv3, TrailEffectLv1,
                    TrailEffectLv2, TrailEffectLv3, BurstEffectLv1, BurstEffectLv2, BurstEffectLv3,
                    AuraEffectLv1, AuraEffectLv2, AuraEffectLv3, AuraEffectSpecialLv1, AuraEffectSpecialLv2,
                    AuraEffectSpecialLv3, AuraEffectCombinationLv1, AuraEffectCombinationLv2,
                    AuraEffectCombinationLv3, AreaEffectLv1, AreaEffectLv2, AreaEffectLv3, smokeEffect01,
                    smokeEffect02, GachaTrailEffectLv1, GachaTrailEffectLv2, GachaTrailEffectLv3,
                    GachaFlashEffect_01, GachaTrailEffectLoopLv1, GachaTrailEffectLoopLv2,
                    GachaTrailEffectLoopLv3, Presentation, Max)

// clang-format off
inline constexpr AttachedValues<MatchEffectType> matchEffectTypeValues[] = {
    {MatchEffectType::Test, ResourcesPathAttribute("testEffect_01"), IntValueAttribute(0)},
    {MatchEffectType::HitEffectLv1, ResourcesPathAttribute("hitEffect/hitEffect_01_lv01"), IntValueAttribute(1)},
    {MatchEffectType::HitEffectLv2, ResourcesPathAttribute("hitEffect/hitEffect_01_lv02"), IntValueAttribute(1)},
    {MatchEffectType::HitEffectLv3, ResourcesPathAttribute("hitEffect/hitEffect_01_lv03"), IntValueAttribute(1)},
    {MatchEffectType::TrailEffectLv1, ResourcesPathAttribute("trailEffect/trailEffect_01_lv01"), IntValueAttribute(2)},
    {MatchEffectType::TrailEffectLv2, ResourcesPathAttribute("trailEffect/trailEffect_01_lv02"), IntValueAttribute(2)},
    {MatchEffectType::TrailEffectLv3, ResourcesPathAttribute("trailEffect/trailEffect_01_lv03"), IntValueAttribute(2)},
    {MatchEffectType::BurstEffectLv1, ResourcesPathAttribute("burstEffect/burstEffect_01_lv01"), IntValueAttribute(3)},
    {MatchEffectType::BurstEffectLv2, ResourcesPathAttribute("burstEffect/burstEffect_01_lv02"), IntValueAttribute(3)},
    {MatchEffectType::BurstEffectLv3, ResourcesPathAttribute("burstEffect/burstEffect_01_lv03"), IntValueAttribute(3)},
    {MatchEffectType::AuraEffectLv1, ResourcesPathAttribute("auraEffect/auraEffect_01_lv01"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectLv2, ResourcesPathAttribute("auraEffect/auraEffect_01_lv02"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectLv3, ResourcesPathAttribute("auraEffect/auraEffect_01_lv03"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectSpecialLv1, ResourcesPathAttribute("auraEffect/auraEffect_02_lv01"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectSpecialLv2, ResourcesPathAttribute("auraEffect/auraEffect_02_lv02"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectSpecialLv3, ResourcesPathAttribute("auraEffect/auraEffect_02_lv03"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectCombinationLv1, ResourcesPathAttribute("auraEffect/kizunaEffect_01_lv01"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectCombinationLv2, ResourcesPathAttribute("auraEffect/kizunaEffect_01_lv02"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectCombinationLv3, ResourcesPathAttribute("auraEffect/kizunaEffect_01_lv03"), IntValueAttribute(4)},
    {MatchEffectType::AreaEffectLv1, ResourcesPathAttribute("areaEffect/areaEffect_01_lv01"), IntValueAttribute(5)},
    {MatchEffectType::AreaEffectLv2, ResourcesPathAttribute("areaEffect/areaEffect_01_lv02"), IntValueAttribute(5)},
    {MatchEffectType::AreaEffectLv3, ResourcesPathAttribute("areaEffect/areaEffect_01_lv03"), IntValueAttribute(5)},
    {MatchEffectType::smokeEffect01, ResourcesPathAttribute("smokeEffect/smokeEffect_01"), IntValueAttribute(6)},
    {MatchEffectType::smokeEffect02, ResourcesPathAttribute("smokeEffect/smokeEffect_02"), IntValueAttribute(6)},
    {MatchEffectType::GachaTrailEffectLv1, ResourcesPathAttribute("gachaTrailEffect/gachaTrailEffect_01_lv01"), IntValueAttribute(7)},
    {MatchEffectType::GachaTrailEffectLv2, ResourcesPathAttribute("gachaTrailEffect/gachaTrailEffect_01_lv02"), IntValueAttribute(7)},
    {MatchEffectType::GachaTrailEffectLv3, ResourcesPathAttribute("gachaTrailEffect/gachaTrailEffect_01_lv03"), IntValueAttribute(7)},
    {MatchEffectType::GachaFlashEffect_01, ResourcesPathAttribute("gachaFlashEffect/gachaFlashEffect_01"), IntValueAttribute(8)},
    {MatchEffectType::GachaTrailEffectLoopLv1, ResourcesPathAttribute("gachaTrailEffect/gachaTrailEffect_02_lv01"), IntValueAttribute(7)},
    {MatchEffectType::GachaTrailEffectLoopLv2, ResourcesPathAttribute("gachaTrailEffect/gachaTrailEffect_02_lv02"), IntValueAttribute(7)},
    {MatchEffectType::GachaTrailEffectLoopLv3, ResourcesPathAttribute("gachaTrailEffect/gachaTrailEffect_02_lv03"), IntValueAttribute(7)},
    {MatchEffectType::Presentation, ResourcesPathAttribute("presentationEffect/presentationEffect_01"), IntValueAttribute(6)},
    {MatchEffectType::Max, ResourcesPathAttribute(""), IntValueAttribute(0)},
};
// clang-format on
constexpr std::span<const AttachedValues<MatchEffectType>> GetAttachedValues(MatchEffectType) {
    return matchEffectTypeValues;
}

// Takes the kind from the table. For example, BurstEffectLv2 has the value 21, its row holds 3,
// and 3 is Burst. The cast isn't checked, so the number in a row must be one of the values of
// MatchSkillEffectType.
inline MatchSkillEffectType KindOf(MatchEffectType type) {
    return static_cast<MatchSkillEffectType>(GetIntValue(type));
}

// Returns true for the kinds of effects that a skill can have.
constexpr bool IsSkillEffect(MatchSkillEffectType kind) {
    // Compares by position in the enum: Hit is 1 and Area is 5, so None (0) and Smoke (6) are
    // outside.
    return kind >= MatchSkillEffectType::Hit && kind <= MatchSkillEffectType::Area;
}

}  // namespace game
