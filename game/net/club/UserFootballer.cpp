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
    FootballerAbilityType type;
    std::optional<int> UserFootballer::*base;
    std::optional<int> UserFootballer::*point;
    int MasterEquipmentMaster::*adjust;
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

const AbilityFields* FieldsOf(FootballerAbilityType type) {
    for (const AbilityFields& fields : abilityFields)
        if (fields.type == type) return &fields;
    return nullptr;
}

int ValueOf(const UserFootballer& footballer, std::optional<int> UserFootballer::*AbilityFields::*field,
            FootballerAbilityType type) {
    if (const AbilityFields* fields = FieldsOf(type)) return (footballer.*(fields->*field)).value_or(0);
    Debug::LogError("wrong abilityType=", EnumName(type));
    return 0;
}

// Calculates the correction factor for each ability of a footballer: the factor for the position in the
// formation plus the bonus from the equipment.
class Correction {
public:
    Correction(const UserFootballer& footballer, int abilityId, FootballerGridPositionType position)
        : factor(GetPositionCorrection(abilityId, position)) {
        if (footballer.equipment_id == 0) return;
        if (auto item = ItemDatabase::TryGet(footballer.equipment_id))
            equipment = MasterEquipmentDatabase::TryGet(item->ItemParam1);
    }

    float Of(FootballerAbilityType type) const {
        const AbilityFields* fields = FieldsOf(type);
        if (!equipment || !fields) return factor;
        return factor + static_cast<float>((*equipment).*(fields->adjust)) / 100;
    }

private:
    float factor;
    std::optional<MasterEquipmentMaster> equipment;
};

template <class Names>
bool IsAmong(const Names& names, FootballerGridPositionType type) {
    return std::find(names.begin(), names.end(), PositionCode(type)) != names.end();
}

// Converts a position name such as "CAM" or "cam" to a FootballerPositionTypeFlags value. Returns None for
// unknown names.
int PositionFlag(std::string name) {
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    if (!name.empty()) name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
    return static_cast<int>(
        FindEnumValue<FootballerPositionTypeFlags>(name).value_or(FootballerPositionTypeFlags::None));
}

// Returns a footballer's conditions for `count` days, starting today. The condition follows a cycle that
// starts when the footballer joins the club and advances by one step every 24 hours.
std::vector<VitalMaster> VitalsFromToday(const UserFootballer& footballer, std::optional<DateTime> boostDt,
                                         int count) {
    auto sequence = FootballerVitalDatabase::GetVitalDatas(footballer.GetFootballerMaster().VitalType);
    DateTime now = MenuUtility::CurrentTime();
    auto joinTime = MenuUtility::ConvertServerTimeToClientTime(footballer.get_dt);
    auto days = joinTime ? static_cast<std::size_t>(std::max((now - *joinTime) / 86400, 0.0)) : 0;

    std::vector<VitalMaster> vitals(count);
    for (int i = 0; i < count; ++i) {
        if (!sequence.empty()) vitals[i] = VitalDatabase::Get(sequence[(days + i) % sequence.size()].Value);
        if (boostDt && *boostDt >= now.AddDays(i))
            vitals[i].IconId = static_cast<int>(VitalDatabase::IconID::Up);
    }
    return vitals;
}

}  // namespace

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

int UserFootballer::GetAbilityBase(FootballerAbilityType type) const {
    return ValueOf(*this, &AbilityFields::base, type);
}
int UserFootballer::GetAbilityPoint(FootballerAbilityType type) const {
    return ValueOf(*this, &AbilityFields::point, type);
}

int UserFootballer::GetAbilityWithPoints(FootballerAbilityType type) const {
    return ClampToInt(double(GetAbilityBase(type)) + GetAbilityPoint(type));
}

std::array<int, 8> UserFootballer::GetFieldPlayerParameters() const {
    std::array<int, 8> values;
    std::transform(std::begin(fieldAbilities), std::end(fieldAbilities), values.begin(),
                   [this](auto type) { return GetAbilityWithPoints(type); });
    return values;
}
std::array<int, 5> UserFootballer::GetGKPlayerParameters() const {
    std::array<int, 5> values;
    std::transform(std::begin(keeperAbilities), std::end(keeperAbilities), values.begin(),
                   [this](auto type) { return GetAbilityWithPoints(type); });
    return values;
}

float UserFootballer::GetCorrectionNum(FootballerGridPositionType position,
                                       FootballerAbilityType type) const {
    return Correction(*this, GetFootballerMaster().AbilityId, position).Of(type);
}

int UserFootballer::GetAbilityCurrent(FootballerAbilityType type, FootballerGridPositionType position) const {
    return ClampToInt(
        std::floor(GetCorrectionNum(position, type) * static_cast<float>(GetAbilityWithPoints(type))));
}

int UserFootballer::GetTotalPower(FootballerGridPositionType position) const {
    FootballerMaster card = GetFootballerMaster();
    Correction correction(*this, card.AbilityId, position);
    return CalcFootballerPower(
        FootballerDatabaseExtension::GetBasePosition(card), card.AbilityId, [&](FootballerAbilityType type) {
            return correction.Of(type) * static_cast<float>(GetAbilityWithPoints(type));
        });
}

UserFootballer UserFootballer::AtLevel(int newLevel) const {
    const FootballerMaster card = GetFootballerMaster();
    UserFootballer result = *this;
    result.level = newLevel;
    result.exp =
        FootballerLevelDatabase::GetLevelExp(FootballerDatabaseExtension::GetLevelGroupID(card), newLevel);
    for (const AbilityFields& fields : abilityFields)
        result.*(fields.base) = FootballerDatabaseExtension::GetAbility(card, newLevel, fields.type);
    // Bonus points per level, in hundredths of a point. The footballer only receives whole points.
    const int pointsPerLevel = FootballerPrmupDatabase::Get(card.PrmUpId).FreePt;
    result.bonus_point =
        bonus_point.value_or(0) + (newLevel * pointsPerLevel / 100 - level * pointsPerLevel / 100) * 100;
    return result;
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
    const double max = GetStaminaMax();
    const float staminaPerItem = std::ceil(static_cast<float>(max * item.ItemParam1) / 100);
    if (staminaPerItem <= 0) return 0;
    return ClampToInt(std::ceil(static_cast<float>(max - stamina.value_or(0)) / staminaPerItem));
}

void UserFootballer::SetCurrentStaminaGaugeUI(const std::vector<engine::Ptr<engine::Image>>& gaugeImage,
                                              TeamType teamType) const {
    bool isStaminaUsed = teamType == TeamType::None || teamType == TeamType::Championship;
    int index = 0;
    float fill = 1;
    if (int current = stamina.value_or(0), max = GetStaminaMax(); isStaminaUsed && max > 0) {
        index = FootballerStaminaDatabase::GetDataWithSituation(current, max).GaugeId - 1;
        fill = static_cast<float>(current) / static_cast<float>(max);
    }
    Utility::SetEnables(gaugeImage, index);
    for (const auto& image : gaugeImage)
        if (image) image->SetFillAmount(fill);
}

int UserFootballer::GetEquipmentId() const {
    if (equipment_id != 0) return equipment_id;
    return ConfigDatabase::GetConfigKeyInt(GetBasePosition() == FootballerPositionType::Gk
                                               ? "EQUIPMENT_DEFAULT_GLOBE_ITEM_ID"
                                               : "EQUIPMENT_DEFAULT_SHOES_ITEM_ID");
}

VitalMaster UserFootballer::GetVitalCurrent(std::optional<DateTime> boostDt) const {
    return VitalsFromToday(*this, boostDt, 1).front();
}
std::vector<VitalMaster> UserFootballer::GetVitalCurrents(std::optional<DateTime> boostDt) const {
    return VitalsFromToday(*this, boostDt, VitalGraphDispNum);
}

bool UserFootballer::IsContainFilter(int positionTypeBit, int rarityTypeBit) const {
    FootballerMaster card = GetFootballerMaster();
    int stars = FootballerRarityDatabase::GetDisplayedStarCount(card.RarityId);
    int rarity = stars > 0 ? 1 << (stars - 1) : 0;
    if ((rarityTypeBit & rarity) != rarity) return false;

    int positions = 0;
    for (const auto& name : FootballerAbilityDatabase::GetBestPositionList(card.AbilityId))
        positions |= PositionFlag(name);
    for (const auto& name : FootballerAbilityDatabase::GetGoodPositionList(card.AbilityId))
        positions |= PositionFlag(name);
    return (positionTypeBit & positions) != 0;
}

}  // namespace game
