#pragma once
#include "game/core/Text.h"
#include "game/net/club/TeamMembers.h"

namespace game {

// One of the player's saved squads.
struct UserTeam : TeamMembers {
    int id = 0, user_id = 0;
    int team_type = 0;  // a TeamManager::TeamType value
    int team_set_id = 0;
    int current_flag = 0;  // 1 if this is the current squad of its team type
    Text team_name;
    std::optional<int> formation_id, tactic_id;
    Text latest_save_team_dt;

    RECORD(UserTeam, id, user_id, team_type, team_set_id, current_flag, team_name, formation_id, tactic_id,
           TEAM_MEMBER_FIELDS, latest_save_team_dt)
};

// A squad's planned substitutions for a particular goal difference.
struct UserTeamMemberChange : DataBasis {
    int id = 0, user_id = 0, user_team_id = 0;
    int point_diff = 0;  // the player's goals minus the opponent's goals
    // Position (FootballerPositionType) of the footballer to replace in the first half, and early and late in
    // the second half.
    int early_stage = 0, middle_stage = 0, last_stage = 0;

    RECORD(UserTeamMemberChange, id, user_id, user_team_id, point_diff, early_stage, middle_stage, last_stage)
};

// A squad's planned changes of tactics for a particular goal difference.
struct UserTeamTacticChange : DataBasis {
    int id = 0, user_id = 0, user_team_id = 0;
    int point_diff = 0;                   // the player's goals minus the opponent's goals
    int early_stage = 0, last_stage = 0;  // IDs of the tactics to use early and late in the second half

    RECORD(UserTeamTacticChange, id, user_id, user_team_id, point_diff, early_stage, last_stage)
};

}  // namespace game
