#pragma once
#include <array>
#include <optional>

#include "engine/core/Ptr.h"
#include "game/core/DateTime.h"
#include "game/masterdata/competition/TeamType.h"
#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/masterdata/footballer/FootballerGridPositionType.h"
#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/net/DataBasis.h"

namespace engine {
class Image;
}

namespace game {

struct FootballerMaster;
struct VitalMaster;

// A footballer that a player owns: the card, its level, stamina and state, and its abilities, each as a base
// value and the points that the player put on it.
struct UserFootballer : DataBasis {
    enum class LockFlag { Off = 0, On = 1 };
    enum class TradeFlag { Normal = 0, Trading = 1, WaitCancel = 2, SuccsessTrade = 3 };
    enum class DeleteFlag {  // why the server took the footballer away
        NotDelete = 0,
        ComposeDelete = 1,
        SoldDelete = 2,
        TradeDelete = 3,
        LimitBreakDelete = 4,
        ManagedDelete = 100
    };
    BOOST_DESCRIBE_NESTED_ENUM(LockFlag, Off, On)
    BOOST_DESCRIBE_NESTED_ENUM(TradeFlag, Normal, Trading, WaitCancel, SuccsessTrade)
    BOOST_DESCRIBE_NESTED_ENUM(DeleteFlag, NotDelete, ComposeDelete, SoldDelete, TradeDelete,
                               LimitBreakDelete, ManagedDelete)

    int id = 0;             // of this one footballer
    int footballer_id = 0;  // of the card
    int user_id = 0;
    int level = 0, exp = 0;
    std::optional<int> stamina;
    Text stamina_recovery_dt;
    std::optional<int> limit_break_num;  // 0 to 5
    int match_cnt = 0, goal_cnt = 0, mom_cnt = 0;
    LockFlag lock_flag = LockFlag::Off;
    Text get_dt;          // the condition's course counts from this day
    Text vital_boost_dt;  // end of a condition boost
    int equipment_id = 0;
    TradeFlag trade_stat = TradeFlag::Normal;
    DeleteFlag delete_stat = DeleteFlag::NotDelete;
    int new_flag = 0;
    std::optional<int> pas_base, dri_base, sho_base, cut_base, tkl_base, blk_base, sav_base, rsh_base,
        fed_base, sep_base, vsn_base, men_base, jdg_base, rea_base;
    std::optional<int> pas_point, dri_point, sho_point, cut_point, tkl_point, blk_point, sav_point, rsh_point,
        fed_point, sep_point, vsn_point, men_point, jdg_point, rea_point;
    std::optional<int> bonus_point;  // hundredths of points not yet given out
    std::optional<int> star_num;
    std::optional<int> max_stamina;

    // Missing numbers count 0.
    FootballerMaster GetFootballerMaster() const;  // the card
    int GetPersonId() const;                       // the same for all cards of one person
    FootballerPositionType GetBasePosition() const;
    int GetCaptainSkill() const;  // -1: none

    int GetAbilityBase(FootballerAbilityType abilityType) const;
    int GetAbilityPoint(FootballerAbilityType abilityType) const;
    int GetAbilityWhole(FootballerAbilityType abilityType) const;  // both together
    std::array<int, 8> GetFieldPlayerParameters() const;           // by fieldAbilities
    std::array<int, 5> GetGKPlayerParameters() const;              // and by keeperAbilities
    int GetBonusPoint() const { return bonus_point.value_or(0) / 100; }

    // What the footballer is worth on a place of the formation: its abilities times a factor that follows
    // from his positions and his equipment, and their mean.
    float GetCorrectionNum(FootballerGridPositionType position, FootballerAbilityType abilityType) const;
    int GetAbilityCurrent(FootballerAbilityType abilityType, FootballerGridPositionType position) const;
    int GetTotalPower(FootballerGridPositionType position) const;
    // As he will be when he reaches that level, by the master tables.
    UserFootballer AtLevel(int newLevel) const;
    bool isBestPosition(FootballerGridPositionType type) const;
    bool isGoodPositioin(FootballerGridPositionType type) const;

    int GetStaminaMax() const { return max_stamina.value_or(0); }
    bool IsStaminaMax() const { return stamina.value_or(0) >= GetStaminaMax(); }
    int GetMaxStaminaItemNum(int masterItemID) const;  // of that item to fill it up
    // Shows the image of its band, filled; stamina counts in the championship only, elsewhere it is full.
    void SetCurrentStaminaGaugeUI(const std::vector<engine::Ptr<engine::Image>>& gaugeImage,
                                  TeamType teamType) const;

    int GetEquipmentId() const;  // the default one when nothing is worn

    // The condition of today, and of the days from today on. A boost lifts it until its end, a local time.
    static constexpr int VitalGraphDispNum = 6;
    VitalMaster GetVitalCurrent(std::optional<DateTime> boostDt) const;
    std::vector<VitalMaster> GetVitalCurrents(std::optional<DateTime> boostDt) const;

    // Bits of FootballerPositionTypeFlags and FootballerRarityFlags.
    bool IsContainFilter(int positionTypeBit, int rarityTypeBit) const;

    RECORD(UserFootballer, id, footballer_id, user_id, level, exp, stamina, stamina_recovery_dt,
           limit_break_num, match_cnt, goal_cnt, mom_cnt, lock_flag, get_dt, vital_boost_dt, equipment_id,
           trade_stat, delete_stat, new_flag, pas_base, dri_base, sho_base, cut_base, tkl_base, blk_base,
           sav_base, rsh_base, fed_base, sep_base, vsn_base, men_base, jdg_base, rea_base, pas_point,
           dri_point, sho_point, cut_point, tkl_point, blk_point, sav_point, rsh_point, fed_point, sep_point,
           vsn_point, men_point, jdg_point, rea_point, bonus_point, star_num, max_stamina)
};

// Points that the player gives to abilities.
struct FootballerAssignParameter : DataBasis {
    int pas_point = 0, dri_point = 0, sho_point = 0, cut_point = 0, tkl_point = 0, blk_point = 0,
        sav_point = 0, rsh_point = 0, fed_point = 0, sep_point = 0, vsn_point = 0, men_point = 0,
        jdg_point = 0, rea_point = 0;

    RECORD(FootballerAssignParameter, pas_point, dri_point, sho_point, cut_point, tkl_point, blk_point,
           sav_point, rsh_point, fed_point, sep_point, vsn_point, men_point, jdg_point, rea_point)
};

}  // namespace game
