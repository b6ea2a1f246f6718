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

// Caches the player's squads and those of opponents. Functions that send a request return true on success. If
// a request fails, an error dialog is shown, and the squads remain unchanged.
class TeamManager : public Singleton<TeamManager> {
public:
    using TeamType = game::TeamType;
    using PlayerType = game::PlayerType;
    // A squad and its footballers.
    using TeamData = std::shared_ptr<MessageUserGetUserTeam::MessageReceiveData>;
    using Footballer = std::shared_ptr<UserFootballer>;
    using Team = std::shared_ptr<UserTeam>;
    using Members = std::vector<TeamMemberFootballer>;

    static constexpr int CurrentTeam = 1;  // value of current_flag for the current squad
    enum class Side { MyTeam, VsTeam };

    struct TeamRequest {
        TeamType type = TeamType::None;
        int teamSetID = 1;
        bool withFootballers = true;
        int userID = 0;         // 0 for the player's own squad
        bool isRandom = false;  // requests the squad of a random opponent
    };
    // Fetches a squad and stores it in MyTeamData or VsTeamData.
    engine::Task<bool> GetTeamAPI(Side side, TeamRequest request);
    // Fetches all squads of the player, with their planned substitutions and changes of tactics.
    engine::Task<bool> GetAllTeamAPI();
    engine::Task<bool> AddTeamAPI(TeamType type, int setTeamID);  // unlocks an additional squad
    // Saves a squad. If the server rejects it, shows the reason in a dialog and returns false.
    engine::Task<bool> SaveTeamAPI(int teamID, std::shared_ptr<MatchTeam> saveTeam);

    // Set or clear the player's next championship match. After setting it, call
    // GetSetChampionshipNextVsTeamIfNeeded, which fetches the opponent's squad and returns true on success.
    void SetChampionshipNextVsVariables(MessageGetTeamInfo::CSMatchType matchType, int nextMatchID,
                                        std::shared_ptr<ChampionshipUser> homeUser,
                                        std::shared_ptr<ChampionshipUser> awayUser);
    void ClearChampionshipNextVsVariables();
    engine::Task<bool> GetSetChampionshipNextVsTeamIfNeeded();

    // Functions that read and update the cached squads of the player.
    List<UserTeam> GetUserTeamListBySelection(TeamType type) const;
    Team GetUserTeamBySelection(TeamType type, int setID) const;  // null if there is no such squad
    Team GetCurrentTeam(TeamType type) const;                     // null if there is no current squad
    std::set<int> GetUserFootballerIDListInAllMyTeams() const;
    // Store a squad in AllMyTeamList, or its members in AllMyTeamUserFootballerIDs.
    void UpdateAllTeamListByTeam(const Team& team);
    void UpdateAllFootballerIDsByTeam(const Team& team);

    // Return a squad's footballers in slot order (see TeamMembers). Unknown footballers are omitted. Use
    // GetChallengeMembers for the opponent of a challenge match, and GetAllUserFootballer for the squads of
    // real users.
    Members GetAllUserFootballer(const TeamMembers& team, bool isMySelf = true) const;
    Members GetChallengeMembers(const TeamMembers& team) const;
    // Returns the footballers of the next championship opponent if it is a computer-controlled club. The list
    // is empty if the opponent is a player.
    Members GetAllUserFootballerListForChampionship() const;

    Footballer GetCaptainFootballer(TeamType type) const;  // captain of the current squad of this type
    int GetCaptainFootballerID(TeamType type) const;       // card ID; 0 if there is no captain
    bool IsMyTeamCaptain(int userFootballerID) const { return IsCaptain(MyTeamData, userFootballerID); }
    bool IsVsTeamCaptain(int userFootballerID) const { return IsCaptain(VsTeamData, userFootballerID); }

    // Return the total power of a squad. The power of each footballer depends on their position.
    int GetTeamTotalPowerByTeam(const TeamMembers& team, bool isMySelf = true) const;
    static int GetTeamModifiedTotalPower(const Members& footballerList, const std::vector<int>& gridIDList);
    // Return the total power of the starting eleven in MyTeamData or VsTeamData, ignoring their positions.
    // Return 999 if no squad has been loaded.
    int GetMyTeamTotalPower() const { return PowerOf(MyTeamData); }
    int GetVsTeamTotalPower() const { return PowerOf(VsTeamData); }
    List<UserFootballer> GetMyTeamStartingMemberList() const { return StartersOf(MyTeamData); }
    List<UserFootballer> GetVsTeamStartingMemberList() const { return StartersOf(VsTeamData); }
    List<UserFootballer> GetMyTeamSubMemberList() const;

    void SetTeamFootballer(List<UserFootballer> footballers, Side side);  // sorts them by ID
    void UpdateUserFootballersInTeam(Side side);  // copies the footballers' latest data into the squad
    // Returns the number of items needed to restore the stamina of the whole squad.
    int GetAllFootballerStaminaItemNum(const TeamMembers& team, int masterItemID) const;
    bool IsAllFootballerInTeamStaminaMax(const TeamMembers& team) const;

    // The kit worn by the 3D models of the player's footballers. ChangeUniformSet selects the kit of a club
    // and, if `isSetBodyType` is true, also the length of its sleeves.
    void ChangeUniformSet(const UserData& userData, bool isSetBodyType = false);
    int UserFiledPlayerUniformID = 10, UserKeeperUniformID = 10;
    int UserFiledPlayerLogoID = 0, UserKeeperLogoID = 0;
    BodyType UserBodyType = BodyType::FPLong;

    // The player's and the opponent's squad for the squad screen or a match. Initially null.
    TeamData MyTeamData, VsTeamData;
    Team ProfileTeam;  // squad of the club whose profile is displayed
    game::ChampionshipNextMatchData ChampionshipNextMatchData;
    ChallengeModeTeamData ChallengeData;

    // Playing positions (such as defender) and names of the footballers in the current match, keyed by
    // MatchFootballer::id.
    std::map<int, FootballerPositionType> MyTeamPositions, VsTeamPositions;
    std::map<int, std::string> MyTeamNames, VsTeamNames;

    List<UserTeam> AllMyTeamList = Empty;
    std::map<int, std::vector<int>> AllMyTeamUserFootballerIDs;  // members of each squad, by UserTeam::id
    List<UserTeamMemberChange> MemberChangeList = Empty;
    List<UserTeamTacticChange> TacticChangeList = Empty;

    BOOST_DESCRIBE_CLASS(TeamManager, (Singleton<TeamManager>), (), (), ())

private:
    TeamData& DataOf(Side side) { return side == Side::MyTeam ? MyTeamData : VsTeamData; }
    static bool IsCaptain(const TeamData& data, int userFootballerID);
    static List<UserFootballer> MembersOf(const TeamData& data, int fromSlot, int toSlot);
    static List<UserFootballer> StartersOf(const TeamData& data);
    static int PowerOf(const TeamData& data);
    void CacheTeam(const Team& team);
    void ReplaceMyTeam(const Team& team);
    engine::Task<bool> FetchOpponentClub(int userId);

    // True if the next championship match is known, but its opponent hasn't been fetched yet.
    bool IsSetChampionshipNextVsVariables = false;
};

}  // namespace game
