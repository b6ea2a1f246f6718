#pragma once
#include "game/core/Text.h"
#include "game/net/club/TeamMembers.h"

namespace game {

// One saved squad; its members are the player's own footballers.
struct UserTeam : TeamMembers {
    int id = 0, user_id = 0;
    int team_type = 0;  // a TeamManager::TeamType
    int team_set_id = 0;
    int current_flag = 0;  // 1: the set in use for its type
    Text team_name;
    std::optional<int> formation_id, tactic_id;
    Text latest_save_team_dt;

    RECORD(UserTeam, id, user_id, team_type, team_set_id, current_flag, team_name, formation_id, tactic_id,
           TEAM_MEMBER_FIELDS, latest_save_team_dt)
};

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
