#pragma once
#include <random>

#include "game/net/MatchRecords.h"
#include "sample/server/MatchOverrides.h"
#include "sample/server/MatchReview.h"
#include "sample/server/MatchSide.h"

namespace sample {

// A simulated match with everything that the client needs to show it.
struct PlayedMatch {
    game::List<game::MatchApiReceiveData::UserHalfGameResult> half_game_results = game::Empty;
    game::List<game::MatchApiReceiveData::UserGameScene> key_scenes = game::Empty;
    game::List<game::UserGameAccidentPhase> accident_scenes = game::Empty;
    game::List<game::UserGameSpecialPhase> special_scenes = game::Empty;
    game::List<game::UserGameActionTurn> action_scenes = game::Empty;
    std::shared_ptr<game::UserGameFinalizePhase> finalize_scene;
    std::shared_ptr<game::MatchTeamData> home_match_team, away_match_team;
    PlayerResults home_players = game::Empty, away_players = game::Empty;
    int bestFootballer = 0;  // id of the man of the match
    bool isBestInHomeTeam = false;
    MatchReview homeReview, awayReview;

    int HomeGoals() const { return half_game_results.back()->home_team_score; }
    int AwayGoals() const { return half_game_results.back()->away_team_score; }

    // Copies the match into `reply`, whose fields have the same names.
    template <class Reply>
    void CopyTo(Reply& reply) const {
        reply.half_game_results = half_game_results;
        reply.key_scenes = key_scenes;
        reply.accident_scenes = accident_scenes;
        reply.special_scenes = special_scenes;
        reply.action_scenes = action_scenes;
        if constexpr (requires { reply.finalize_scene; }) reply.finalize_scene = finalize_scene;
        reply.home_match_team = home_match_team;
        reply.away_match_team = away_match_team;
        reply.home_players = home_players;
        reply.away_players = away_players;
    }
};

struct MatchOptions {
    int id = 0;
    bool isCup = false;
    MatchOverrides overrides = {};
};

// Simulates a match. The result depends on the line-ups, the footballers' current form, and both squads'
// plans for substitutions and tactics. One additional attack decides a tied cup match.
PlayedMatch PlayMatch(const MatchSide& home, const MatchSide& away, const MatchOptions& options,
                      std::mt19937& random);

}  // namespace sample
