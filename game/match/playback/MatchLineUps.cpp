// Line-up setup of MatchScenePlaybackManager, including shirt numbers and kits.
#include <algorithm>

#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerPersonDatabase.h"
#include "game/masterdata/tutorial/TutorialFootballerDatabase.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/net/club/GridHelper.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {

using MatchApiReceiveData::MatchCommonData;
using MatchApiReceiveData::MatchFootballer;
using MatchApiReceiveData::UserFootballeGameResult;

namespace {

constexpr int fieldPlayers = MatchScenePlaybackManager::StaringMemberNum - 1, keeperSlot = fieldPlayers;
constexpr int keeperNumber = 1;  // shirt number

// Returns the outfield slot of a footballer, or nothing if he is the goalkeeper or on the bench. If he is in
// several slots, returns the last one.
std::optional<int> FieldSlotOf(MatchTeamData& team, int footballerID) {
    for (int slot = fieldPlayers - 1; slot >= 0; --slot)
        if (team.FootballerId(slot) == footballerID) return slot;
    return std::nullopt;
}

// Returns the shirt numbers for the outfield slots of `team`. Numbers are assigned downwards from 11, row by
// row from the defence to the attack, and within a row in the order of `players`.
std::array<int, fieldPlayers> BackNoUpdate(const List<UserFootballeGameResult>& players, MatchTeamData team) {
    std::array<int, fieldPlayers> numbers{};
    int nextNumber = MatchScenePlaybackManager::StaringMemberNum;
    for (int row = GridHelper::Rows; row >= 1; --row)
        for (const auto& player : players) {
            if (!player->user_footballer) continue;
            const std::optional<int> slot = FieldSlotOf(team, player->user_footballer->id);
            if (!slot) continue;
            const int cell = team.Cell(*slot);
            const bool isInRow = GridHelper::RowOfCell(cell) == row && GridHelper::ColumnOfCell(cell) > 0;
            if (!isInRow || nextNumber == keeperNumber) continue;
            numbers[*slot] = nextNumber;
            --nextNumber;
        }
    return numbers;
}

// Puts a footballer into all slots that the team assigns to him. `numbers` are the shirt numbers of the
// outfield slots.
void AddToLineUp(const std::shared_ptr<MatchFootballer>& footballer, MatchTeamData team,
                 const std::array<int, fieldPlayers>& numbers, MatchScenePlaybackManager::Starters& starters,
                 MatchScenePlaybackManager::Bench& bench) {
    constexpr int starterCount = MatchScenePlaybackManager::StaringMemberNum;
    for (int slot = 0; slot < fieldPlayers; ++slot)
        if (team.FootballerId(slot) == footballer->id)
            starters[slot] = MatchFootballerInfo(footballer, team.Cell(slot), numbers[slot]);
    if (team.FootballerId(keeperSlot) == footballer->id)
        starters[keeperSlot] = MatchFootballerInfo(footballer, SquadGKIndexFromGrid, keeperNumber);
    for (int i = 0; i < MatchScenePlaybackManager::BenchMemberNum; ++i)
        if (team.FootballerId(starterCount + i) == footballer->id)
            bench[i] = MatchFootballerInfo(footballer, 0, starterCount + 1 + i);
}

bool PlaysInGoal(const MatchFootballerInfo& info, const MatchTeamData& team, const MatchCommonData& match) {
    if (info.MatchID() == team.match_footballer_id_gk) return true;
    const bool isOnBench = info.GridID == 0;
    if (!isOnBench) return false;
    // A substitute who replaces a sent-off goalkeeper plays in goal, whatever his regular position.
    return UserFootballerManager::IsGoalKeeper(info.ID) ||
           std::ranges::any_of(match.accident_scenes, [&info](const auto& foul) {
               return foul->changed_in_keeper_id == info.MatchID();
           });
}

// Sets a footballer's kit and its textures. `info.IsGoalKeeper` must already be set.
void SetKit(MatchFootballerInfo& info, int uniformMasterID, int uniformTextureID,
            int keeperUniformTextureID) {
    info.UniformMasterID = uniformMasterID;
    info.FieldTextureUniformID = uniformTextureID;
    info.KeeperTextureUniformID = keeperUniformTextureID;
    info.UniformTextureID = info.IsGoalKeeper ? keeperUniformTextureID : uniformTextureID;
}

// Returns the shirt number for a position in the squad of a tutorial team. All footballers except the
// goalkeeper get ascending numbers from 2.
int TutorialBackNumber(int index) {
    if (index == keeperSlot) return keeperNumber;
    return index < keeperSlot ? index + 2 : index + 1;
}

// Creates a footballer for the tutorial match. `index` is his position in the squad.
MatchFootballerInfo TutorialFootballer(int matchID, int cardID, int index) {
    auto footballer = std::make_shared<MatchFootballer>();
    footballer->id = matchID;
    footballer->footballer_id = cardID;
    MatchFootballerInfo info(footballer, 0, TutorialBackNumber(index));
    info.IsGoalKeeper = index == keeperSlot;
    info.isCaptain = index == 0;
    return info;
}

// Calls `action` for each footballer in the line-up. Skips empty slots.
template <class Members, class Action>
void ForEachMember(Members& members, Action action) {
    for (auto& member : members)
        if (member) action(*member);
}

}  // namespace

bool MatchFootballerInfo::IsFootballerIDCheck(int id) const {
    return id == MatchID() || id == ID || id == FootballerDatabase::Get(ID).PersonId;
}

FootballerPositionType MatchFootballerInfo::Position() const {
    return IsGoalKeeper ? FootballerPositionType::Gk
                        : FootballerDatabaseExtension::GetBasePosition(FootballerDatabase::Get(ID));
}

std::string MatchFootballerInfo::ShortName() const {
    auto person = FootballerPersonDatabase::Get(FootballerDatabase::Get(ID).PersonId);
    return TextManager::Instance().GetString(person.NameShortTk);
}

// Creates the line-up of one side from the match data, including shirt numbers and kits.
void MatchScenePlaybackManager::TeamInitialize(const MatchCommonData& matchData, bool isMyTeam,
                                               int uniformMasterID, int uniformTextureID,
                                               int keeperUniformTextureID) {
    const bool isHome = isMyTeam == IsMyTeamHome;
    const auto& teamData = isHome ? matchData.home_match_team : matchData.away_match_team;
    const auto& players = isHome ? matchData.home_players : matchData.away_players;
    Starters& starters = isMyTeam ? MyTeamStartingMemberDatas : VsTeamStartingMemberDatas;
    Bench& bench = isMyTeam ? MyTeamBenchMemberDatas : VsTeamBenchMemberDatas;
    starters = {};
    bench = {};
    if (!teamData) return;

    const MatchTeamData& team = *teamData;
    int& captainID = isMyTeam ? MyTeamCaptainID : VsTeamCaptainID;
    captainID = team.match_footballer_captain_id.value_or(0);

    const auto numbers = BackNoUpdate(players, team);
    for (const auto& player : players)
        if (player->user_footballer) AddToLineUp(player->user_footballer, team, numbers, starters, bench);

    auto setUp = [&](Info& info) {
        info.IsMyTeam = isMyTeam;
        info.IsGoalKeeper = PlaysInGoal(info, team, matchData);
        info.isCaptain = captainID != 0 && info.MatchID() == captainID;
        SetKit(info, uniformMasterID, uniformTextureID, keeperUniformTextureID);
    };
    ForEachMember(starters, setUp);
    ForEachMember(bench, setUp);
}

// Creates the line-ups of the tutorial match, with the player's club at home. In the tutorial table, the
// eleventh footballer of each side is the goalkeeper.
void MatchScenePlaybackManager::TutorialTeamInitialize(int homeUniformMasterID, int awayUniformMasterID,
                                                       int homeUniformTextureID,
                                                       int homeKeeperUniformTextureID,
                                                       int awayUniformTextureID,
                                                       int awayKeeperUniformTextureID) {
    int nextMatchID = 1000;  // arbitrary, because the server doesn't know the tutorial match
    for (bool isMyTeam : {true, false}) {
        Starters& starters = isMyTeam ? MyTeamStartingMemberDatas : VsTeamStartingMemberDatas;
        Bench& bench = isMyTeam ? MyTeamBenchMemberDatas : VsTeamBenchMemberDatas;
        int& captainID = isMyTeam ? MyTeamCaptainID : VsTeamCaptainID;
        const int homeType = isMyTeam ? 1 : 2;  // the side's value in the tutorial table
        starters = {};
        bench = {};

        int index = 0;
        for (const auto& row : TutorialFootballerDatabase::GetAll()) {
            if (row.HomeType != homeType || index >= StaringMemberNum + BenchMemberNum) continue;
            Info info = TutorialFootballer(nextMatchID, row.FootballerId, index);
            ++nextMatchID;
            info.IsMyTeam = isMyTeam;
            if (isMyTeam)
                SetKit(info, homeUniformMasterID, homeUniformTextureID, homeKeeperUniformTextureID);
            else
                SetKit(info, awayUniformMasterID, awayUniformTextureID, awayKeeperUniformTextureID);

            if (info.isCaptain) captainID = info.MatchID();
            if (index < StaringMemberNum)
                starters[index] = info;
            else
                bench[index - StaringMemberNum] = info;
            ++index;
        }
    }
}

std::vector<const MatchFootballerInfo*> MatchScenePlaybackManager::LineUp() const {
    std::vector<const Info*> lineUp;
    auto addMember = [&lineUp](const Info& member) { lineUp.push_back(&member); };
    ForEachMember(MyTeamStartingMemberDatas, addMember);
    ForEachMember(VsTeamStartingMemberDatas, addMember);
    ForEachMember(MyTeamBenchMemberDatas, addMember);
    ForEachMember(VsTeamBenchMemberDatas, addMember);
    return lineUp;
}

// Finds a footballer by match ID, card ID or person ID. Match IDs are tried first, because only they are
// unique: the same card can play on both sides.
const MatchFootballerInfo* MatchScenePlaybackManager::FindFootballer(int footballerID) const {
    if (footballerID == 0) return nullptr;
    const auto lineUp = LineUp();
    for (const Info* info : lineUp)
        if (info->MatchID() == footballerID) return info;
    for (const Info* info : lineUp)
        if (info->IsFootballerIDCheck(footballerID)) return info;
    return nullptr;
}

bool MatchScenePlaybackManager::HasID(const Info& info, int footballerID) const {
    if (info.MatchID() == footballerID) return true;
    if (!info.IsFootballerIDCheck(footballerID)) return false;
    const Info* found = FindFootballer(footballerID);
    const bool isMatchIDOfAnother = found && found->MatchID() == footballerID;
    return !isMatchIDOfAnother;
}

std::string MatchScenePlaybackManager::GetFootballerNameByID(int footballerID) const {
    if (footballerID == 0) return "";
    const Info* info = FindFootballer(footballerID);
    if (!info) {
        Debug::LogError("footballerID", footballerID, ":", LineUp().size());
        return "";
    }
    return info->ShortName();
}

}  // namespace game
