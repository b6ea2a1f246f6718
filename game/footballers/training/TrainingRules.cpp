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
    if (card.BaseExp == 0) return 0;
    float bonus = 0;
    if (FootballerDatabaseExtension::GetBasePosition(base) ==
        FootballerDatabaseExtension::GetBasePosition(card))
        bonus += static_cast<float>(ConfigDatabase::GetConfigKeyInt("REINFORCE_RATIO_SAME_POSITION"));
    if (base.AttributeType == card.AttributeType)
        bonus += static_cast<float>(ConfigDatabase::GetConfigKeyInt("REINFORCE_RATIO_SAME_ATTRIBUTE"));
    const int experience =
        card.BaseExp + card.BaseExp * Levels::GetLevelData(GroupOf(material), material.level).ExpRatio / 100;
    const float baseExperience = static_cast<float>(card.BaseExp);
    return std::floor(static_cast<float>(experience) * ((bonus + baseExperience) / baseExperience));
}

}  // namespace

float TrainingRules::GetAcquisitionEXPValue(const UserFootballer& base, const Footballers& materials) {
    const FootballerMaster card = base.GetFootballerMaster();
    float sum = 0;
    for (const Footballer& material : materials) sum += ExperienceOf(card, *material);
    return sum;
}

int TrainingRules::GetAcquisitionPtsValue(const Footballers& materials) {
    int sum = 0;
    for (const Footballer& material : materials)
        sum += Rarities::Get(RarityOf(*material)).StarNum + material->star_num.value_or(0) / 2;
    return sum;
}

int TrainingRules::GetPrice(const UserFootballer& base, bool isEnhancement) {
    if (isEnhancement) return Levels::GetLevelData(GroupOf(base), base.level).ComposeGamePoint;
    return std::max(0, Rarities::GetLimitBreakCost(RarityOf(base), base.limit_break_num.value_or(0)));
}

int TrainingRules::GetRemaining(const UserFootballer& base, bool isEnhancement) {
    const Gauge now = isEnhancement ? EnhancementGauge(base, 0) : LimitBreakGauge(base, 0);
    return std::max(0, now.high - static_cast<int>(now.value));
}

int TrainingRules::LevelCap(const UserFootballer& footballer) {
    return Rarities::GetCurrentLimitBreakLevel(RarityOf(footballer), footballer.limit_break_num.value_or(0));
}

TrainingRules::Gauge TrainingRules::EnhancementGauge(const UserFootballer& base, float gained) {
    const int group = GroupOf(base), cap = std::min(LevelCap(base), Levels::GetMaxLevel(group));
    auto begin = [&](int level) { return Levels::GetLevelExp(group, level); };
    const float before = static_cast<float>(base.exp), after = before + gained;
    int level = base.level;
    while (level < cap && after >= static_cast<float>(begin(level + 1))) ++level;
    Gauge gauge{.level = level, .low = begin(level), .hasLevelIncreased = level > base.level};
    gauge.high = level < cap ? begin(level + 1) : gauge.low;
    gauge.from = std::max(before, static_cast<float>(gauge.low));
    gauge.value = level < cap ? after : static_cast<float>(gauge.high);
    return gauge;
}

TrainingRules::Gauge TrainingRules::LimitBreakGauge(const UserFootballer& base, int gained) {
    const int rarity = RarityOf(base), before = base.star_num.value_or(0);
    const int after = std::min(before + gained, Rarities::GetMaxPts(rarity));
    int limitBreaks = base.limit_break_num.value_or(0);
    while (limitBreaks < LimitBreakMaxCount && after >= Rarities::GetLimitBreakPts(rarity, limitBreaks))
        ++limitBreaks;
    Gauge gauge{.level = Rarities::GetCurrentLimitBreakLevel(rarity, limitBreaks),
                .low = Rarities::GetCurrentLimitBreakPts(rarity, limitBreaks),
                .hasLevelIncreased = limitBreaks > base.limit_break_num.value_or(0),
                .hasGained = gained > 0};
    gauge.high =
        limitBreaks < LimitBreakMaxCount ? Rarities::GetLimitBreakPts(rarity, limitBreaks) : gauge.low;
    gauge.from = static_cast<float>(std::max(before, gauge.low));
    gauge.value = static_cast<float>(after);
    return gauge;
}

TrainingRules::Footballers TrainingRules::ExtractionList(ListNodeType kind, const List<UserFootballer>& owned,
                                                         const Selection& selection) {
    auto isPossibleMaterial = [&](const UserFootballer& one) {
        return one.lock_flag == UserFootballer::LockFlag::Off && !selection.squadMembers.contains(one.id) &&
               !(selection.base && selection.base->id == one.id);
    };
    auto isCandidate = [&](const UserFootballer& one) {
        if (one.trade_stat != UserFootballer::TradeFlag::Normal) return false;
        const bool isChosen = selection.materials.contains(one.id);
        switch (kind) {
            case ListNodeType::TrainingEnhancementBase:
                return one.level < LevelCap(one);
            case ListNodeType::TrainingEnhancementMaterial:
                return isPossibleMaterial(one);
            case ListNodeType::TrainingLimitBreakBase: {
                const int person = one.GetPersonId();
                auto isSame = [&](const Footballer& other) {
                    return other && other->GetPersonId() == person;
                };
                return !isChosen && one.limit_break_num.value_or(0) < LimitBreakMaxCount &&
                       std::ranges::count_if(owned, isSame) > 1;
            }
            case ListNodeType::TrainingLimitBreakMaterial:
                return isPossibleMaterial(one) && selection.base &&
                       selection.base->GetPersonId() == one.GetPersonId();
            default:
                return false;
        }
    };
    Footballers candidates;
    for (const Footballer& footballer : owned)
        if (footballer && isCandidate(*footballer)) candidates.push_back(footballer);
    return candidates;
}

}  // namespace game
