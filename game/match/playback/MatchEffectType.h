#pragma once
#include <string>

#include "game/core/EnumAttribute.h"

namespace game {

// The kinds of effects. Those that a skill brings come from its own row: the folder before the effect's name.
enum class MatchSkillEffectType {
    None,
    Hit,
    Trail,
    Burst,
    Aura,
    Area,
    Smoke,
    GachaTrail,
    GachaFlash,
    Presentation
};
BOOST_DESCRIBE_ENUM(MatchSkillEffectType, None, Hit, Trail, Burst, Aura, Area, Smoke, GachaTrail, GachaFlash,
                    Presentation)

inline constexpr AttachedValues<MatchSkillEffectType> matchSkillEffectTypeValues[] = {
    {MatchSkillEffectType::None, StringValueAttribute(""), BoolValueAttribute(false)},
    {MatchSkillEffectType::Hit, StringValueAttribute("hitEffect/"), BoolValueAttribute(true)},
    {MatchSkillEffectType::Trail, StringValueAttribute("trailEffect/"), BoolValueAttribute(true)},
    {MatchSkillEffectType::Burst, StringValueAttribute("burstEffect/"), BoolValueAttribute(true)},
    {MatchSkillEffectType::Aura, StringValueAttribute("auraEffect/"), BoolValueAttribute(true)},
    {MatchSkillEffectType::Area, StringValueAttribute("areaEffect/"), BoolValueAttribute(true)},
    {MatchSkillEffectType::Smoke, StringValueAttribute("smokeEffect/"), BoolValueAttribute(false)},
    {MatchSkillEffectType::GachaTrail, StringValueAttribute("gachaTrailEffect/"), BoolValueAttribute(false)},
    {MatchSkillEffectType::GachaFlash, StringValueAttribute("gachaFlashEffect/"), BoolValueAttribute(false)},
    {MatchSkillEffectType::Presentation, StringValueAttribute("presentation/"), BoolValueAttribute(false)},
};
constexpr std::span<const AttachedValues<MatchSkillEffectType>> GetAttachedValues(MatchSkillEffectType) {
    return matchSkillEffectTypeValues;
}

// Every effect that a scene can ask for, with its prefab below "Match/Effects/" and its kind.
enum class MatchEffectType {
    Test = 0,
    HitEffectLv1 = 1,
    HitEffectLv2,
    HitEffectLv3,
    TrailEffectLv1 = 10,
    TrailEffectLv2,
    TrailEffectLv3,
    BurstEffectLv1 = 20,
    BurstEffectLv2,
    BurstEffectLv3,
    AuraEffectLv1 = 30,
    AuraEffectLv2,
    AuraEffectLv3,
    AuraEffectSpecialLv1,
    AuraEffectSpecialLv2,
    AuraEffectSpecialLv3,
    AuraEffectCombinationLv1,
    AuraEffectCombinationLv2,
    AuraEffectCombinationLv3,
    AreaEffectLv1 = 40,
    AreaEffectLv2,
    AreaEffectLv3,
    smokeEffect01 = 50,
    smokeEffect02,
    GachaTrailEffectLv1 = 60,
    GachaTrailEffectLv2,
    GachaTrailEffectLv3,
    GachaFlashEffect_01 = 65,
    GachaTrailEffectLoopLv1,
    GachaTrailEffectLoopLv2,
    GachaTrailEffectLoopLv3,
    Presentation = 70,
    Max
};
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
    {MatchEffectType::Test, StringValueAttribute("testEffect_01"), IntValueAttribute(0)},
    {MatchEffectType::HitEffectLv1, StringValueAttribute("hitEffect/hitEffect_01_lv01"), IntValueAttribute(1)},
    {MatchEffectType::HitEffectLv2, StringValueAttribute("hitEffect/hitEffect_01_lv02"), IntValueAttribute(1)},
    {MatchEffectType::HitEffectLv3, StringValueAttribute("hitEffect/hitEffect_01_lv03"), IntValueAttribute(1)},
    {MatchEffectType::TrailEffectLv1, StringValueAttribute("trailEffect/trailEffect_01_lv01"), IntValueAttribute(2)},
    {MatchEffectType::TrailEffectLv2, StringValueAttribute("trailEffect/trailEffect_01_lv02"), IntValueAttribute(2)},
    {MatchEffectType::TrailEffectLv3, StringValueAttribute("trailEffect/trailEffect_01_lv03"), IntValueAttribute(2)},
    {MatchEffectType::BurstEffectLv1, StringValueAttribute("burstEffect/burstEffect_01_lv01"), IntValueAttribute(3)},
    {MatchEffectType::BurstEffectLv2, StringValueAttribute("burstEffect/burstEffect_01_lv02"), IntValueAttribute(3)},
    {MatchEffectType::BurstEffectLv3, StringValueAttribute("burstEffect/burstEffect_01_lv03"), IntValueAttribute(3)},
    {MatchEffectType::AuraEffectLv1, StringValueAttribute("auraEffect/auraEffect_01_lv01"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectLv2, StringValueAttribute("auraEffect/auraEffect_01_lv02"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectLv3, StringValueAttribute("auraEffect/auraEffect_01_lv03"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectSpecialLv1, StringValueAttribute("auraEffect/auraEffect_02_lv01"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectSpecialLv2, StringValueAttribute("auraEffect/auraEffect_02_lv02"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectSpecialLv3, StringValueAttribute("auraEffect/auraEffect_02_lv03"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectCombinationLv1, StringValueAttribute("auraEffect/kizunaEffect_01_lv01"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectCombinationLv2, StringValueAttribute("auraEffect/kizunaEffect_01_lv02"), IntValueAttribute(4)},
    {MatchEffectType::AuraEffectCombinationLv3, StringValueAttribute("auraEffect/kizunaEffect_01_lv03"), IntValueAttribute(4)},
    {MatchEffectType::AreaEffectLv1, StringValueAttribute("areaEffect/areaEffect_01_lv01"), IntValueAttribute(5)},
    {MatchEffectType::AreaEffectLv2, StringValueAttribute("areaEffect/areaEffect_01_lv02"), IntValueAttribute(5)},
    {MatchEffectType::AreaEffectLv3, StringValueAttribute("areaEffect/areaEffect_01_lv03"), IntValueAttribute(5)},
    {MatchEffectType::smokeEffect01, StringValueAttribute("smokeEffect/smokeEffect_01"), IntValueAttribute(6)},
    {MatchEffectType::smokeEffect02, StringValueAttribute("smokeEffect/smokeEffect_02"), IntValueAttribute(6)},
    {MatchEffectType::GachaTrailEffectLv1, StringValueAttribute("gachaTrailEffect/gachaTrailEffect_01_lv01"), IntValueAttribute(7)},
    {MatchEffectType::GachaTrailEffectLv2, StringValueAttribute("gachaTrailEffect/gachaTrailEffect_01_lv02"), IntValueAttribute(7)},
    {MatchEffectType::GachaTrailEffectLv3, StringValueAttribute("gachaTrailEffect/gachaTrailEffect_01_lv03"), IntValueAttribute(7)},
    {MatchEffectType::GachaFlashEffect_01, StringValueAttribute("gachaFlashEffect/gachaFlashEffect_01"), IntValueAttribute(8)},
    {MatchEffectType::GachaTrailEffectLoopLv1, StringValueAttribute("gachaTrailEffect/gachaTrailEffect_02_lv01"), IntValueAttribute(7)},
    {MatchEffectType::GachaTrailEffectLoopLv2, StringValueAttribute("gachaTrailEffect/gachaTrailEffect_02_lv02"), IntValueAttribute(7)},
    {MatchEffectType::GachaTrailEffectLoopLv3, StringValueAttribute("gachaTrailEffect/gachaTrailEffect_02_lv03"), IntValueAttribute(7)},
    {MatchEffectType::Presentation, StringValueAttribute("presentationEffect/presentationEffect_01"), IntValueAttribute(6)},
    {MatchEffectType::Max, StringValueAttribute(""), IntValueAttribute(0)},
};
// clang-format on
constexpr std::span<const AttachedValues<MatchEffectType>> GetAttachedValues(MatchEffectType) {
    return matchEffectTypeValues;
}

inline MatchSkillEffectType KindOf(MatchEffectType type) {
    return static_cast<MatchSkillEffectType>(GetIntValue(type));
}

}  // namespace game
