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

// The working copy of a squad while a screen shows or edits it, whoever's it is; what is sent to save it.
struct MatchTeam : TeamMembers {
    List<Text> myPath = {"TEAM_NAME_UNIT_A", "TEAM_NAME_UNIT_B", "TEAM_NAME_UNIT_C"};
    int team_type = 0, team_set_id = 0, current_flag = 0;
    Text team_name = Empty;
    int formation_id = 0, tactic_id = 0;

    // Not sent.
    int id = 0;                       // of the saved team
    bool IsUserFootballerID = false;  // the members are a player's footballers, not those of a computer club

    void CopyFromUserTeam(const UserTeam& team);
    void CopyFromChallengeTeam(const MasterChallengeTeam& team, const ChallengeMatchMaster& match);
    // The name of a player's club comes from the server.
    static engine::Answer<std::shared_ptr<MatchTeam>> CopyFromChampionshipTeam(MatchTeamData team,
                                                                               ChampionshipUser opponentData);

    // Whether saving would change anything.
    static bool IsDifferenceTeams(const MatchTeam& compare, const MatchTeam& origin);

    RECORD(MatchTeam, myPath, team_type, team_set_id, current_flag, team_name, formation_id, tactic_id,
           TEAM_MEMBER_FIELDS)
};

}  // namespace game
