/*
 * Fills a MatchTeam from a saved squad, a challenge team or a championship line-up, so that code
 * using it needs just one layout. Each path sets members, cells, formation, tactics and captain,
 * with defaults where the source has none. IsUserFootballerID records which kind of ID the slots
 * hold: false for computer-controlled teams, whose footballers aren't owned by a player.
 * IsDifferenceTeams compares two filled teams.
 */
#include "game/net/club/MatchTeam.h"

#include "game/core/TextManager.h"
#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/net/ChampionshipRecords.h"
#include "game/net/MatchRecords.h"
#include "game/net/club/ChallengeTeams.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserTeam.h"

namespace game {
namespace {

// IDs of the formation and the tactics that a squad uses by default.
constexpr int defaultFormationId = 1;
constexpr int defaultTacticId = 1;

// Treats a missing value and a stored 0 alike. With a fallback of 1, both give 1, while a stored 3
// stays 3.
int NonZeroOr(const std::optional<int>& value, int fallback) { return value.value_or(0) ? *value : fallback; }

// Returns the display name of a squad. Default names are stored as a text key and end with the suffix for
// `setId`, whose text key is in `suffixKeys`. Names entered by the player are returned unchanged.
std::string DisplayNameOf(const Text& storedName, const List<Text>& suffixKeys, int setId) {
    const bool isDefaultName = storedName.find("TEAM_NAME_") != storedName.npos;
    if (!isDefaultName) return storedName;

    const std::string name = TextOf(storedName);
    // Set IDs count from 1, so set 2 uses suffixKeys[1]. An ID outside the list leaves the name
    // without a suffix instead of reading past the end.
    const bool hasSuffix = setId >= 1 && setId <= static_cast<int>(suffixKeys.size());
    return hasSuffix ? name + " " + TextOf(suffixKeys[static_cast<std::size_t>(setId - 1)]) : name;
}

}  // namespace

void MatchTeam::CopyFromUserTeam(const UserTeam& team) {
    CopyMembers(team);
    // These three stay empty whatever the saved squad holds. Of the special roles, just the
    // captain is carried over.
    user_footballer_ck_id = std::nullopt;
    user_footballer_fk_id = std::nullopt;
    user_footballer_pk_id = std::nullopt;
    // A squad without a captain gets the footballer in field slot 4, whereas the other two sources
    // fall back to slot 1.
    user_footballer_captain_id = NonZeroOr(team.user_footballer_captain_id, team.user_footballer4_id);

    id = team.id;
    team_type = team.team_type;
    team_set_id = team.team_set_id;
    current_flag = team.current_flag;
    team_name = DisplayNameOf(team.team_name, myPath, team.team_set_id);
    formation_id = NonZeroOr(team.formation_id, defaultFormationId);
    tactic_id = NonZeroOr(team.tactic_id, defaultTacticId);
    IsUserFootballerID = true;
}

void MatchTeam::CopyFromChallengeTeam(const MasterChallengeTeam& team, const ChallengeMatchMaster& match) {
    id = team.id;
    team_type = static_cast<int>(TeamType::Challenge);
    team_name = TextManager::Instance().GetString(match.NameTk);
    formation_id = NonZeroOr(team.formation_id, defaultFormationId);
    tactic_id = NonZeroOr(team.tactics_id, defaultTacticId);
    IsUserFootballerID = false;

    // The lists are indexed without checks, so the slot counts must not exceed their lengths: 11
    // starters, 7 substitutes and 10 cells. The bench list starts at 0 again, hence the
    // subtraction below.
    const std::vector<int> starters = team.GetChallengeStartMemberFootballerIDs();
    const std::vector<int> substitutes = team.GetChallengeBenchFootballerIDs();
    const std::vector<int> cells = team.GetChallengeFootballerCells();
    for (int slot = 0; slot < StartSlotCount; ++slot) FootballerId(slot) = starters[slot];
    for (int slot = StartSlotCount; slot < SlotCount; ++slot)
        FootballerId(slot) = substitutes[slot - StartSlotCount];
    for (int slot = 0; slot < FieldSlotCount; ++slot) Cell(slot) = cells[slot];
    user_footballer_captain_id = NonZeroOr(team.footballer_captain_id, team.challenge_footballer_id_1);
}

// Both parameters are taken by value so that the coroutine owns them. References could dangle once
// it is suspended at co_await.
engine::Task<std::shared_ptr<MatchTeam>> MatchTeam::CopyFromChampionshipTeam(MatchTeamData lineUp,
                                                                             ChampionshipUser opponentData) {
    auto team = std::make_shared<MatchTeam>();
    team->IsUserFootballerID = opponentData.type != ChampionshipUser::TeamType::CPUData;
    if (team->IsUserFootballerID) {
        // The request must finish before SearchUserData is read, as the name is taken from there.
        // If it is null, team_name keeps its initial value.
        co_await UserDataManager::Instance()->GetUserData(opponentData.user_id);
        if (auto user = UserDataManager::Instance()->SearchUserData) team->team_name = user->name;
    } else {
        team->team_name = TextOf(ChallengeMatchDatabase::Get(opponentData.challenge_team_id).NameTk);
    }

    team->team_type = static_cast<int>(TeamType::Championship);
    // MatchTeamData contains neither a formation nor tactics.
    team->formation_id = defaultFormationId;
    team->tactic_id = defaultTacticId;
    for (int slot = 0; slot < SlotCount; ++slot) team->FootballerId(slot) = lineUp.FootballerId(slot);
    for (int slot = 0; slot < FieldSlotCount; ++slot) team->Cell(slot) = lineUp.Cell(slot);
    team->user_footballer_captain_id =
        NonZeroOr(lineUp.match_footballer_captain_id, lineUp.match_footballer_id_1);
    co_return team;
}

bool MatchTeam::IsDifferenceTeams(const MatchTeam& compare, const MatchTeam& origin) {
    // Lists the fields that count as a change. Others, such as id and team_name, are ignored.
    // Members and cells are compared slot by slot, so two footballers who swap places make the
    // teams different.
    auto editableFields = [](const MatchTeam& team) {
        return std::tuple(team.team_type, team.team_set_id, team.current_flag, team.formation_id,
                          team.tactic_id, team.GetUserFootballerIDList(), team.user_footballer_captain_id,
                          team.GetStartMemberUserFootballerGridPositionList());
    };
    return editableFields(compare) != editableFields(origin);
}

}  // namespace game
