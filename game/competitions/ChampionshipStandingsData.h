#pragma once
#include "game/competitions/ChampionshipClub.h"
#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/net/ChampionshipMessages.h"

// Data for the rows of a group's standings and footballer rankings, created from the server's records.
namespace game {

// The fields that rows for clubs and rows for footballers have in common.
struct ChampionshipStandingsItemData {
    ChampionshipClub Club;
    bool IsMine = false;  // the club belongs to the player
};

// A club in the standings.
struct ChampionshipStandingsClubItemData : ChampionshipStandingsItemData {
    enum class CompareState { Keep, Up, Down };  // change in rank since the previous round
    // The zone of a rank: promotion (Upper), relegation (Lower) or neither (Middle). UpperBorder is the last
    // rank for promotion, LowerBorder the first rank for relegation.
    enum class BorderState { Upper, UpperBorder, Middle, LowerBorder, Lower };
    enum BorderNum { UpNum = 4, DownNum = 13 };  // last rank for promotion, first rank for relegation

    int Rank = 1;
    CompareState Compatestate = CompareState::Keep;
    BorderState Border = BorderState::Middle;
    int WinPoint = 0, MatchNum = 0, WinNum = 0, DrawNum = 0, LoseNum = 0;
    int GoalNum = 0, LostGoalNum = 0, DifferenceNum = 0;
};

// Converts the server's data about the clubs in a league group into rows of the standings.
struct ChampionshipStandingsClubAPIHelper {
    using Item = ChampionshipStandingsClubItemData;

    // Returns whether a rank is in the promotion or relegation zone. The top division has no promotion zone.
    // Division 1 is the lowest and has no relegation zone.
    static ChampionshipStandingsClubItemData::BorderState ZoneOf(int rank, int division, int topDivision);

    // Returns the clubs of the group, sorted by rank. Before the first ranking, all clubs are in first place.
    static std::vector<Item> CsStandingsDataToClubItem(
        const MessageGetGroupMemberList::MessageReceiveData& receiveData, const List<UserProfile>& profiles,
        int ownUserID);
};

// A footballer in a ranking or in a list of award winners.
struct ChampionshipStandingsFootballerItemData : ChampionshipStandingsItemData {
    int FootballerID = 0;  // ID in FootballerDatabase
    std::string FootballerName;
    int StarNum = 0;
    FootballerPositionType PosType = FootballerPositionType::None;
    int StandingNum = 0;  // rank in the list
    int PointNum = 0;     // number of goals or awards, depending on the ranking
    bool IsMVP = false, IsBestScorer = false, IsBestEleven = false;
};

// The footballer statistics of a league group: rankings by goals and by man-of-the-match awards and, when the
// group stage is over, the award winners.
struct ChampionshipStandingFootballerAPIHelper {
    using Item = ChampionshipStandingsFootballerItemData;
    using Records = List<ChampionshipFootballerRecord>;

    std::vector<Item> GoalDataList, MoMDataList;
    std::vector<Item> BestElevenDataList;    // the first one is the most valuable player
    std::vector<Item> TopScorerDataList;     // several footballers if tied
    std::vector<Item> MyClubFootballerList;  // award winners of the player's club, each listed once

    // Creates GoalDataList and MoMDataList from the server's reply.
    void RecieveDataToClientData(const MessageGetGroupRanking::MessageReceiveData& receiveData,
                                 const List<UserProfile>& profiles, int ownUserID);
    // Creates the lists of award winners from the server's reply.
    void RecieveResultDataToClientData(const MessageGetGroupResult::MessageReceiveData& receiveData,
                                       const List<UserProfile>& profiles, int ownUserID);

    // Returns the top nine footballers by the field `rankedField`, and all those tied with the ninth.
    // `records` must be sorted by this field in descending order.
    static std::vector<Item> RankFootballers(const Records& records,
                                             int ChampionshipFootballerRecord::*rankedField,
                                             const List<UserProfile>& profiles, int ownUserID);
};

}  // namespace game
