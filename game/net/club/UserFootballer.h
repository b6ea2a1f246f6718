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

// A footballer owned by a player: the card, its level, stamina and state, and its abilities. Each ability is
// the sum of a base value (*_base) and the points that the player has assigned to it (*_point).
struct UserFootballer : DataBasis {
    enum class LockFlag { Off = 0, On = 1 };
    enum class TradeFlag { Normal = 0, Trading = 1, WaitCancel = 2, SuccsessTrade = 3 };
    enum class DeleteFlag {  // why the server removed the footballer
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

    int id = 0;             // unique ID of this footballer
    int footballer_id = 0;  // ID of the card; several owned footballers can have the same card
    int user_id = 0;
    int level = 0, exp = 0;
    std::optional<int> stamina;
    Text stamina_recovery_dt;
    std::optional<int> limit_break_num;  // number of completed limit breaks, 0 to 5
    int match_cnt = 0, goal_cnt = 0, mom_cnt = 0;
    LockFlag lock_flag = LockFlag::Off;
    Text get_dt;          // when the footballer joined the club; their condition each day depends on it
    Text vital_boost_dt;  // when the condition boost ends
    int equipment_id = 0;
    TradeFlag trade_stat = TradeFlag::Normal;
    DeleteFlag delete_stat = DeleteFlag::NotDelete;
    int new_flag = 0;
    std::optional<int> pas_base, dri_base, sho_base, cut_base, tkl_base, blk_base, sav_base, rsh_base,
        fed_base, sep_base, vsn_base, men_base, jdg_base, rea_base;
    std::optional<int> pas_point, dri_point, sho_point, cut_point, tkl_point, blk_point, sav_point, rsh_point,
        fed_point, sep_point, vsn_point, men_point, jdg_point, rea_point;
    std::optional<int> bonus_point;  // points that haven't been assigned to an ability yet, in hundredths
    std::optional<int> star_num;
    std::optional<int> max_stamina;

    // The following functions treat fields that are missing in the server's reply as 0.
    FootballerMaster GetFootballerMaster() const;  // the footballer's card
    int GetPersonId() const;                       // identical for all cards of the same person
    FootballerPositionType GetBasePosition() const;
    int GetCaptainSkill() const;  // skill ID; -1 if the footballer has no captain skill

    int GetAbilityBase(FootballerAbilityType abilityType) const;
    int GetAbilityPoint(FootballerAbilityType abilityType) const;
    int GetAbilityWithPoints(FootballerAbilityType abilityType) const;  // GetAbilityBase + GetAbilityPoint
    std::array<int, 8> GetFieldPlayerParameters() const;                // in the order of fieldAbilities
    std::array<int, 5> GetGKPlayerParameters() const;                   // in the order of keeperAbilities
    int GetBonusPoint() const { return bonus_point.value_or(0) / 100; }

    // The abilities of a footballer are multiplied by a correction factor that depends on the position in the
    // formation and on the equipment. The total power is the average of the corrected abilities.
    float GetCorrectionNum(FootballerGridPositionType position, FootballerAbilityType abilityType) const;
    int GetAbilityCurrent(FootballerAbilityType abilityType, FootballerGridPositionType position) const;
    int GetTotalPower(FootballerGridPositionType position) const;
    // Returns a copy of the footballer at the given level, calculated from the master tables.
    UserFootballer AtLevel(int newLevel) const;
    bool isBestPosition(FootballerGridPositionType type) const;
    bool isGoodPositioin(FootballerGridPositionType type) const;

    int GetStaminaMax() const { return max_stamina.value_or(0); }
    bool IsStaminaMax() const { return stamina.value_or(0) >= GetStaminaMax(); }
    int GetMaxStaminaItemNum(int masterItemID) const;  // number of these items needed for full stamina
    // Displays the stamina: enables the gauge image with the matching colour and sets its fill amount. The
    // gauge is always full if `teamType` is a type of squad that doesn't use stamina.
    void SetCurrentStaminaGaugeUI(const std::vector<engine::Ptr<engine::Image>>& gaugeImage,
                                  TeamType teamType) const;

    // Returns the item ID of the footballer's boots or gloves. If nothing is equipped, returns the default
    // item.
    int GetEquipmentId() const;

    // Return the footballer's condition today, or on each of VitalGraphDispNum days, starting today. Until a
    // condition boost ends at the local time `boostDt`, the icon is that of the best condition.
    static constexpr int VitalGraphDispNum = 6;
    VitalMaster GetVitalCurrent(std::optional<DateTime> boostDt) const;
    std::vector<VitalMaster> GetVitalCurrents(std::optional<DateTime> boostDt) const;

    // Returns true if the footballer matches a filter for positions (FootballerPositionTypeFlags) and
    // rarities (FootballerRarityFlags).
    bool IsContainFilter(int positionTypeBit, int rarityTypeBit) const;

    RECORD(UserFootballer, id, footballer_id, user_id, level, exp, stamina, stamina_recovery_dt,
           limit_break_num, match_cnt, goal_cnt, mom_cnt, lock_flag, get_dt, vital_boost_dt, equipment_id,
           trade_stat, delete_stat, new_flag, pas_base, dri_base, sho_base, cut_base, tkl_base, blk_base,
           sav_base, rsh_base, fed_base, sep_base, vsn_base, men_base, jdg_base, rea_base, pas_point,
           dri_point, sho_point, cut_point, tkl_point, blk_point, sav_point, rsh_point, fed_point, sep_point,
           vsn_point, men_point, jdg_point, rea_point, bonus_point, star_num, max_stamina)
};

// Points that the player has assigned to each ability.
struct FootballerAssignParameter : DataBasis {
    int pas_point = 0, dri_point = 0, sho_point = 0, cut_point = 0, tkl_point = 0, blk_point = 0,
        sav_point = 0, rsh_point = 0, fed_point = 0, sep_point = 0, vsn_point = 0, men_point = 0,
        jdg_point = 0, rea_point = 0;

    RECORD(FootballerAssignParameter, pas_point, dri_point, sho_point, cut_point, tkl_point, blk_point,
           sav_point, rsh_point, fed_point, sep_point, vsn_point, men_point, jdg_point, rea_point)
};

}  // namespace game
