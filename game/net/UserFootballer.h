#pragma once
#include "game/net/DataBasis.h"

namespace game {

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
