#pragma once
#include "game/competitions/ChampionshipClub.h"
#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/net/ChampionshipMessages.h"

// Data for the rows of a group's tables, created from server records. Independent of the UI.
namespace game {

struct ChampionshipStandingsItemData {
    ChampionshipClub Club;
    bool IsMine = false;
};

struct ChampionshipStandingsClubItemData : ChampionshipStandingsItemData {
    enum class CompareState { Keep, Up, Down };  // compared with the previous round
    // Promotion and relegation zones
    enum class BorderState { Upper, UpperBorder, Middle, LowerBorder, Lower };
    enum BorderNum { UpNum = 4, DownNum = 13 };

    int Rank = 1;
    CompareState Compatestate = CompareState::Keep;
    BorderState Border = BorderState::Middle;
    int WinPoint = 0, MatchNum = 0, WinNum = 0, DrawNum = 0, LoseNum = 0;
    int GoalNum = 0, LostGoalNum = 0, DifferenceNum = 0;
};

struct ChampionshipStandingsClubAPIHelper {
    using Item = ChampionshipStandingsClubItemData;

    // Returns the promotion or relegation zone of a rank. There is no promotion from the top division, and no
    // relegation from the lowest division with a table.
    static ChampionshipStandingsClubItemData::BorderState ZoneOf(int place, int division, int topDivision);

    // Returns the clubs sorted by rank. Before the first ranking, all clubs are in first place.
    static std::vector<Item> CsStandingsDataToClubItem(
        const MessageGetGroupMemberList::MessageReceiveData& receiveData, const List<UserProfile>& profiles,
        int ownUserID);
};

struct ChampionshipStandingsFootballerItemData : ChampionshipStandingsItemData {
    int FootballerID = 0;  // card ID in the master table
    std::string FootballerName;
    int StarNum = 0;
    FootballerPositionType PosType = FootballerPositionType::None;
    int StandingNum = 0, PointNum = 0;  // rank; number of goals or awards
    bool IsMVP = false, IsBestScorer = false, IsBestEleven = false;
};

// The footballers in a group's tables: rankings during the league, awards after it.
struct ChampionshipStandingFootballerAPIHelper {
    using Item = ChampionshipStandingsFootballerItemData;
    using Records = List<ChampionshipFootballerRecord>;

    std::vector<Item> GoalDataList, MoMDataList;
    std::vector<Item> BestElevenDataList;    // most valuable player first
    std::vector<Item> TopScorerDataList;     // several if tied
    std::vector<Item> MyClubFootballerList;  // the player's footballers with an award, each once

    void RecieveDataToClientData(const MessageGetGroupRanking::MessageReceiveData& receiveData,
                                 const List<UserProfile>& profiles, int ownUserID);
    void RecieveResultDataToClientData(const MessageGetGroupResult::MessageReceiveData& receiveData,
                                       const List<UserProfile>& profiles, int ownUserID);

    // Returns the first nine footballers and all those tied with the ninth. `records` must be in descending
    // order.
    static std::vector<Item> RankFootballers(const Records& records,
                                             int ChampionshipFootballerRecord::*number,
                                             const List<UserProfile>& profiles, int ownUserID);
};

}  // namespace game
