#pragma once
#include "game/net/PlayerRecords.h"

// Records of championship seasons, the clubs entered in them, their fixtures and results.
namespace game {

struct ChampionshipSeason : DataBasis {
    int id = 0, championship_id = 0, previous_id = 0, season_no = 0, sequence_id = 0, sequence_state = 0;
    Text season_end_dt;
    int division_1_group_num = 0, division_2_group_num = 0, division_3_group_num = 0,
        division_4_group_num = 0;
    int tournament_round = 0;

    RECORD(ChampionshipSeason, id, championship_id, previous_id, season_no, sequence_id, sequence_state,
           season_end_dt, division_1_group_num, division_2_group_num, division_3_group_num,
           division_4_group_num, tournament_round)
};

// A club's entry in a championship season, with its results and ranking.
struct ChampionshipUser : DataBasis {
    enum class TeamType { UserData = 0, CPUData = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(TeamType, UserData, CPUData)

    int id = 0, championship_season_id = 0, championship_group_id = 0;
    TeamType type = TeamType::UserData;
    int user_id = 0, challenge_team_id = 0;
    int member_no = 0, division_rank = 0;
    int win_num = 0, lose_num = 0, draw_num = 0;
    int group_point = 0, goal_num = 0, goal_difference = 0;
    int group_ranking = 0, previous_group_ranking = 0;
    int tournament_match_no = 0, tournament_ranking = 0;
    int next_division = 0, prize_received_state = 0, ovr = 0;

    RECORD(ChampionshipUser, id, championship_season_id, championship_group_id, type, user_id,
           challenge_team_id, member_no, division_rank, win_num, lose_num, draw_num, group_point, goal_num,
           goal_difference, group_ranking, previous_group_ranking, tournament_match_no, tournament_ranking,
           next_division, prize_received_state, ovr)
};

struct ChampionshipGroup : DataBasis {
    int id = 0, championship_season_id = 0, division_rank = 0, group_no = 0, cpu_count = 0, sequence = 0;

    RECORD(ChampionshipGroup, id, championship_season_id, division_rank, group_no, cpu_count, sequence)
};

// A match of the group league. Each club gets its own short review of the match: a comment on the result, and
// the best and worst footballer.
struct ChampionshipMatch : DataBasis {
    int id = 0, championship_season_id = 0, championship_group_id = 0, match_no = 0;
    int championship_user_id_home = 0, championship_user_id_away = 0;
    int match_result = 0;  // 0: not played yet, 1: home win, 2: away win, 3: draw
    int is_forfeited = 0, home_score = 0, away_score = 0;
    Text home_result_text_key, home_good_text_key, home_bad_text_key;
    int home_good_footballer_id = 0, home_bad_footballer_id = 0;
    Text away_result_text_key, away_good_text_key, away_bad_text_key;
    int away_good_footballer_id = 0, away_bad_footballer_id = 0;
    int ovr_away = 0, ovr_home = 0;

    RECORD(ChampionshipMatch, id, championship_season_id, championship_group_id, match_no,
           championship_user_id_home, championship_user_id_away, match_result, is_forfeited, home_score,
           away_score, home_result_text_key, home_good_text_key, home_bad_text_key, home_good_footballer_id,
           home_bad_footballer_id, away_result_text_key, away_good_text_key, away_bad_text_key,
           away_good_footballer_id, away_bad_footballer_id, ovr_away, ovr_home)
};

// A match of the knockout tournament.
struct ChampionshipTournament : DataBasis {
    int id = 0, championship_season_id = 0, division_rank = 0, group_ranking = 0, match_no = 0, round = 0;
    int championship_user_id_home = 0, championship_user_id_away = 0;
    int match_result = 0;  // 0: not played yet, 1: home win, 2: away win, 3: draw
    int home_score = 0, away_score = 0;
    Text home_result_text_key, home_good_text_key, home_bad_text_key;
    int home_good_footballer_id = 0, home_bad_footballer_id = 0;
    Text away_result_text_key, away_good_text_key, away_bad_text_key;
    int away_good_footballer_id = 0, away_bad_footballer_id = 0;
    int ovr_away = 0, ovr_home = 0;

    RECORD(ChampionshipTournament, id, championship_season_id, division_rank, group_ranking, match_no, round,
           championship_user_id_home, championship_user_id_away, match_result, home_score, away_score,
           home_result_text_key, home_good_text_key, home_bad_text_key, home_good_footballer_id,
           home_bad_footballer_id, away_result_text_key, away_good_text_key, away_bad_text_key,
           away_good_footballer_id, away_bad_footballer_id, ovr_away, ovr_home)
};

// The squad that a club has selected for a championship match.
struct ChampionshipTeamOrder : DataBasis {
    int id = 0, championship_season_id = 0, championship_user_id = 0;
    int type = 0;  // 1: group league, 2: tournament
    int match_no = 0, user_team_id = 0;

    RECORD(ChampionshipTeamOrder, id, championship_season_id, championship_user_id, type, match_no,
           user_team_id)
};

// A footballer's statistics in one championship season.
struct ChampionshipFootballerRecord : DataBasis {
    int id = 0, championship_group_id = 0, championship_user_id = 0, user_id = 0;
    int user_footballer_id = 0, footballer_id = 0, base_position = 0;
    int match_count = 0, goal_count = 0, mom_count = 0, foul_count = 0, rate = 0;
    int is_mvp = 0, is_best_scorer = 0, best_eleven_no = 0;

    RECORD(ChampionshipFootballerRecord, id, championship_group_id, championship_user_id, user_id,
           user_footballer_id, footballer_id, base_position, match_count, goal_count, mom_count, foul_count,
           rate, is_mvp, is_best_scorer, best_eleven_no)
};

struct ChampionshipMatchReward : DataBasis {
    int championship_season_id = 0, division_rank = 0, win = 0, lose = 0, draw = 0;

    RECORD(ChampionshipMatchReward, championship_season_id, division_rank, win, lose, draw)
};

// A club's result in one championship season.
struct ChampionshipProfile : DataBasis {
    int championship_season_id = 0, division_rank = 0;
    int win_num = 0, lose_num = 0, draw_num = 0, goal_num = 0, goal_difference = 0;
    std::optional<int> group_ranking, tournament_ranking;

    RECORD(ChampionshipProfile, championship_season_id, division_rank, win_num, lose_num, draw_num, goal_num,
           goal_difference, group_ranking, tournament_ranking)
};

// The rewards for a finished championship season, which are sent to the present box.
struct ResultReward : DataBasis {
    int championship_season_id = 0;
    int is_received_group_league = 0, is_received_tournament = 0;  // 1 if the reward has been received
    List<RewardMasterData> user_presents_group_league, user_presents_tournament;

    RECORD(ResultReward, championship_season_id, is_received_group_league, is_received_tournament,
           user_presents_group_league, user_presents_tournament)
};

}  // namespace game
