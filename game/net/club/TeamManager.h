#pragma once
#include <map>
#include <set>
#include <string>

#include "engine/core/Routine.h"
#include "game/core/Singleton.h"
#include "game/masterdata/competition/TeamType.h"
#include "game/masterdata/equipment/BodyType.h"
#include "game/net/FootballerMessages.h"
#include "game/net/club/ChallengeModeTeamData.h"
#include "game/net/club/ChampionshipNextMatchData.h"
#include "game/net/club/TeamMemberFootballer.h"

namespace game {

// The player's squads and those of his opponents, as the server last told them, and what screens ask about
// them. Requests answer whether they went through; one that fails has shown its own error and changes
// nothing.
class TeamManager : public Singleton<TeamManager> {
public:
    using TeamType = game::TeamType;
    using PlayerType = game::PlayerType;
    using TeamData = std::shared_ptr<MessageUserGetUserTeam::MessageReceiveData>;  // a squad and its members
    using Footballer = std::shared_ptr<UserFootballer>;
    using Team = std::shared_ptr<UserTeam>;
    using Members = std::vector<TeamMemberFootballer>;

    static constexpr int CurrentTeam = 1;  // the flag of the set in use
    enum class Side { MyTeam, VsTeam };

    struct TeamRequest {
        TeamType type = TeamType::None;
        int teamSetID = 1;
        bool withFootballers = true;
        int userID = 0;         // 0: the player's own
        bool isRandom = false;  // of any opponent
    };
    engine::Answer<bool> GetTeamAPI(Side side, TeamRequest request);
    engine::Answer<bool> GetAllTeamAPI();
    engine::Answer<bool> AddTeamAPI(TeamType type, int setTeamID);
    engine::Answer<bool> SaveTeamAPI(int teamID,
                                     std::shared_ptr<MatchTeam> saveTeam);  // tells why it is refused

    // The next championship match, as home and championship learn of it, and its opponent. The second fetches
    // him once, and answers whether he is known now.
    void SetChampionshipNextVsVariables(MessageGetTeamInfo::CSMatchType matchType, int nextMatchID,
                                        std::shared_ptr<ChampionshipUser> homeUser,
                                        std::shared_ptr<ChampionshipUser> awayUser);
    void ClearChampionshipNextVsVariables();
    engine::Answer<bool> GetSetChampionshipNextVsTeamIfNeeded();

    // The owned squads.
    List<UserTeam> GetUserTeamListBySelection(TeamType type) const;
    Team GetUserTeamBySelection(TeamType type, int setID) const;  // null without one
    Team GetCurrentTeam(TeamType type) const;                     // the set in use
    std::set<int> GetUserFootballerIDListInAllMyTeams() const;
    void UpdateAllTeamListByTeam(const Team& team);
    void UpdateAllFootballerIDsByTeam(const Team& team);

    // Members in the order of the slots. Who can't be found is left out.
    Members GetAllUserFootballer(const TeamMembers& team, bool isMySelf = true) const;
    Members GetChallengeMembers(const TeamMembers& team) const;  // of a computer team of the challenge
    Members GetAllUserFootballerListForChampionship() const;     // of the next opponent, a computer club

    Footballer GetCaptainFootballer(TeamType type) const;  // of the set in use
    int GetCaptainFootballerID(TeamType type) const;       // his card; 0 without one
    bool IsMyTeamCaptain(int userFootballerID) const { return IsCaptain(MyTeamData, userFootballerID); }
    bool IsVsTeamCaptain(int userFootballerID) const { return IsCaptain(VsTeamData, userFootballerID); }

    // Power, corrected for where each one plays.
    int GetTeamTotalPowerByTeam(const TeamMembers& team, bool isMySelf = true) const;
    static int GetTeamModifiedTotalPower(const Members& footballerList, const std::vector<int>& gridIDList);
    // …of the two squads of a match, without that correction; 999 without one.
    int GetMyTeamTotalPower() const { return PowerOf(MyTeamData); }
    int GetVsTeamTotalPower() const { return PowerOf(VsTeamData); }
    List<UserFootballer> GetMyTeamStartingMemberList() const { return StartersOf(MyTeamData); }
    List<UserFootballer> GetVsTeamStartingMemberList() const { return StartersOf(VsTeamData); }
    List<UserFootballer> GetMyTeamSubMemberList() const;

    void SetTeamFootballer(List<UserFootballer> footballers, Side side);
    void UpdateUserFootballersInTeam(Side side);  // after their stamina has changed
    int GetAllFootballerStaminaItemNum(const TeamMembers& team, int masterItemID) const;
    bool IsAllFootballerInTeamStaminaMax(const TeamMembers& team) const;

    // The kit in which the player's figures appear.
    void ChangeUniformSet(const UserData& userData, bool isSetBodyType = false);
    int UserFiledPlayerUniformID = 10, UserKeeperUniformID = 10;
    int UserFiledPlayerLogoID = 0, UserKeeperLogoID = 0;
    BodyType UserBodyType = BodyType::FPLong;

    TeamData MyTeamData, VsTeamData;  // loaded last for the squad screen or the match; null before
    Team ProfileTeam;                 // of the club whose profile is shown
    game::ChampionshipNextMatchData ChampionshipNextMatchData;
    ChallengeModeTeamData ChallengeData;

    // The sides of the running match, by the footballers' ids in it.
    std::map<int, FootballerPositionType> MyTeamPositions, VsTeamPositions;
    std::map<int, std::string> MyTeamNames, VsTeamNames;

    List<UserTeam> AllMyTeamList = Empty;
    std::map<int, std::vector<int>> AllMyTeamUserFootballerIDs;  // by team
    List<UserTeamMemberChange> MemberChangeList = Empty;
    List<UserTeamTacticChange> TacticChangeList = Empty;

    BOOST_DESCRIBE_CLASS(TeamManager, (Singleton<TeamManager>), (), (), ())

private:
    TeamData& DataOf(Side side) { return side == Side::MyTeam ? MyTeamData : VsTeamData; }
    static bool IsCaptain(const TeamData& data, int userFootballerID);
    static List<UserFootballer> MembersOf(const TeamData& data, int fromSlot, int toSlot);
    static List<UserFootballer> StartersOf(const TeamData& data);
    static int PowerOf(const TeamData& data);
    engine::Answer<bool> FetchOpponentClub(int userId);

    bool IsSetChampionshipNextVsVariables = false;  // and the opponent not fetched since
};

}  // namespace game
