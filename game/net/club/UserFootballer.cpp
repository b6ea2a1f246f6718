/*
 * Derives a footballer's values from the stored record and the master data: abilities, total
 * power, a preview at another level, stamina, condition and filter matches. A table links ability
 * types to their base value, assigned points and equipment bonus. An ability starts as base plus
 * points and is then multiplied by a correction, which combines the position in the formation with
 * the equipment. The methods leave the record unchanged and look up master data when they are
 * called, so a change to the record takes effect at the next call.
 */
#include "game/net/club/UserFootballer.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Image.h"
#include "game/core/ClampToInt.h"
#include "game/core/ObjectUtility.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerFilterFlags.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerPower.h"
#include "game/masterdata/footballer/FootballerPrmupDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/footballer/FootballerStaminaDatabase.h"
#include "game/masterdata/footballer/FootballerVitalDatabase.h"
#include "game/masterdata/footballer/PositionCorrection.h"
#include "game/masterdata/footballer/VitalDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/ui/MenuUtility.h"

namespace game {
namespace {

// The fields that make up an ability: base value, assigned points and equipment bonus.
struct AbilityFields {
    // The members below are pointers to members, so one row serves all footballers and all
    // equipment records.
    FootballerAbilityType type;
    std::optional<int> UserFootballer::*base;
    std::optional<int> UserFootballer::*points;
    int MasterEquipmentMaster::*equipmentBonus;
};
// clang-format off
constexpr AbilityFields abilityFields[] = {
    {FootballerAbilityType::Pas, &UserFootballer::pas_base, &UserFootballer::pas_point, &MasterEquipmentMaster::AdjustPas},
    {FootballerAbilityType::Dri, &UserFootballer::dri_base, &UserFootballer::dri_point, &MasterEquipmentMaster::AdjustDri},
    {FootballerAbilityType::Sho, &UserFootballer::sho_base, &UserFootballer::sho_point, &MasterEquipmentMaster::AdjustSho},
    {FootballerAbilityType::Cut, &UserFootballer::cut_base, &UserFootballer::cut_point, &MasterEquipmentMaster::AdjustCut},
    {FootballerAbilityType::Tkl, &UserFootballer::tkl_base, &UserFootballer::tkl_point, &MasterEquipmentMaster::AdjustTkl},
    {FootballerAbilityType::Blk, &UserFootballer::blk_base, &UserFootballer::blk_point, &MasterEquipmentMaster::AdjustBlk},
    {FootballerAbilityType::Sav, &UserFootballer::sav_base, &UserFootballer::sav_point, &MasterEquipmentMaster::AdjustSav},
    {FootballerAbilityType::Rsh, &UserFootballer::rsh_base, &UserFootballer::rsh_point, &MasterEquipmentMaster::AdjustRsh},
    {FootballerAbilityType::Set, &UserFootballer::sep_base, &UserFootballer::sep_point, &MasterEquipmentMaster::AdjustSep},
    {FootballerAbilityType::Vsn, &UserFootballer::vsn_base, &UserFootballer::vsn_point, &MasterEquipmentMaster::AdjustVsn},
    {FootballerAbilityType::Men, &UserFootballer::men_base, &UserFootballer::men_point, &MasterEquipmentMaster::AdjustMen},
    {FootballerAbilityType::Jdg, &UserFootballer::jdg_base, &UserFootballer::jdg_point, &MasterEquipmentMaster::AdjustJdg},
    {FootballerAbilityType::Rea, &UserFootballer::rea_base, &UserFootballer::rea_point, &MasterEquipmentMaster::AdjustRea},
};
// clang-format on

const AbilityFields* FindFields(FootballerAbilityType type) {
    // Returns null if no row matches, which Correction::Of accepts as an ability without an
    // equipment bonus.
    for (const AbilityFields& fields : abilityFields)
        if (fields.type == type) return &fields;
    return nullptr;
}

// Like FindFields, but logs an error if the ability has no fields.
const AbilityFields* RequireFields(FootballerAbilityType type) {
    const AbilityFields* fields = FindFields(type);
    if (!fields) Debug::LogError("wrong abilityType=", EnumName(type));
    return fields;
}

// The values come back in the order of `types`, and the array length is deduced from it, so the
// list of abilities alone determines the layout of the result.
template <std::size_t N>
std::array<int, N> AbilitiesWithPoints(const UserFootballer& footballer,
                                       const FootballerAbilityType (&types)[N]) {
    std::array<int, N> values;
    std::ranges::transform(types, values.begin(),
                           [&](auto type) { return footballer.GetAbilityWithPoints(type); });
    return values;
}

// Calculates the correction factor for each ability of a footballer: the factor for the position in the
// formation plus the bonus from the equipment.
class Correction {
public:
    // `equipment_id` is an item ID, not the key of the equipment data. The item is looked up
    // first, and its ItemParam1 leads to the equipment record. If there is no equipment, or either
    // lookup finds nothing, `equipment` stays empty and only the position factor counts.
    Correction(const UserFootballer& footballer, int abilityId, FootballerGridPositionType position)
        : positionFactor(GetPositionCorrection(abilityId, position)) {
        if (footballer.equipment_id == 0) return;
        if (auto item = ItemDatabase::TryGet(footballer.equipment_id))
            equipment = MasterEquipmentDatabase::TryGet(item->ItemParam1);
    }

    float Of(FootballerAbilityType type) const {
        const AbilityFields* fields = FindFields(type);
        if (!equipment || !fields) return positionFactor;
        // The bonus is stored in hundredths and is added to the factor, not multiplied by it: a
        // factor of 0.8 and a bonus of 5 give 0.85. The cast prevents an integer division, which
        // would turn bonuses below 100 into 0.
        return positionFactor + static_cast<float>((*equipment).*(fields->equipmentBonus)) / 100;
    }

private:
    float positionFactor;
    std::optional<MasterEquipmentMaster> equipment;
};

template <class Names>
bool IsAmong(const Names& names, FootballerGridPositionType type) {
    return std::find(names.begin(), names.end(), PositionCode(type)) != names.end();
}

// Converts a position name such as "CAM" or "cam" to a FootballerPositionTypeFlags value. Returns None for
// unknown names.
int PositionFlag(std::string name) {
    // The enumerators are capitalized, for example "Cam".
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    // The check for an empty name is needed because the first character is accessed directly.
    // "CAM" has become "cam" by now and ends up as "Cam".
    if (!name.empty()) name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));

    const auto flag = FindEnumValue<FootballerPositionTypeFlags>(name);
    return static_cast<int>(flag.value_or(FootballerPositionTypeFlags::None));
}

template <class Names>
int PositionFlags(const Names& names) {
    // Combines the flags with a bitwise OR, so duplicate names don't change the result.
    int flags = 0;
    for (const auto& name : names) flags |= PositionFlag(name);
    return flags;
}

// Returns a footballer's conditions for `count` days, starting today. The condition follows a cycle that
// starts when the footballer joins the club and advances by one step every 24 hours.
std::vector<VitalMaster> VitalsFromToday(const UserFootballer& footballer, std::optional<DateTime> boostDt,
                                         int count) {
    constexpr double secondsPerDay = 86400;
    const auto cycle = FootballerVitalDatabase::GetVitalDatas(footballer.GetFootballerMaster().VitalType);
    const DateTime now = MenuUtility::CurrentTime();
    const auto joinTime = MenuUtility::ConvertServerTimeToClientTime(footballer.get_dt);
    // A missing join time counts as day 0. A join time in the future, for example because the
    // clocks differ, is raised to 0, because a negative number couldn't be converted to the
    // unsigned index below.
    const double daysInClub = joinTime ? std::max((now - *joinTime) / secondsPerDay, 0.0) : 0;
    // The conversion drops the fraction, so the step changes after full 24-hour periods and not at
    // midnight: 1.9 days still count as day 1.
    const auto today = static_cast<std::size_t>(daysInClub);

    std::vector<VitalMaster> vitals(count);
    for (int day = 0; day < count; ++day) {
        // The cycle repeats: with 7 entries, day 9 uses entry 2. The check for an empty cycle
        // prevents a modulo by zero and leaves the default VitalMaster in place.
        if (!cycle.empty()) vitals[day] = VitalDatabase::Get(cycle[(today + day) % cycle.size()].Value);
        // A day is boosted if the boost still lasts at the current time of that day. If it ends in
        // 30 hours, days 0 and 1 are boosted, but day 2 isn't. Only the icon is replaced; the
        // other values still come from the cycle.
        const bool isBoosted = boostDt && *boostDt >= now.AddDays(day);
        if (isBoosted) vitals[day].IconId = static_cast<int>(VitalDatabase::IconID::Up);
    }
    return vitals;
}

}  // namespace

// Looks up the card on each call and returns it by value, so methods that need several of its
// fields keep a local copy.
FootballerMaster UserFootballer::GetFootballerMaster() const {
    return FootballerDatabase::Get(footballer_id);
}
int UserFootballer::GetPersonId() const { return GetFootballerMaster().PersonId; }
FootballerPositionType UserFootballer::GetBasePosition() const {
    return FootballerDatabaseExtension::GetBasePosition(GetFootballerMaster());
}
int UserFootballer::GetCaptainSkill() const {
    return FootballerDatabaseExtension::GetCaptainSkillID(GetFootballerMaster());
}

// Fields that aren't set count as 0, and so does an ability without a row in the table, which is
// also logged.
int UserFootballer::GetAbilityBase(FootballerAbilityType type) const {
    const AbilityFields* fields = RequireFields(type);
    return fields ? (this->*(fields->base)).value_or(0) : 0;
}
int UserFootballer::GetAbilityPoint(FootballerAbilityType type) const {
    const AbilityFields* fields = RequireFields(type);
    return fields ? (this->*(fields->points)).value_or(0) : 0;
}

int UserFootballer::GetAbilityWithPoints(FootballerAbilityType type) const {
    // The sum is calculated as a double, because two large int values could overflow before
    // ClampToInt limits them.
    return ClampToInt(double(GetAbilityBase(type)) + GetAbilityPoint(type));
}

std::array<int, 8> UserFootballer::GetFieldPlayerParameters() const {
    return AbilitiesWithPoints(*this, fieldAbilities);
}
std::array<int, 5> UserFootballer::GetGKPlayerParameters() const {
    return AbilitiesWithPoints(*this, keeperAbilities);
}

float UserFootballer::GetCorrectionNum(FootballerGridPositionType position,
                                       FootballerAbilityType type) const {
    // Builds a new Correction, including the equipment lookups, for a single ability. Code that
    // needs several abilities at one position should share one Correction, as GetTotalPower does.
    return Correction(*this, GetFootballerMaster().AbilityId, position).Of(type);
}

int UserFootballer::GetAbilityCurrent(FootballerAbilityType type, FootballerGridPositionType position) const {
    const float ability = static_cast<float>(GetAbilityWithPoints(type));
    // Rounds down after the correction: an ability of 83 with a factor of 1.05 gives 87.15, so the
    // result is 87.
    return ClampToInt(std::floor(GetCorrectionNum(position, type) * ability));
}

int UserFootballer::GetTotalPower(FootballerGridPositionType position) const {
    FootballerMaster card = GetFootballerMaster();
    Correction correction(*this, card.AbilityId, position);
    // The callback passes on corrected abilities without rounding them, unlike GetAbilityCurrent.
    // Replacing it with that method could change the total.
    return CalcFootballerPower(
        FootballerDatabaseExtension::GetBasePosition(card), card.AbilityId, [&](FootballerAbilityType type) {
            return correction.Of(type) * static_cast<float>(GetAbilityWithPoints(type));
        });
}

// Returns a modified copy. Level, experience, base abilities and bonus points are recalculated,
// while the other fields, such as assigned points, stamina and equipment, are carried over.
UserFootballer UserFootballer::AtLevel(int newLevel) const {
    const FootballerMaster card = GetFootballerMaster();
    UserFootballer footballer = *this;
    footballer.level = newLevel;
    footballer.exp =
        FootballerLevelDatabase::GetLevelExp(FootballerDatabaseExtension::GetLevelGroupID(card), newLevel);
    for (const AbilityFields& fields : abilityFields)
        footballer.*(fields.base) = FootballerDatabaseExtension::GetAbility(card, newLevel, fields.type);

    // Bonus points are stored in hundredths, but the footballer only receives whole points.
    const int pointsPerLevel = FootballerPrmupDatabase::Get(card.PrmUpId).FreePt;
    // Whole points are calculated from the totals at both levels, not from the difference in
    // levels. With 150 hundredths per level, going from level 3 to 6 takes the total from 4 to 9,
    // so 5 points are added, stored as 500. Rounding only the 450 gained would give 4. A lower
    // `newLevel` subtracts points in the same way.
    const int pointsBefore = level * pointsPerLevel / 100;
    const int pointsAfter = newLevel * pointsPerLevel / 100;
    footballer.bonus_point = bonus_point.value_or(0) + (pointsAfter - pointsBefore) * 100;
    return footballer;
}

bool UserFootballer::isBestPosition(FootballerGridPositionType type) const {
    return IsAmong(FootballerAbilityDatabase::GetBestPositionList(GetFootballerMaster().AbilityId), type);
}
bool UserFootballer::isGoodPositioin(FootballerGridPositionType type) const {
    return IsAmong(FootballerAbilityDatabase::GetGoodPositionList(GetFootballerMaster().AbilityId), type);
}

// Each stamina item restores a percentage of the maximum stamina, which is stored in ItemParam1.
int UserFootballer::GetMaxStaminaItemNum(int masterItemID) const {
    ItemMaster item = ItemDatabase::Get(masterItemID);
    if (item.ItemType != static_cast<int>(ItemDatabase::ItemType::FootballerStaminaItem)) {
        Debug::LogError("指定したアイテムが選手スタミナアイテムではない");
        return 0;
    }

    // The amount per item is rounded up first, and then the number of items. With a maximum of 110
    // and 25 percent per item, one item restores 27.5, rounded up to 28. If 60 are missing, 60 /
    // 28 is about 2.1, so 3 items are needed.
    const double maxStamina = GetStaminaMax();
    const float staminaPerItem = std::ceil(static_cast<float>(maxStamina * item.ItemParam1) / 100);
    // Prevents a division by zero if the maximum or the percentage is 0.
    if (staminaPerItem <= 0) return 0;

    // Stamina that isn't set counts as 0, so the full maximum is missing.
    const double missingStamina = maxStamina - stamina.value_or(0);
    return ClampToInt(std::ceil(static_cast<float>(missingStamina) / staminaPerItem));
}

// Displays the stamina. There is one gauge image for each colour, of which only one is enabled.
void UserFootballer::SetCurrentStaminaGaugeUI(const std::vector<engine::Ptr<engine::Image>>& gaugeImage,
                                              TeamType teamType) const {
    // For the other team types, the stored stamina is ignored and the first gauge is displayed
    // full. The same happens if the maximum is 0, which also avoids dividing by it.
    const bool isStaminaUsed = teamType == TeamType::None || teamType == TeamType::Championship;
    const int currentStamina = stamina.value_or(0);
    const int maxStamina = GetStaminaMax();
    int gaugeIndex = 0;
    float fill = 1;
    if (isStaminaUsed && maxStamina > 0) {
        // GaugeId counts from 1, but the images are indexed from 0.
        gaugeIndex = FootballerStaminaDatabase::GetDataWithSituation(currentStamina, maxStamina).GaugeId - 1;
        fill = static_cast<float>(currentStamina) / static_cast<float>(maxStamina);
    }

    Utility::SetEnables(gaugeImage, gaugeIndex);
    // The fill is set on all images, including the disabled ones. Null entries are skipped.
    for (const auto& image : gaugeImage)
        if (image) image->SetFillAmount(fill);
}

int UserFootballer::GetEquipmentId() const {
    // The default item returned below is only a substitute for the caller. Correction reads
    // `equipment_id` itself, so a footballer without equipment gets no bonus from the default.
    if (equipment_id != 0) return equipment_id;

    const bool isKeeper = GetBasePosition() == FootballerPositionType::Gk;
    return ConfigDatabase::GetConfigKeyInt(isKeeper ? "EQUIPMENT_DEFAULT_GLOBE_ITEM_ID"
                                                    : "EQUIPMENT_DEFAULT_SHOES_ITEM_ID");
}

VitalMaster UserFootballer::GetVitalCurrent(std::optional<DateTime> boostDt) const {
    // The count of 1 guarantees that front() has an element, even if the cycle is empty.
    return VitalsFromToday(*this, boostDt, 1).front();
}
std::vector<VitalMaster> UserFootballer::GetVitalCurrents(std::optional<DateTime> boostDt) const {
    return VitalsFromToday(*this, boostDt, VitalGraphDispNum);
}

bool UserFootballer::IsContainFilter(int positionTypeBit, int rarityTypeBit) const {
    const FootballerMaster card = GetFootballerMaster();
    const int stars = FootballerRarityDatabase::GetDisplayedStarCount(card.RarityId);
    const int rarityFlag = stars > 0 ? 1 << (stars - 1) : 0;  // a FootballerRarityFlags value
    // Three stars give 1 << 2, so bit 4 must be set in the filter. A card without stars has the
    // flag 0 and passes this test with any filter.
    if ((rarityTypeBit & rarityFlag) != rarityFlag) return false;

    // Best and good positions count equally here. One shared position is enough for a match, so a
    // filter of 0 matches no footballer.
    const int positionFlags = PositionFlags(FootballerAbilityDatabase::GetBestPositionList(card.AbilityId)) |
                              PositionFlags(FootballerAbilityDatabase::GetGoodPositionList(card.AbilityId));
    return (positionTypeBit & positionFlags) != 0;
}

}  // namespace game
