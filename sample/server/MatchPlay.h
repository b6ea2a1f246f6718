#pragma once
#include <array>
#include <random>
#include <vector>

#include "game/masterdata/footballer/FootballerAbilityType.h"
#include "game/net/MatchRecords.h"
#include "sample/server/Club.h"

namespace sample {

// A squad as a match needs it: 18 members in the order of its slots (field players, keeper, bench). Free
// places have the number 0.
struct MatchSide {
    struct Member {
        int id = 0, card = 0, level = 0, cell = 0;
        std::array<float, 15> abilities = {};  // by FootballerAbilityType

        float Ability(game::FootballerAbilityType type) const { return abilities[static_cast<int>(type)]; }
    };

    game::MatchTeamData::TeamType type = game::MatchTeamData::TeamType::UserTeam;
    std::vector<Member> members;
    int captain = 0, setPieces = 0, tactic = 3;

    float Strength() const;  // of the first eleven
};
MatchSide SideOf(const Club& club, const game::UserTeam& team);
MatchSide SideOf(const game::MasterChallengeTeam& team,
                 const game::List<game::MasterChallengeFootballer>& footballers);

// Goals by half.
struct Goals {
    int home[2] = {}, away[2] = {};

    int Home() const { return home[0] + home[1]; }
    int Away() const { return away[0] + away[1]; }
};
Goals DrawGoals(const MatchSide& home, const MatchSide& away, std::mt19937& random);
// A known result, spread over the halves.
Goals SpreadGoals(int home, int away, std::mt19937& random);

// A match as the client plays it back.
struct PlayedMatch {
    Goals goals;
    game::List<game::MatchApiReceiveData::UserHalfGameResult> half_game_results = game::Empty;
    game::List<game::MatchApiReceiveData::UserGameScene> key_scenes = game::Empty;
    game::List<game::UserGameAccidentPhase> accident_scenes = game::Empty;
    game::List<game::UserGameSpecialPhase> special_scenes = game::Empty;
    game::List<game::UserGameActionTurn> action_scenes = game::Empty;
    std::shared_ptr<game::MatchTeamData> home_match_team, away_match_team;
    game::List<game::MatchApiReceiveData::UserFootballeGameResult> home_players = game::Empty,
                                                                   away_players = game::Empty;
    std::vector<int> scorers;  // a footballer for each goal
    int bestFootballer = 0;
    bool isBestAtHome = false;

    // Copies everything into a reply, whose fields have the same names.
    template <class Reply>
    void CopyTo(Reply& reply) const {
        reply.half_game_results = half_game_results;
        reply.key_scenes = key_scenes;
        reply.accident_scenes = accident_scenes;
        reply.special_scenes = special_scenes;
        reply.action_scenes = action_scenes;
        reply.home_match_team = home_match_team;
        reply.away_match_team = away_match_team;
        reply.home_players = home_players;
        reply.away_players = away_players;
    }
};

// Makes the scenes that lead to these goals, with duels that their powers decide.
PlayedMatch PlayMatch(const MatchSide& home, const MatchSide& away, const Goals& goals, int statusId,
                      std::mt19937& random);

}  // namespace sample
