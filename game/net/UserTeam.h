#pragma once
#include <vector>

#include "game/net/DataBasis.h"

namespace game {

struct UserFootballer;

// The cells of the formation grid for those who don't stand on its field.
inline constexpr int SquadGKIndexFromGrid = 90;
inline constexpr int SquadBenchIndexFromGrid[] = {101, 102, 103, 104, 105, 106, 107};

// One saved squad: who plays where. Members are the player's own footballers by their ids, 0 for none;
// places on the pitch are cells of the formation grid (row * 10 + column).
struct UserTeam : DataBasis {
    int id = 0, user_id = 0;
    int team_type = 0;  // a TeamManager::TeamType
    int team_set_id = 0;
    int current_flag = 0;  // 1: the set in use for its type
    Text team_name;
    std::optional<int> formation_id, tactic_id;
    int user_footballer1_id = 0, user_footballer2_id = 0, user_footballer3_id = 0, user_footballer4_id = 0,
        user_footballer5_id = 0, user_footballer6_id = 0, user_footballer7_id = 0, user_footballer8_id = 0,
        user_footballer9_id = 0, user_footballer10_id = 0;
    int user_footballer_gk_id = 0;
    int user_footballer_bench1_id = 0, user_footballer_bench2_id = 0, user_footballer_bench3_id = 0,
        user_footballer_bench4_id = 0, user_footballer_bench5_id = 0, user_footballer_bench6_id = 0,
        user_footballer_bench7_id = 0;
    std::optional<int> user_footballer_ck_id, user_footballer_fk_id, user_footballer_pk_id,
        user_footballer_captain_id;
    int user_footballer1_pos = 0, user_footballer2_pos = 0, user_footballer3_pos = 0,
        user_footballer4_pos = 0, user_footballer5_pos = 0, user_footballer6_pos = 0,
        user_footballer7_pos = 0, user_footballer8_pos = 0, user_footballer9_pos = 0,
        user_footballer10_pos = 0;
    Text latest_save_team_dt;

    // Always in the order of the slots: field 1 to 10, keeper, bench 1 to 7. A footballer who isn't found is
    // an empty entry. Whose footballers: the player's own, or those of the last other player looked at.
    std::vector<int> GetUserFootballerIDList() const;
    std::vector<std::shared_ptr<UserFootballer>> GetStartMemberUserFootballerList(bool isMySelf) const;
    std::vector<std::shared_ptr<UserFootballer>> GetBenchMemberUserFootballerList(bool isMySelf) const;
    std::vector<int> GetStartMemberUserFootballerGridPositionList() const;
    std::vector<int> GetStartAndBenchUserFootballerGridPositionList() const;

    RECORD(UserTeam, id, user_id, team_type, team_set_id, current_flag, team_name, formation_id, tactic_id,
           user_footballer1_id, user_footballer2_id, user_footballer3_id, user_footballer4_id,
           user_footballer5_id, user_footballer6_id, user_footballer7_id, user_footballer8_id,
           user_footballer9_id, user_footballer10_id, user_footballer_gk_id, user_footballer_bench1_id,
           user_footballer_bench2_id, user_footballer_bench3_id, user_footballer_bench4_id,
           user_footballer_bench5_id, user_footballer_bench6_id, user_footballer_bench7_id,
           user_footballer_ck_id, user_footballer_fk_id, user_footballer_pk_id, user_footballer_captain_id,
           user_footballer1_pos, user_footballer2_pos, user_footballer3_pos, user_footballer4_pos,
           user_footballer5_pos, user_footballer6_pos, user_footballer7_pos, user_footballer8_pos,
           user_footballer9_pos, user_footballer10_pos, latest_save_team_dt)
};

namespace UserTeamExtension {

// All 18 members.
std::vector<std::shared_ptr<UserFootballer>> GetAllUserFootballerList(const UserTeam& team);
std::vector<std::shared_ptr<UserFootballer>> GetAllOtherFootballerList(const UserTeam& team);

}  // namespace UserTeamExtension

// One row of a team's substitution plan, for one goal difference. The strategy screen edits it in place.
struct UserTeamMemberChange : DataBasis {
    int id = 0, user_id = 0, user_team_id = 0;
    int point_diff = 0;
    int early_stage = 0, middle_stage = 0, last_stage = 0;  // whom to change

    RECORD(UserTeamMemberChange, id, user_id, user_team_id, point_diff, early_stage, middle_stage, last_stage)
};

// One row of a team's tactic plan, likewise.
struct UserTeamTacticChange : DataBasis {
    int id = 0, user_id = 0, user_team_id = 0;
    int point_diff = 0;
    int early_stage = 0, last_stage = 0;  // tactics

    RECORD(UserTeamTacticChange, id, user_id, user_team_id, point_diff, early_stage, last_stage)
};

}  // namespace game
