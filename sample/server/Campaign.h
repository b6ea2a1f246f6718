#pragma once
#include <algorithm>

#include "game/net/ChampionshipRecords.h"
#include "sample/server/MatchOverrides.h"
#include "sample/server/MatchSide.h"

namespace sample {

// The data needed to replay one of the club's past matches with the same result. `wishes` contains the events
// and the result that a tester had chosen in advance, if any.
struct PlayedFixture : game::DataBasis {
    int match_id = 0;
    std::shared_ptr<MatchSide> home, away;
    std::shared_ptr<MatchOverrides> wishes;

    RECORD(PlayedFixture, match_id, home, away, wishes)
};

// One club's season in the championship: its league group, its cup, and which rewards it has received.
struct Campaign : game::DataBasis {
    int season = 0, division = 0;
    game::List<game::ChampionshipUser> members = game::Empty;   // clubs of the league group, this club first
    game::List<game::ChampionshipMatch> matches = game::Empty;  // of the whole league group
    game::List<game::ChampionshipUser> cup_members = game::Empty;  // clubs in the cup, this club first
    game::List<game::ChampionshipTournament> cup = game::Empty;    // matches of the cup
    game::List<game::ChampionshipFootballerRecord> records = game::Empty;  // statistics of the league group
    // The sum of the match ratings in each of these records, in tenths, by the record's id. The records only
    // contain rounded averages.
    game::Dictionary<int, int> rating_sums = game::Empty;
    game::List<game::ChampionshipTeamOrder> orders = game::Empty;  // the squads chosen for single matches
    game::List<PlayedFixture> fixtures = game::Empty;              // this club's matches that were played
    int paid_matches = 0;  // number of league matches the club was rewarded for
    bool is_league_paid = false, is_cup_paid = false;
    // True if the club was withdrawn from the season because its player was absent for too long. No matches
    // are simulated until the player rejoins the season.
    bool is_given_up = false;

    RECORD(Campaign, season, division, members, matches, cup_members, cup, records, rating_sums, orders,
           fixtures, paid_matches, is_league_paid, is_cup_paid, is_given_up)

    game::ChampionshipUser& Self() const { return *members[0]; }
    // Returns true if the club was withdrawn from the current season. The server then hides the club's
    // participation from the client until the season is over.
    bool HasDroppedOut(int currentSeason) const { return is_given_up && season == currentSeason; }
    // Returns true if one of the two opponents in `match` is the club of this campaign. `match` is a league
    // or cup match.
    template <class Match>
    bool IsOwn(const Match& match) const {
        return match.championship_user_id_home == Self().id || match.championship_user_id_away == Self().id;
    }
    // Returns false if the club joined the season too late to play any league match. It then has no rank and
    // doesn't take part in the cup.
    bool HasPlayed() const { return Self().win_num + Self().draw_num + Self().lose_num > 0; }
    bool IsLeagueOver() const {
        return std::ranges::all_of(matches, [](const auto& match) { return match->match_result != 0; });
    }
};

}  // namespace sample
