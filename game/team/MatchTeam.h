/*
 * Describes one squad as a flat record: its type, set, formation and tactic, ten numbered players,
 * a goalkeeper, seven bench players and four optional roles. A player's ID and position are tied
 * together only by the number in the field names, so user_footballer3_pos belongs to
 * user_footballer3_id. The goalkeeper and the bench have no position field.
 */
#pragma once
#include "game/net/DataBasis.h"

namespace game {

// The working copy of a squad while it is edited; what is sent to save it.
struct MatchTeam : DataBasis {
    List<Text> myPath = {"TEAM_NAME_UNIT_A", "TEAM_NAME_UNIT_B", "TEAM_NAME_UNIT_C"};
    int team_type = 0, team_set_id = 0, current_flag = 0;
    Text team_name;
    int formation_id = 0, tactic_id = 0;
    int user_footballer1_id = 0, user_footballer2_id = 0, user_footballer3_id = 0, user_footballer4_id = 0,
        user_footballer5_id = 0, user_footballer6_id = 0, user_footballer7_id = 0, user_footballer8_id = 0,
        user_footballer9_id = 0, user_footballer10_id = 0;
    int user_footballer_gk_id = 0;
    int user_footballer_bench1_id = 0, user_footballer_bench2_id = 0, user_footballer_bench3_id = 0,
        user_footballer_bench4_id = 0, user_footballer_bench5_id = 0, user_footballer_bench6_id = 0,
        user_footballer_bench7_id = 0;
    // Unlike the other player IDs, which start at 0, these can hold no value at all, so a reader
    // must choose a fallback before using one as a plain number.
    std::optional<int> user_footballer_ck_id, user_footballer_fk_id, user_footballer_pk_id,
        user_footballer_captain_id;
    int user_footballer1_pos = 0, user_footballer2_pos = 0, user_footballer3_pos = 0,
        user_footballer4_pos = 0, user_footballer5_pos = 0, user_footballer6_pos = 0,
        user_footballer7_pos = 0, user_footballer8_pos = 0, user_footballer9_pos = 0,
        user_footballer10_pos = 0;

    int id = 0;  // of the saved team; not sent

    // A new field has to be added to this list as well as declared above, otherwise the record
    // doesn't include it. Leaving id out is what keeps it from being sent.
    RECORD(MatchTeam, myPath, team_type, team_set_id, current_flag, team_name, formation_id, tactic_id,
           user_footballer1_id, user_footballer2_id, user_footballer3_id, user_footballer4_id,
           user_footballer5_id, user_footballer6_id, user_footballer7_id, user_footballer8_id,
           user_footballer9_id, user_footballer10_id, user_footballer_gk_id, user_footballer_bench1_id,
           user_footballer_bench2_id, user_footballer_bench3_id, user_footballer_bench4_id,
           user_footballer_bench5_id, user_footballer_bench6_id, user_footballer_bench7_id,
           user_footballer_ck_id, user_footballer_fk_id, user_footballer_pk_id, user_footballer_captain_id,
           user_footballer1_pos, user_footballer2_pos, user_footballer3_pos, user_footballer4_pos,
           user_footballer5_pos, user_footballer6_pos, user_footballer7_pos, user_footballer8_pos,
           user_footballer9_pos, user_footballer10_pos)
};

}  // namespace game
