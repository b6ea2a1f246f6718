#pragma once
#include <optional>

#include "game/competitions/ChampionshipClub.h"
#include "game/competitions/ChampionshipMatchLists.h"
#include "game/core/DateTime.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/net/club/UserTeam.h"

namespace game {

// A match of the player's club, as displayed in the fixture list.
struct ChampionshipMatchFixtureItemData {
    using MatchType = MatchDeliveryData::ChampionshipMatchType;

    MatchType Type = MatchType::None;
    int MatchID = 0, SeasonID = 0;
    // The match number in the group stage, or the round of the tournament. Sent to the server when the player
    // selects a squad for the match.
    int OrderNo = 0;
    std::string MatchName;
    std::optional<DateTime> kickofftime;  // in local time

    bool IsHome = false;       // the player's club is the home team
    bool IsOver = false;       // the match has a result
    bool IsCurrent = false;    // the club's next match in the group stage
    bool IsForfeited = false;  // decided without being played, so there is no review or replay
    game::ResultType ResultType = game::ResultType::Win;
    int Homescore = 0, Awayscore = 0;
    ChampionshipClub Home, Away;
    int HomeOver = 0, AwayOver = 0;  // the clubs' overall power
    int SquadNum = 0;                // number of the squad that plays this match, from 1; 0: none selected
    MatchReviewData Review;          // written from the perspective of the player's club

    const ChampionshipClub& Opponent() const { return IsHome ? Away : Home; }
    int OwnScore() const { return IsHome ? Homescore : Awayscore; }
    int OpponentScore() const { return IsHome ? Awayscore : Homescore; }

    // Returns the match as displayed in the fixture list (see ChampionshipClub::AsListed).
    ChampionshipMatchFixtureItemData AsListed() const;

    std::shared_ptr<MatchDeliveryData> ToReplay() const;
};

// Creates the rows of the fixture list from the server's match lists. The rows are sorted by `OrderNo`.
// Matches whose opponent isn't known yet are omitted.
struct ChampionshipFixtureApiHelper {
    using Rows = std::vector<ChampionshipMatchFixtureItemData>;

    // `squads` must contain the player's championship squads. They determine SquadNum, the squad that plays
    // the match.
    static Rows CsMatchDataToFixtureItem(const GroupMatchList& receivedata, int userteamid,
                                         const List<UserProfile>& userprofilelist,
                                         const List<UserTeam>& squads);
    static Rows CsMatchDataToFixtureItem(const TournamentMatchList& receivedata, int userteamid,
                                         const List<UserProfile>& userprofilelist,
                                         const List<UserTeam>& squads, int maxround);
};

}  // namespace game
