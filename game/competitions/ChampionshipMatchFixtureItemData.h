#pragma once
#include <optional>

#include "game/competitions/ChampionshipClub.h"
#include "game/competitions/ChampionshipMatchLists.h"
#include "game/core/DateTime.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/net/club/UserTeam.h"

namespace game {

// A match of the player's club as a row of the fixtures shows it, and what leads from it to its replay.
struct ChampionshipMatchFixtureItemData {
    using MatchType = MatchDeliveryData::ChampionshipMatchType;

    MatchType Type = MatchType::None;
    int MatchID = 0, SeasonID = 0;
    int OrderNo = 0;  // squads are named by it: the number of a group match, the round of the tournament
    std::string MatchName;
    std::optional<DateTime> kickofftime;  // in local time

    bool IsHome = false;       // the player's club
    bool IsOver = false;       // has a result
    bool IsCurrent = false;    // the first of the group league without one
    bool IsForfeited = false;  // decided without being played: there is nothing to see of it
    game::ResultType ResultType = game::ResultType::Win;
    int Homescore = 0, Awayscore = 0;
    ChampionshipClub Home, Away;
    int HomeOver = 0, AwayOver = 0;  // power of the entries
    int SquadNum = 0;                // the set named for this match; 0: none
    MatchReviewData Review;          // of the player's side

    const ChampionshipClub& Opponent() const { return IsHome ? Away : Home; }
    int OwnScore() const { return IsHome ? Homescore : Awayscore; }
    int OpponentScore() const { return IsHome ? Awayscore : Homescore; }

    std::shared_ptr<MatchDeliveryData> ToReplay() const;
};

// Makes the rows from the server's lists, in the order of their kick-off. A match whose opponent isn't known
// yet has none.
struct ChampionshipFixtureApiHelper {
    using Rows = std::vector<ChampionshipMatchFixtureItemData>;

    // squads: the player's for the championship.
    static Rows CsMatchDataToFixtureItem(const GroupMatchList& receivedata, int userteamid,
                                         const List<UserProfile>& userprofilelist,
                                         const List<UserTeam>& squads);
    static Rows CsMatchDataToFixtureItem(const TournamentMatchList& receivedata, int userteamid,
                                         const List<UserProfile>& userprofilelist,
                                         const List<UserTeam>& squads, int maxround);
};

}  // namespace game
