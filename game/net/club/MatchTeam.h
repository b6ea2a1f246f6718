#pragma once
#include "engine/core/Routine.h"
#include "game/core/Text.h"
#include "game/masterdata/competition/TeamType.h"
#include "game/net/club/TeamMembers.h"

namespace game {

struct ChallengeMatchMaster;
struct ChampionshipUser;
struct MasterChallengeTeam;
struct MatchTeamData;
struct UserTeam;

// An editable copy of a squad. To save the squad, the client sends this record to the server.
struct MatchTeam : TeamMembers {
    // Text keys for the suffixes of the default squad names: "1", "2" and "3". The server expects this list
    // whenever a squad is saved.
    List<Text> myPath = {"TEAM_NAME_UNIT_A", "TEAM_NAME_UNIT_B", "TEAM_NAME_UNIT_C"};
    int team_type = 0, team_set_id = 0, current_flag = 0;
    Text team_name = Empty;
    int formation_id = 0, tactic_id = 0;

    // Fields that are not sent to the server.
    int id = 0;                       // ID of the saved squad
    bool IsUserFootballerID = false;  // true for a player's squad, false for a computer-controlled one

    void CopyFromUserTeam(const UserTeam& team);
    void CopyFromChallengeTeam(const MasterChallengeTeam& team, const ChallengeMatchMaster& match);
    // Creates the squad of a championship opponent from its line-up. If the opponent is another player, also
    // fetches the club's name from the server.
    static engine::Task<std::shared_ptr<MatchTeam>> CopyFromChampionshipTeam(MatchTeamData team,
                                                                             ChampionshipUser opponentData);

    // Returns true if the squads differ in any field that the player can edit.
    static bool IsDifferenceTeams(const MatchTeam& compare, const MatchTeam& origin);

    RECORD(MatchTeam, myPath, team_type, team_set_id, current_flag, team_name, formation_id, tactic_id,
           TEAM_MEMBER_FIELDS)
};

}  // namespace game
