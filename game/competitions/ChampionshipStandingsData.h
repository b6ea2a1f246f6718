#pragma once
#include "game/competitions/ChampionshipClub.h"
#include "game/masterdata/footballer/FootballerPositionType.h"
#include "game/net/ChampionshipMessages.h"

// The lines of a group's tables, made from the server's records. Free of screens.
namespace game {

struct ChampionshipStandingsItemData {
    ChampionshipClub Club;
    bool IsMine = false;
};

struct ChampionshipStandingsClubItemData : ChampionshipStandingsItemData {
    enum class CompareState { Keep, Up, Down };                                 // since the round before
    enum class BorderState { Upper, UpperBorder, Middle, LowerBorder, Lower };  // who rises, who goes down
    enum BorderNum { UpNum = 4, DownNum = 13 };

    int Rank = 1;
    CompareState Compatestate = CompareState::Keep;
    BorderState Border = BorderState::Middle;
    int WinPoint = 0, MatchNum = 0, WinNum = 0, DrawNum = 0, LoseNum = 0;
    int GoalNum = 0, LostGoalNum = 0, DifferenceNum = 0;
};

struct ChampionshipStandingsClubAPIHelper {
    using Item = ChampionshipStandingsClubItemData;

    // Nobody rises from the top division, and nobody goes down from the lowest that has a table.
    static ChampionshipStandingsClubItemData::BorderState ZoneOf(int place, int division, int topDivision);

    // By their places. Before the first ranking all stand first.
    static std::vector<Item> CsStandingsDataToClubItem(
        const MessageGetGroupMemberList::MessageReceiveData& receiveData, const List<UserProfile>& profiles,
        int ownUserID);
};

struct ChampionshipStandingsFootballerItemData : ChampionshipStandingsItemData {
    int FootballerID = 0;  // of the master table
    std::string FootballerName;
    int StarNum = 0;
    FootballerPositionType PosType = FootballerPositionType::None;
    int StandingNum = 0, PointNum = 0;  // in a ranked list; goals or awards
    bool IsMVP = false, IsBestScorer = false, IsBestEleven = false;
};

// The footballers of a group: its rankings while it plays, its awards when it is over.
struct ChampionshipStandingFootballerAPIHelper {
    using Item = ChampionshipStandingsFootballerItemData;
    using Records = List<ChampionshipFootballerRecord>;

    std::vector<Item> GoalDataList, MoMDataList;
    std::vector<Item> BestElevenDataList;    // the most valuable player first
    std::vector<Item> TopScorerDataList;     // all of them have the same goals
    std::vector<Item> MyClubFootballerList;  // the own ones with an award, each once

    void RecieveDataToClientData(const MessageGetGroupRanking::MessageReceiveData& receiveData,
                                 const List<UserProfile>& profiles, int ownUserID);
    void RecieveResultDataToClientData(const MessageGetGroupResult::MessageReceiveData& receiveData,
                                       const List<UserProfile>& profiles, int ownUserID);

    // Nine lines, and whoever is level with the ninth. The records come with the highest number first.
    static std::vector<Item> Ranked(const Records& records, int ChampionshipFootballerRecord::*number,
                                    const List<UserProfile>& profiles, int ownUserID);
};

}  // namespace game
