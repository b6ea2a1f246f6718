/*
 * Calculates what a training gives and costs, and filters the roster for the selection lists. The
 * gain functions add up the materials' points, and the two gauge functions turn such a gain into a
 * predicted level or level cap with the bounds to display. GetRemaining reuses the gauges with a
 * gain of 0. ExtractionList passes each owned footballer through IsCandidate, which holds the
 * conditions for each list type. Nothing here changes a footballer, so the results are predictions
 * only.
 */
#include "game/footballers/training/TrainingRules.h"

#include <algorithm>
#include <cmath>

#include "game/core/GameDefinition.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"

namespace game {
namespace {

using Levels = FootballerLevelDatabase;
using Rarities = FootballerRarityDatabase;

constexpr int LimitBreakMaxCount = GameDefinition::Specification::LimitBreakMaxCount;

int GroupOf(const UserFootballer& footballer) {
    return FootballerDatabaseExtension::GetLevelGroupID(footballer.GetFootballerMaster());
}
int RarityOf(const UserFootballer& footballer) { return footballer.GetFootballerMaster().RarityId; }

// Returns the experience that the footballer `base` gains when `material` is used up to train him. Uses
// single precision and this order of operations to match the server's rounding.
float ExperienceOf(const FootballerMaster& base, const UserFootballer& material) {
    const FootballerMaster card = material.GetFootballerMaster();
    // Such a card gives nothing, and the formula below would divide by zero.
    if (card.BaseExp == 0) return 0;

    const bool isSamePosition = FootballerDatabaseExtension::GetBasePosition(base) ==
                                FootballerDatabaseExtension::GetBasePosition(card);
    const bool isSameAttribute = base.AttributeType == card.AttributeType;
    // The bonuses are added to BaseExp in the factor below, so they are points relative to BaseExp
    // and not percentages. Both can apply at once.
    float bonus = 0;
    if (isSamePosition)
        bonus += static_cast<float>(ConfigDatabase::GetConfigKeyInt("REINFORCE_RATIO_SAME_POSITION"));
    if (isSameAttribute)
        bonus += static_cast<float>(ConfigDatabase::GetConfigKeyInt("REINFORCE_RATIO_SAME_ATTRIBUTE"));

    const int levelBonusPercent = Levels::GetLevelData(GroupOf(material), material.level).ExpRatio;
    // Integer division drops the fraction: a BaseExp of 150 with 25 percent gives 150 + 37 = 187.
    const int experience = card.BaseExp + card.BaseExp * levelBonusPercent / 100;
    const float baseExperience = static_cast<float>(card.BaseExp);
    // With a bonus of 30, the 187 from above become 187 * (180 / 150) = 224.4, rounded down to
    // 224.
    return std::floor(static_cast<float>(experience) * ((bonus + baseExperience) / baseExperience));
}

// Locked footballers, squad members and the footballer to train can't be consumed. Without a base,
// only the first two conditions apply.
bool IsPossibleMaterial(const UserFootballer& footballer, const TrainingRules::Selection& selection) {
    const bool isBase = selection.base && selection.base->id == footballer.id;
    return footballer.lock_flag == UserFootballer::LockFlag::Off &&
           !selection.squadMembers.contains(footballer.id) && !isBase;
}

// Returns true if the player owns several cards of this person, so one can be trained with the others.
bool HasOtherVersions(const UserFootballer& footballer, const List<UserFootballer>& owned) {
    const int person = footballer.GetPersonId();
    const auto versionCount = std::ranges::count_if(owned, [person](const TrainingRules::Footballer& other) {
        return other && other->GetPersonId() == person;
    });
    // The count includes the footballer himself if he is in `owned`, so 1 means that there is no
    // other card.
    return versionCount > 1;
}

bool IsCandidate(const UserFootballer& footballer, TrainingRules::ListNodeType listType,
                 const List<UserFootballer>& owned, const TrainingRules::Selection& selection) {
    using enum ListSetBase::ListNodeType;
    // Applies to every list type, for bases as well as materials.
    if (footballer.trade_stat != UserFootballer::TradeFlag::Normal) return false;
    switch (listType) {
        case TrainingEnhancementBase:
            return footballer.level < TrainingRules::LevelCap(footballer);
        case TrainingEnhancementMaterial:
            return IsPossibleMaterial(footballer, selection);
        case TrainingLimitBreakBase:
            // A footballer already chosen as a material can't also be the one to train. A missing
            // limit break count is treated as zero.
            return !selection.materials.contains(footballer.id) &&
                   footballer.limit_break_num.value_or(0) < LimitBreakMaxCount &&
                   HasOtherVersions(footballer, owned);
        case TrainingLimitBreakMaterial:
            // Without a base there is no person to compare with, so the list stays empty.
            return IsPossibleMaterial(footballer, selection) && selection.base &&
                   selection.base->GetPersonId() == footballer.GetPersonId();
        default:
            return false;
    }
}

}  // namespace

// Each material is rounded down before the addition. Three materials worth 224.4 each give 672,
// not 673. The pointers in `materials` must not be null.
float TrainingRules::GetAcquisitionEXPValue(const UserFootballer& base, const Footballers& materials) {
    const FootballerMaster card = base.GetFootballerMaster();
    float sum = 0;
    for (const Footballer& material : materials) sum += ExperienceOf(card, *material);
    return sum;
}

// Each material gives one point per star of its card, and half of its own limit break points.
int TrainingRules::GetAcquisitionPtsValue(const Footballers& materials) {
    // The halving also rounds down per material: a four-star card with 5 points gives 4 + 2 = 6,
    // and two of them give 12, not 13.
    int sum = 0;
    for (const Footballer& material : materials)
        sum += Rarities::Get(RarityOf(*material)).StarNum + material->star_num.value_or(0) / 2;
    return sum;
}

// The price depends on the base alone, so callers multiply it by the number of materials. A
// negative limit break cost from the database counts as 0.
int TrainingRules::GetPrice(const UserFootballer& base, bool isEnhancement) {
    if (isEnhancement) return Levels::GetLevelData(GroupOf(base), base.level).ComposeGamePoint;
    return std::max(0, Rarities::GetLimitBreakCost(RarityOf(base), base.limit_break_num.value_or(0)));
}

// With no gain, the gauge describes the current state. At 550 points with the next level at 600,
// 50 remain; at the level cap, the enhancement gauge is full and the result is 0.
int TrainingRules::GetRemaining(const UserFootballer& base, bool isEnhancement) {
    const Gauge now = isEnhancement ? EnhancementGauge(base, 0) : LimitBreakGauge(base, 0);
    return std::max(0, now.high - static_cast<int>(now.value));
}

int TrainingRules::LevelCap(const UserFootballer& footballer) {
    return Rarities::GetCurrentLimitBreakLevel(RarityOf(footballer), footballer.limit_break_num.value_or(0));
}

// Experience is a running total that level-ups don't reset. Suppose that levels 5, 6 and 7 require
// 500, 600 and 720. A level 5 footballer with 550 who gains 100 reaches 650 and level 6; the gauge
// runs from 600 to 720 and highlights 600 to 650.
TrainingRules::Gauge TrainingRules::EnhancementGauge(const UserFootballer& base, float gained) {
    const int group = GroupOf(base);
    // Both limits apply: the level that his limit breaks allow, and the last level of his group.
    const int cap = std::min(LevelCap(base), Levels::GetMaxLevel(group));
    auto requiredExperience = [group](int level) { return Levels::GetLevelExp(group, level); };
    const float before = static_cast<float>(base.exp);
    const float after = before + gained;
    int level = base.level;
    while (level < cap && after >= static_cast<float>(requiredExperience(level + 1))) ++level;

    const bool isMaxLevel = level >= cap;
    const bool hasLevelIncreased = level > base.level;
    // There is no next level at the cap. If the footballer has just reached it, the gauge shows how the last
    // level was completed.
    const int displayedLevel = isMaxLevel && hasLevelIncreased ? level - 1 : level;
    // If he was already at the cap, `low` and `high` are both the requirement of his level, which
    // marks the gauge as not trainable.
    Gauge gauge{.level = level,
                .low = requiredExperience(displayedLevel),
                .high = requiredExperience(isMaxLevel ? level : level + 1),
                .hasLevelIncreased = hasLevelIncreased,
                .levelCap = cap};
    // After a level-up, the old total lies below `low`, so the highlight starts at the left end of
    // the gauge.
    gauge.gainStart = std::max(before, static_cast<float>(gauge.low));
    // Experience beyond the cap isn't shown; the gauge is just full.
    gauge.value = isMaxLevel ? static_cast<float>(gauge.high) : after;
    return gauge;
}

// Limit break points are a running total too. If the first two limit breaks require 30 and 70, 20
// points plus 25 give 45: one limit break is reached, and `high` becomes 70.
TrainingRules::Gauge TrainingRules::LimitBreakGauge(const UserFootballer& base, int gained) {
    const int rarity = RarityOf(base);
    const int before = base.star_num.value_or(0);
    // Points above the rarity's maximum are cut off before the limit breaks are counted.
    const int after = std::min(before + gained, Rarities::GetMaxPts(rarity));
    const int oldLimitBreaks = base.limit_break_num.value_or(0);
    int limitBreaks = oldLimitBreaks;
    // The index is the number of limit breaks already done, so it looks up the requirement of the
    // next one. One training can pass several.
    while (limitBreaks < LimitBreakMaxCount && after >= Rarities::GetLimitBreakPts(rarity, limitBreaks))
        ++limitBreaks;

    // After the last limit break, the gauge shows how it was reached.
    const bool isLastLimitBreak = limitBreaks == LimitBreakMaxCount;
    // `level` is the level cap here, and `hasGained` stays true even if the maximum has cut off
    // the gain.
    Gauge gauge{
        .level = Rarities::GetCurrentLimitBreakLevel(rarity, limitBreaks),
        .low = Rarities::GetCurrentLimitBreakPts(rarity, isLastLimitBreak ? oldLimitBreaks : limitBreaks),
        .high = Rarities::GetLimitBreakPts(rarity, limitBreaks),
        .hasLevelIncreased = limitBreaks > oldLimitBreaks,
        .hasGained = gained > 0};
    gauge.gainStart = static_cast<float>(std::max(before, gauge.low));
    gauge.value = static_cast<float>(after);
    return gauge;
}

// Keeps the order of `owned` and skips null entries. The result shares its footballers with the
// roster instead of copying them.
TrainingRules::Footballers TrainingRules::ExtractionList(ListNodeType listType,
                                                         const List<UserFootballer>& owned,
                                                         const Selection& selection) {
    Footballers candidates;
    for (const Footballer& footballer : owned)
        if (footballer && IsCandidate(*footballer, listType, owned, selection))
            candidates.push_back(footballer);
    return candidates;
}

}  // namespace game
