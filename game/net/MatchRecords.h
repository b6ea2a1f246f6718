#pragma once
#include "game/net/PlayerRecords.h"
#include "game/net/club/ChallengeTeams.h"

// Records of a match that the server has simulated: result, score, scenes, line-ups and statistics.
// Footballers are identified by MatchFootballer::id. game_progress is 1 for the first half, 2 for the second,
// and 3 for the additional attack that decides a tied tournament match. is_home and is_home_turn are 1 for
// the home side.
namespace game {

// The line-up of one side in a match.
struct MatchTeamData : DataBasis {
    enum class TeamType { UserTeam = 1, CPUTeam = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(TeamType, UserTeam, CPUTeam)

    TeamType team_type = {};
    int match_footballer_id_1 = 0, match_footballer_id_2 = 0, match_footballer_id_3 = 0,
        match_footballer_id_4 = 0, match_footballer_id_5 = 0, match_footballer_id_6 = 0,
        match_footballer_id_7 = 0, match_footballer_id_8 = 0, match_footballer_id_9 = 0,
        match_footballer_id_10 = 0;
    int match_footballer_id_gk = 0;
    int match_footballer_id_bench_1 = 0, match_footballer_id_bench_2 = 0, match_footballer_id_bench_3 = 0,
        match_footballer_id_bench_4 = 0, match_footballer_id_bench_5 = 0, match_footballer_id_bench_6 = 0,
        match_footballer_id_bench_7 = 0;
    std::optional<int> match_footballer_ck_id, match_footballer_fk_id, match_footballer_pk_id,
        match_footballer_captain_id;
    int match_footballer_pos_1 = 0, match_footballer_pos_2 = 0, match_footballer_pos_3 = 0,
        match_footballer_pos_4 = 0, match_footballer_pos_5 = 0, match_footballer_pos_6 = 0,
        match_footballer_pos_7 = 0, match_footballer_pos_8 = 0, match_footballer_pos_9 = 0,
        match_footballer_pos_10 = 0;

    // FootballerId returns the MatchFootballer::id for a slot of the squad, and Cell the formation grid cell
    // for a slot of an outfield player. TeamMembers defines the order of the slots.
    int& FootballerId(int slot);
    int& Cell(int fieldSlot);

    RECORD(MatchTeamData, team_type, match_footballer_id_1, match_footballer_id_2, match_footballer_id_3,
           match_footballer_id_4, match_footballer_id_5, match_footballer_id_6, match_footballer_id_7,
           match_footballer_id_8, match_footballer_id_9, match_footballer_id_10, match_footballer_id_gk,
           match_footballer_id_bench_1, match_footballer_id_bench_2, match_footballer_id_bench_3,
           match_footballer_id_bench_4, match_footballer_id_bench_5, match_footballer_id_bench_6,
           match_footballer_id_bench_7, match_footballer_ck_id, match_footballer_fk_id,
           match_footballer_pk_id, match_footballer_captain_id, match_footballer_pos_1,
           match_footballer_pos_2, match_footballer_pos_3, match_footballer_pos_4, match_footballer_pos_5,
           match_footballer_pos_6, match_footballer_pos_7, match_footballer_pos_8, match_footballer_pos_9,
           match_footballer_pos_10)
};

// A foul with the resulting card and set piece, or a corner.
struct UserGameAccidentPhase : DataBasis {
    int id = 0, match_id = 0, game_progress = 0, turn = 0, is_home = 0;
    int foul_footballer_id = 0;
    int intcard_type = 0;
    int is_workout = 0;                 // 1 if the footballer who committed the foul was sent off
    int changed_in_keeper_id = 0;       // substitute for a goalkeeper who was sent off
    int changed_out_footballer_id = 0;  // footballer replaced by changed_in_keeper_id
    int set_play_type = 0;
    int shooter_id = 0;
    float shooter_base_power = 0, shooter_buff_power = 0;
    int keeper_id = 0;
    float keeper_base_power = 0, keeper_buff_power = 0;
    int injured_footballer_id = 0;  // the footballer who was fouled
    int is_injured = 0;
    int foul_highlight_id = 0, freekick_highlight_id = 0;

    RECORD(UserGameAccidentPhase, id, match_id, game_progress, turn, is_home, foul_footballer_id,
           intcard_type, is_workout, changed_in_keeper_id, changed_out_footballer_id, set_play_type,
           shooter_id, shooter_base_power, shooter_buff_power, keeper_id, keeper_base_power,
           keeper_buff_power, injured_footballer_id, is_injured, foul_highlight_id, freekick_highlight_id)
};

// A substitution or a change of tactics.
struct UserGameActionTurn : DataBasis {
    int id = 0, match_id = 0, game_progress = 0, turn = 0, is_home = 0;
    int in_footballer_id = 0, out_footballer_id = 0;
    int from_tactic_id = 0, to_tactic_id = 0;

    RECORD(UserGameActionTurn, id, match_id, game_progress, turn, is_home, in_footballer_id,
           out_footballer_id, from_tactic_id, to_tactic_id)
};

// The attack after full time that decides a tied tournament match. It always ends with a goal.
struct UserGameFinalizePhase : DataBasis {
    int id = 0, user_match_status_id = 0, game_progress = 0, turn = 0, is_home = 0;
    int shooter_id = 0, keeper_id = 0;
    int highlight_id = 0;
    int attacker_mob_footballer_id1 = 0, attacker_mob_footballer_id2 = 0, attacker_mob_footballer_id3 = 0,
        attacker_mob_footballer_id4 = 0, attacker_mob_footballer_id5 = 0;
    int defender_mob_footballer_id1 = 0, defender_mob_footballer_id2 = 0, defender_mob_footballer_id3 = 0,
        defender_mob_footballer_id4 = 0, defender_mob_footballer_id5 = 0;

    RECORD(UserGameFinalizePhase, id, user_match_status_id, game_progress, turn, is_home, shooter_id,
           keeper_id, highlight_id, attacker_mob_footballer_id1, attacker_mob_footballer_id2,
           attacker_mob_footballer_id3, attacker_mob_footballer_id4, attacker_mob_footballer_id5,
           defender_mob_footballer_id1, defender_mob_footballer_id2, defender_mob_footballer_id3,
           defender_mob_footballer_id4, defender_mob_footballer_id5)
};

// A turn in which a footballer uses a special skill.
struct UserGameSpecialPhase : DataBasis {
    int id = 0, match_id = 0, game_progress = 0, turn = 0, is_home = 0;
    int skill_id = 0, special_skill_id = 0;
    int is_home_team_performed = 0;
    int attacker_mob_footballer_id1 = 0, attacker_mob_footballer_id2 = 0, attacker_mob_footballer_id3 = 0,
        attacker_mob_footballer_id4 = 0, attacker_mob_footballer_id5 = 0;
    int defender_mob_footballer_id1 = 0, defender_mob_footballer_id2 = 0, defender_mob_footballer_id3 = 0,
        defender_mob_footballer_id4 = 0, defender_mob_footballer_id5 = 0;
    int keeper_id = 0;

    RECORD(UserGameSpecialPhase, id, match_id, game_progress, turn, is_home, skill_id, special_skill_id,
           is_home_team_performed, attacker_mob_footballer_id1, attacker_mob_footballer_id2,
           attacker_mob_footballer_id3, attacker_mob_footballer_id4, attacker_mob_footballer_id5,
           defender_mob_footballer_id1, defender_mob_footballer_id2, defender_mob_footballer_id3,
           defender_mob_footballer_id4, defender_mob_footballer_id5, keeper_id)
};

namespace MatchApiReceiveData {

struct MatchFootballer : DataBasis {
    int id = 0;             // line-up ID, unique within the match
    int footballer_id = 0;  // ID in the table m_footballer
    int level = 0;

    RECORD(MatchFootballer, id, footballer_id, level)
};

// A footballer's statistics in the match.
struct UserFootballeGameResult : DataBasis {
    std::shared_ptr<MatchFootballer> user_footballer;
    int shoot_count = 0, foul_count = 0, yellow_card_count = 0;
    int is_red_card = 0, is_injured = 0;
    float rating = 0;
    int scene_count = 0;
    int is_mom = 0;           // 1 if the footballer is the man of the match
    int is_participated = 0;  // 1 if the footballer was on the pitch
    int changed_from_user_footballer_id = 0;

    RECORD(UserFootballeGameResult, user_footballer, shoot_count, foul_count, yellow_card_count, is_red_card,
           is_injured, rating, scene_count, is_mom, is_participated, changed_from_user_footballer_id)
};

// The match result from the player's point of view, with the post-match review.
struct UserMatchResult : DataBasis {
    int id = 0, user_match_status_id = 0;
    int match_type = 0;
    int user_id = 0, opponent_user_id = 0;
    int is_home = 0;
    int match_result = 0;
    int user_score = 0, opponent_user_score = 0;
    int is_mom_home_team = 0, mon_user_footballer_id = 0;
    int reward_id = 0;
    Text result_text_key = Empty, good_text_key = Empty, bad_text_key = Empty;
    int good_footballer_id = 0, bad_footballer_id = 0;

    RECORD(UserMatchResult, id, user_match_status_id, match_type, user_id, opponent_user_id, is_home,
           match_result, user_score, opponent_user_score, is_mom_home_team, mon_user_footballer_id, reward_id,
           result_text_key, good_text_key, bad_text_key, good_footballer_id, bad_footballer_id)
};

// The score and each side's possession at the end of a half. Possession (control_power) ranges from 0 to 1.
struct UserHalfGameResult : DataBasis {
    int user_match_status_id = 0, game_progress = 0;
    float home_team_control_power = 0, away_team_control_power = 0;
    int home_team_score = 0, away_team_score = 0;
    int home_team_skill_performed_count = 0, away_team_skill_performed_count = 0;

    RECORD(UserHalfGameResult, user_match_status_id, game_progress, home_team_control_power,
           away_team_control_power, home_team_score, away_team_score, home_team_skill_performed_count,
           away_team_skill_performed_count)
};

// An attack in the simulated match. Contains the power and skills of the footballers who decide its outcome,
// and the IDs of the other footballers in the scene. An ID is 0 if there is no such footballer.
struct UserGameScene : DataBasis {
    std::optional<int> user_match_status_id = 0;
    int game_progress = 0, turn = 0;
    int highlight_pickup_id = 0;
    int is_home_turn = 0;
    int attacker_footballer_id = 0;
    float attacker_base_power = 0, attacker_buff_power = 0;
    int attacker_skill_id = 0;
    int blocker_footballer_id = 0, defender_footballer_id = 0;
    int shooter_skill_id = 0, keeper_skill_id = 0;
    int keeper_footballer_id = 0;
    float defender_base_power = 0, defender_buff_power = 0;
    int defender_skill_id = 0;
    int shooter_footballer_id = 0;
    float shooter_base_power = 0, shooter_buff_power = 0;
    float keeper_base_power = 0, keeper_buff_power = 0;
    int scene_attacker_footballer1_id = 0, scene_attacker_footballer2_id = 0,
        scene_attacker_footballer3_id = 0, scene_attacker_footballer4_id = 0,
        scene_attacker_footballer5_id = 0;
    int attacker_mob_footballer1_id = 0, attacker_mob_footballer2_id = 0, attacker_mob_footballer3_id = 0,
        attacker_mob_footballer4_id = 0, attacker_mob_footballer5_id = 0, attacker_mob_footballer6_id = 0,
        attacker_mob_footballer7_id = 0, attacker_mob_footballer8_id = 0;
    int scene_defender_footballer1_id = 0, scene_defender_footballer2_id = 0,
        scene_defender_footballer3_id = 0, scene_defender_footballer4_id = 0,
        scene_defender_footballer5_id = 0;
    int defender_mob_footballer1_id = 0, defender_mob_footballer2_id = 0, defender_mob_footballer3_id = 0,
        defender_mob_footballer4_id = 0, defender_mob_footballer5_id = 0, defender_mob_footballer6_id = 0,
        defender_mob_footballer7_id = 0;

    RECORD(UserGameScene, user_match_status_id, game_progress, turn, highlight_pickup_id, is_home_turn,
           attacker_footballer_id, attacker_base_power, attacker_buff_power, attacker_skill_id,
           blocker_footballer_id, defender_footballer_id, shooter_skill_id, keeper_skill_id,
           keeper_footballer_id, defender_base_power, defender_buff_power, defender_skill_id,
           shooter_footballer_id, shooter_base_power, shooter_buff_power, keeper_base_power,
           keeper_buff_power, scene_attacker_footballer1_id, scene_attacker_footballer2_id,
           scene_attacker_footballer3_id, scene_attacker_footballer4_id, scene_attacker_footballer5_id,
           attacker_mob_footballer1_id, attacker_mob_footballer2_id, attacker_mob_footballer3_id,
           attacker_mob_footballer4_id, attacker_mob_footballer5_id, attacker_mob_footballer6_id,
           attacker_mob_footballer7_id, attacker_mob_footballer8_id, scene_defender_footballer1_id,
           scene_defender_footballer2_id, scene_defender_footballer3_id, scene_defender_footballer4_id,
           scene_defender_footballer5_id, defender_mob_footballer1_id, defender_mob_footballer2_id,
           defender_mob_footballer3_id, defender_mob_footballer4_id, defender_mob_footballer5_id,
           defender_mob_footballer6_id, defender_mob_footballer7_id)
};

}  // namespace MatchApiReceiveData

}  // namespace game
