#pragma once
#include <optional>

#include "game/competitions/ChampionshipClub.h"
#include "game/competitions/ChampionshipMatchLists.h"
#include "game/core/DateTime.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/net/club/UserTeam.h"

namespace game {

// A match of the player's club, as shown in the list of fixtures.
struct ChampionshipMatchFixtureItemData {
    using MatchType = MatchDeliveryData::ChampionshipMatchType;

    MatchType Type = MatchType::None;
    int MatchID = 0, SeasonID = 0;
    int OrderNo = 0;  // key for squad selection: number of the group match, or round of the tournament
    std::string MatchName;
    std::optional<DateTime> kickofftime;  // in local time

    bool IsHome = false;       // the player's club is the home team
    bool IsOver = false;       // has a result
    bool IsCurrent = false;    // next match of the group league
    bool IsForfeited = false;  // decided without being played; has no review or replay
    game::ResultType ResultType = game::ResultType::Win;
    int Homescore = 0, Awayscore = 0;
    ChampionshipClub Home, Away;
    int HomeOver = 0, AwayOver = 0;  // power of both clubs
    int SquadNum = 0;                // squad set selected for this match; 0: none
    MatchReviewData Review;          // from the perspective of the player's club

    const ChampionshipClub& Opponent() const { return IsHome ? Away : Home; }
    int OwnScore() const { return IsHome ? Homescore : Awayscore; }
    int OpponentScore() const { return IsHome ? Awayscore : Homescore; }

    std::shared_ptr<MatchDeliveryData> ToReplay() const;
};

// Creates the rows from the server's match lists, sorted by kick-off time. Matches without a known opponent
// are omitted.
struct ChampionshipFixtureApiHelper {
    using Rows = std::vector<ChampionshipMatchFixtureItemData>;

    // `squads` contains the player's championship squads.
    static Rows CsMatchDataToFixtureItem(const GroupMatchList& receivedata, int userteamid,
                                         const List<UserProfile>& userprofilelist,
                                         const List<UserTeam>& squads);
    static Rows CsMatchDataToFixtureItem(const TournamentMatchList& receivedata, int userteamid,
                                         const List<UserProfile>& userprofilelist,
                                         const List<UserTeam>& squads, int maxround);
};

}  // namespace game
