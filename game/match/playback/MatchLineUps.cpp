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

// Returns the shirt number for each outfield slot of `team`. Numbers are assigned downwards from 11, row by
// row from the defence to the attack, and within a row in the order of `players`.
std::array<int, fieldPlayers> BackNoUpdate(const List<UserFootballeGameResult>& players, MatchTeamData team) {
    std::array<int, fieldPlayers> numbers{};
    int next = MatchScenePlaybackManager::StaringMemberNum;
    for (int row = GridHelper::Rows; row >= 1; --row)
        for (const auto& player : players)
            for (int slot = fieldPlayers - 1; slot >= 0; --slot) {
                if (!player->user_footballer || team.Footballer(slot) != player->user_footballer->id)
                    continue;
                int cell = team.Position(slot);
                if (cell / 10 == row && cell % 10 > 0 && next > 1) numbers[slot] = next--;
                break;
            }
    return numbers;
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

void MatchScenePlaybackManager::TeamInitialize(const MatchCommonData& match, bool isMyTeam,
                                               int uniformMasterID, int uniformTextureID,
                                               int keeperUniformTextureID) {
    bool isHome = isMyTeam == IsMyTeamHome;
    const auto& teamData = isHome ? match.home_match_team : match.away_match_team;
    const auto& players = isHome ? match.home_players : match.away_players;
    Starters& starters = isMyTeam ? MyTeamStartingMemberDatas : VsTeamStartingMemberDatas;
    Bench& bench = isMyTeam ? MyTeamBenchMemberDatas : VsTeamBenchMemberDatas;
    starters = {};
    bench = {};
    if (!teamData) return;
    MatchTeamData team = *teamData;
    int captain = (isMyTeam ? MyTeamCaptainID : VsTeamCaptainID) =
        team.match_footballer_captain_id.value_or(0);
    auto numbers = BackNoUpdate(players, team);
    for (const auto& player : players) {
        const auto& footballer = player->user_footballer;
        if (!footballer) continue;
        for (int slot = 0; slot < fieldPlayers; ++slot)
            if (team.Footballer(slot) == footballer->id)
                starters[slot] = Info(footballer, team.Position(slot), numbers[slot]);
        if (team.Footballer(keeperSlot) == footballer->id)
            starters[keeperSlot] = Info(footballer, SquadGKIndexFromGrid, 1);
        for (int i = 0; i < BenchMemberNum; ++i)
            if (team.Footballer(StaringMemberNum + i) == footballer->id)
                bench[i] = Info(footballer, 0, StaringMemberNum + 1 + i);
    }
    // A substitute who replaces a sent-off goalkeeper plays in goal, whatever his regular position.
    auto replacesKeeper = [&](int id) {
        return std::ranges::any_of(match.accident_scenes,
                                   [id](const auto& foul) { return foul->changed_in_keeper_id == id; });
    };
    auto setUp = [&](Info& info) {
        info.IsMyTeam = isMyTeam;
        info.IsGoalKeeper = info.MatchID() == team.match_footballer_id_gk ||
                            (info.GridID == 0 && (UserFootballerManager::IsGoalKeeper(info.ID) ||
                                                  replacesKeeper(info.MatchID())));
        info.isCaptain = captain != 0 && info.MatchID() == captain;
        info.UniformMasterID = uniformMasterID;
        info.FieldTextureUniformID = uniformTextureID;
        info.KeeperTextureUniformID = keeperUniformTextureID;
        info.UniformTextureID = info.IsGoalKeeper ? keeperUniformTextureID : uniformTextureID;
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
    int id = 1000;
    for (bool isMine : {true, false}) {
        Starters& starters = isMine ? MyTeamStartingMemberDatas : VsTeamStartingMemberDatas;
        Bench& bench = isMine ? MyTeamBenchMemberDatas : VsTeamBenchMemberDatas;
        starters = {};
        bench = {};
        int index = 0;
        for (const auto& row : TutorialFootballerDatabase::GetAll()) {
            if (row.HomeType != (isMine ? 1 : 2) || index >= StaringMemberNum + BenchMemberNum) continue;
            auto footballer = std::make_shared<MatchFootballer>();
            footballer->id = id++;
            footballer->footballer_id = row.FootballerId;
            bool isKeeper = index == keeperSlot;
            Info info(footballer, 0, isKeeper ? 1 : index < keeperSlot ? index + 2 : index + 1);
            info.IsMyTeam = isMine;
            info.IsGoalKeeper = isKeeper;
            info.isCaptain = index == 0;
            if (index == 0) (isMine ? MyTeamCaptainID : VsTeamCaptainID) = footballer->id;
            info.UniformMasterID = isMine ? homeUniformMasterID : awayUniformMasterID;
            info.FieldTextureUniformID = isMine ? homeUniformTextureID : awayUniformTextureID;
            info.KeeperTextureUniformID = isMine ? homeKeeperUniformTextureID : awayKeeperUniformTextureID;
            info.UniformTextureID = isKeeper ? info.KeeperTextureUniformID : info.FieldTextureUniformID;
            (index < StaringMemberNum ? starters[index] : bench[index - StaringMemberNum]) = info;
            ++index;
        }
    }
}

std::vector<const MatchFootballerInfo*> MatchScenePlaybackManager::LineUp() const {
    std::vector<const Info*> all;
    auto add = [&](const auto& members) {
        for (const auto& member : members)
            if (member) all.push_back(&*member);
    };
    add(MyTeamStartingMemberDatas);
    add(VsTeamStartingMemberDatas);
    add(MyTeamBenchMemberDatas);
    add(VsTeamBenchMemberDatas);
    return all;
}

// Finds a footballer by match ID, card ID or person ID. Match IDs are tried first, because only they are
// unique: the same card can play on both sides.
const MatchFootballerInfo* MatchScenePlaybackManager::FindFootballer(int footballerID) const {
    if (footballerID == 0) return nullptr;
    const auto all = LineUp();
    for (const Info* info : all)
        if (info->MatchID() == footballerID) return info;
    for (const Info* info : all)
        if (info->IsFootballerIDCheck(footballerID)) return info;
    return nullptr;
}

bool MatchScenePlaybackManager::HasID(const Info& info, int footballerID) const {
    if (!info.IsFootballerIDCheck(footballerID)) return false;
    const Info* first = FindFootballer(footballerID);
    return info.MatchID() == footballerID || !first || first->MatchID() != footballerID;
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
