#pragma once
#include <algorithm>

#include "game/net/ChampionshipRecords.h"
#include "sample/server/MatchSide.h"
#include "sample/server/MatchWishes.h"

namespace sample {

// A fixture as it was played, so that it can be seen again.
struct PlayedFixture : game::DataBasis {
    int match_id = 0;
    std::shared_ptr<MatchSide> home, away;
    std::shared_ptr<MatchWishes> wishes;

    RECORD(PlayedFixture, match_id, home, away, wishes)
};

// A season as one club lives it: its group, its tournament, and what it has been paid.
struct Campaign : game::DataBasis {
    int season = 0, division = 0;
    game::List<game::ChampionshipUser> members = game::Empty;  // of the group, the club itself first
    game::List<game::ChampionshipMatch> matches = game::Empty;
    game::List<game::ChampionshipUser> cup_members = game::Empty;
    game::List<game::ChampionshipTournament> cup = game::Empty;
    game::List<game::ChampionshipFootballerRecord> records = game::Empty;
    game::List<game::ChampionshipTeamOrder> orders = game::Empty;
    game::List<PlayedFixture> fixtures = game::Empty;  // the club's own
    int paid_matches = 0;
    bool is_league_paid = false, is_cup_paid = false;
    bool is_given_up = false;  // the player stayed away: nothing goes on until he enters again

    RECORD(Campaign, season, division, members, matches, cup_members, cup, records, orders, fixtures,
           paid_matches, is_league_paid, is_cup_paid, is_given_up)

    game::ChampionshipUser& Self() const { return *members[0]; }
    // The club has no part in the season that runs; how it went until then is told once that is over.
    bool IsLeft(int currentSeason) const { return is_given_up && season == currentSeason; }
    // Whether the club itself plays that match of the league or the cup.
    template <class Match>
    bool IsOwn(const Match& match) const {
        return match.championship_user_id_home == Self().id || match.championship_user_id_away == Self().id;
    }
    // Who enters too late for a match of the league has no place in it, nor in the cup.
    bool HasPlayed() const { return Self().win_num + Self().draw_num + Self().lose_num > 0; }
    bool IsLeagueOver() const {
        return std::ranges::all_of(matches, [](const auto& match) { return match->match_result != 0; });
    }
};

}  // namespace sample
