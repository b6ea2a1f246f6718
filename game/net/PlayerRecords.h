#pragma once
#include <array>

#include "game/net/DataBasis.h"

// Records of the player's account, currencies, items, presents and progress. The client never modifies them.
// Fields that end in _dt are dates in the server's time zone, and fields that end in _tk are text keys.
namespace game {

struct UserData : DataBasis {
    int id = 0;
    Text id_game;  // public ID, which players can share
    Text name;     // name of the club
    int level = 0, exp = 0;
    int login_day_total = 0, login_day_continue = 0;
    Text last_login_dt = Empty;
    int max_friend_count = 0;
    // Item IDs of the emblem and the kit. The base items are used if no others are equipped, or if the
    // equipped ones have expired.
    int base_emblem_id = 0, equip_emblem_id = 0;
    int base_uniform_id = 0, equip_uniform_id = 0;
    int max_footballer_count = 0;
    int add_inventory_count = 0;  // number of times the player has expanded the inventory

    RECORD(UserData, id, id_game, name, level, exp, login_day_total, login_day_continue, last_login_dt,
           max_friend_count, base_emblem_id, equip_emblem_id, base_uniform_id, equip_uniform_id,
           max_footballer_count, add_inventory_count)
};

struct UserPoint : DataBasis {
    int id = 0, user_id = 0;
    int cash_point_paid = 0, cash_point_free = 0;  // purchased coins and free coins
    int game_point = 0;                            // amount of cash, the regular in-game currency
    int vitality = 0, vitality_max = 0;
    Text vitality_recovered_dt;  // time when vitality will be full; absent if it is full

    RECORD(UserPoint, id, user_id, cash_point_paid, cash_point_free, game_point, vitality, vitality_max,
           vitality_recovered_dt)
};

struct UserItem : DataBasis {
    // Despite these names, After marks new items, and Before marks items that the player has already seen.
    enum class NewFlag { After = 0, Before = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(NewFlag, After, Before)

    int user_id = 0;
    int item_id = 0;
    int num = 0;
    NewFlag new_flag = NewFlag::After;

    RECORD(UserItem, user_id, item_id, num, new_flag)
};

// Summary of a club, as displayed in lists of other players.
struct UserProfile : DataBasis {
    int user_id = 0;
    Text id_game = Empty;
    Text name = Empty;
    int base_emblem_id = 0, equip_emblem_id = 0, base_uniform_id = 0, equip_uniform_id = 0;
    int level = 0;
    int ovr = 0;  // overall rating of the club's team
    Text last_login_date = Empty;
    Text message = Empty;
    int division_rank = 0;
    int captain_footballer_id = 0;  // card ID; 0 if there is no captain

    RECORD(UserProfile, user_id, id_game, name, base_emblem_id, equip_emblem_id, base_uniform_id,
           equip_uniform_id, level, ovr, last_login_date, message, division_rank, captain_footballer_id)
};

struct UserPresent : DataBasis {
    enum class ObjType { Item = 1, Footballer = 2 };
    enum class PresentState { Unopened = 1, Opened = 2, Expired = 3 };
    enum class ExpireDateState { NotExpire = 1, Expire = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(ObjType, Item, Footballer)
    BOOST_DESCRIBE_NESTED_ENUM(PresentState, Unopened, Opened, Expired)
    BOOST_DESCRIBE_NESTED_ENUM(ExpireDateState, NotExpire, Expire)

    int id = 0, user_id = 0;
    ObjType obj_type = {};
    PresentState state = {};
    ExpireDateState expire_date_state = {};
    int obj_id = 0, obj_count = 0;
    std::optional<int> user_id_from = 0;
    Text reason_tk;
    Text expire_dt, open_dt, create_dt;

    std::string GetName(bool isLong) const;  // localized name of the item or footballer

    RECORD(UserPresent, id, user_id, obj_type, state, expire_date_state, obj_id, obj_count, user_id_from,
           reason_tk, expire_dt, open_dt, create_dt)
};

struct UserMission : DataBasis {
    int user_id = 0, mission_id = 0;
    int state = 0;              // 0: in progress, 1: achieved, 2: reward received
    int conditional_count = 0;  // the mission is achieved when this reaches MissionData::achieved_count
    Text last_achieved_dt;

    RECORD(UserMission, user_id, mission_id, state, conditional_count, last_achieved_dt)
};

struct UserDailyMission : DataBasis {
    int user_id = 0, mission_id = 0;
    Text mission_dt;  // the day when the mission began
    int state = 0;    // like UserMission::state
    int initial_count = 0, progress_count = 0;
    Text last_achieved_dt;

    RECORD(UserDailyMission, user_id, mission_id, mission_dt, state, initial_count, progress_count,
           last_achieved_dt)
};

struct UserChallengeMatch : DataBasis {
    int user_id = 0, challenge_match_id = 0;
    // A ServerClearState value.
    int state = 0;
    int mission_1_state = 0, mission_2_state = 0, mission_3_state = 0;  // greater than 0 if achieved

    std::array<bool, 3> AchievedMissions() const {
        return {mission_1_state > 0, mission_2_state > 0, mission_3_state > 0};
    }

    RECORD(UserChallengeMatch, user_id, challenge_match_id, state, mission_1_state, mission_2_state,
           mission_3_state)
};

struct UserChallengeStage : DataBasis {
    int user_id = 0, challenge_stage_id = 0;
    int state_normal = 0, state_hard = 0;  // ServerClearState values, by difficulty

    RECORD(UserChallengeStage, user_id, challenge_stage_id, state_normal, state_hard)
};

// An item or footballer that is part of a reward, with its quantity.
struct RewardData : DataBasis {
    int obj_type = 0, obj_id = 0, obj_num = 0;

    RECORD(RewardData, obj_type, obj_id, obj_num)
};

struct MissionData : DataBasis {
    int id = 0;
    int mode = 0;  // 1: normal mission, 2: daily mission, 3: event
    int achieved_count = 0;
    int required_mission_id = 0;  // a mission that must be completed first; 0 if there is none
    Text name_tk, description_tk, reason_tk, reward_expire_dt, icon_name, start_dt, end_dt;
    List<RewardData> rewards;

    RECORD(MissionData, id, mode, achieved_count, required_mission_id, name_tk, description_tk, reason_tk,
           reward_expire_dt, icon_name, start_dt, end_dt, rewards)
};

struct LoginBonus : DataBasis {
    enum class BonusType { Item = 1, Footballer = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(BonusType, Item, Footballer)

    int id = 0;
    BonusType login_bonus_type = {};
    Text name_tk;
    int priority = 0;
    Text start_dt, end_dt;

    RECORD(LoginBonus, id, login_bonus_type, name_tk, priority, start_dt, end_dt)
};

struct LoginBonusItems : DataBasis {
    int id = 0, login_bonus_id = 0, seq = 0;
    LoginBonus::BonusType bonus_type = {};
    int bonus_id = 0, bonus_count = 0;

    RECORD(LoginBonusItems, id, login_bonus_id, seq, bonus_type, bonus_id, bonus_count)
};

struct LoginBonusData : DataBasis {
    std::shared_ptr<LoginBonus> login_bonus;
    List<List<LoginBonusItems>> login_bonus_items;  // one list per day
    int received_seq = 0;  // number of the last day whose bonus the player has received

    RECORD(LoginBonusData, login_bonus, login_bonus_items, received_seq)
};

struct RewardMasterData : DataBasis {
    int reward_id = 0;
    int obj_type = 0;  // a LoginBonus::BonusType value
    int obj_id = 0;
    int obj_num = 0;

    RECORD(RewardMasterData, reward_id, obj_type, obj_id, obj_num)
};

}  // namespace game
