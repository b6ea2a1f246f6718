/*
 * Derives display names, position, attribute, skills and ability values of a card by following the
 * IDs in its row to other master tables. Nothing is cached or stored, so each call looks its rows
 * up again. Ability values come from a level 1 row plus a growth row, and the total power is built
 * on the same calculation, so a change to the growth formula affects both GetAbility and
 * GetTotalPower. IDs and enum numbers that don't fit mostly end in neutral results: empty text,
 * None or -1.
 */
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"

#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerPersonDatabase.h"
#include "game/masterdata/footballer/FootballerPower.h"
#include "game/masterdata/footballer/FootballerPrmupDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/skill/MasterSkillCaptainDatabase.h"

namespace game {
namespace {

// A key without a value yields an empty string and skips the text lookup, so callers can
// concatenate the result without checking it.
std::string TextOrEmpty(const MasterText& key) {
    return key.HasValue() ? TextManager::Instance().GetString(key) : std::string();
}

// A card's abilities at level 1, and their increase with each level.
struct Growth {
    // Holds both rows, so GetTotalPower looks them up once and then evaluates several abilities
    // from them.
    explicit Growth(const FootballerMaster& card)
        : initial(FootballerAbilityDatabase::Get(card.AbilityId)),
          increase(FootballerPrmupDatabase::Get(card.PrmUpId)) {}

    int AbilityAt(int level, FootballerAbilityType type) const {
        const std::int64_t hundredthsPerLevel =
            FootballerPrmupDatabaseExtension::GetAbilityRise(increase, type);
        const int abilityAtLevel1 = FootballerAbilityDatabaseExtension::GetAbilityInitial(initial, type);
        // Multiplies before dividing, so that fractions of a point add up over the levels and are
        // cut off just once. With 40 at level 1 and a rise of 150, level 4 gives 40 + 150 * 3 /
        // 100 = 44; rounding the rise first would give 43. The level isn't checked against the
        // card's maximum.
        return abilityAtLevel1 + hundredthsPerLevel * (level - 1) / 100;
    }

    FootballerAbilityMaster initial;
    FootballerPrmupMaster increase;
};

}  // namespace

std::string FootballerDatabaseExtension::GetVisibleName(const FootballerMaster& card, bool isLong) {
    FootballerPersonMaster person = FootballerPersonDatabase::Get(card.PersonId);
    return TextOrEmpty(isLong ? person.NameTk : person.NameShortTk) + card.Version + card.FootballerClassText;
}

std::string FootballerDatabaseExtension::GetShootName(const FootballerMaster& card) {
    return TextOrEmpty(FootballerPersonDatabase::Get(card.PersonId).NameShortTk);
}

std::string FootballerDatabaseExtension::GetBackName(const FootballerMaster& card) {
    return TextOrEmpty(FootballerPersonDatabase::Get(card.PersonId).BackNameTk);
}

FootballerPositionType FootballerDatabaseExtension::GetBasePosition(const FootballerMaster& card) {
    // The column is a plain number, so it is range-checked before the cast; a number outside Fw to
    // Gk becomes None.
    const int position = FootballerAbilityDatabase::Get(card.AbilityId).BasePosition;
    const bool isPosition = position >= static_cast<int>(FootballerPositionType::Fw) &&
                            position <= static_cast<int>(FootballerPositionType::Gk);
    return isPosition ? static_cast<FootballerPositionType>(position) : FootballerPositionType::None;
}

// For type None, this is true exactly when the card's base position is out of range.
bool FootballerDatabaseExtension::CheackBasePosition(const FootballerMaster& card,
                                                     FootballerPositionType type) {
    return GetBasePosition(card) == type;
}

FootballerAttributeType FootballerDatabaseExtension::GetAttributeType(const FootballerMaster& card) {
    bool isAttribute = card.AttributeType >= 1 && card.AttributeType <= 4;
    return isAttribute ? static_cast<FootballerAttributeType>(card.AttributeType)
                       : FootballerAttributeType::None;
}

int FootballerDatabaseExtension::GetLevelGroupID(const FootballerMaster& card) {
    return FootballerRarityDatabase::Get(card.RarityId).LevelGroupId;
}

// Relies on GetLevelDatas sorting by level, which puts the highest level last. This is the end of
// the experience curve and ignores the card's limit breaks.
int FootballerDatabaseExtension::GetLevelMax(const FootballerMaster& card) {
    auto levels = FootballerLevelDatabase::GetLevelDatas(GetLevelGroupID(card));
    return levels.empty() ? FootballerLevelDatabase::FootballerLevelMin : levels.back().Level;
}

std::vector<int> FootballerDatabaseExtension::GetSkillList(const FootballerMaster& card) {
    std::vector<int> skills = {card.SkillId1, card.SkillId2, card.SkillId3, card.SkillId4};
    // 0 marks an empty slot. The remaining skills keep their slot order, on which
    // GetCaptainSkillID depends: the first captain skill wins.
    std::erase(skills, 0);
    return skills;
}

int FootballerDatabaseExtension::GetCaptainSkillID(const FootballerMaster& card) {
    for (int skill : GetSkillList(card))
        if (MasterSkillCaptainDatabase::TryGet(skill)) return skill;
    return -1;
}

int FootballerDatabaseExtension::GetAbility(const FootballerMaster& card, int level,
                                            FootballerAbilityType type) {
    return Growth(card).AbilityAt(level, type);
}

int FootballerDatabaseExtension::GetTotalPower(const FootballerMaster& card, int level,
                                               std::optional<float> correctionNum) {
    const Growth growth(card);
    const float correction = correctionNum.value_or(1);
    // Cast without the check in GetBasePosition: CalcFootballerPower logs a number that isn't a
    // position and returns 0.
    const auto position = static_cast<FootballerPositionType>(growth.initial.BasePosition);
    return CalcFootballerPower(position, card.AbilityId, [&](FootballerAbilityType type) {
        // The correction applies to the ability after it was cut to whole points, and the product
        // keeps its fraction: 44 * 1.5 = 66, 45 * 1.5 = 67.5. Only the mean is rounded down.
        return static_cast<float>(growth.AbilityAt(level, type)) * correction;
    });
}

}  // namespace game
