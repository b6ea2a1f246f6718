/*
 * Sends the squad requests to the server, stores the replies and answers questions about squads
 * from what is stored. A successful fetch replaces the data of one side, while added and saved
 * squads go into the list of all squads and the map of their member IDs, which change together.
 * The lookup and power functions send nothing, so they see only what an earlier request has
 * stored. The next championship match takes two steps: its details are set first, then its
 * opponent is fetched once.
 */
#include "game/net/club/TeamManager.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/MatchTeam.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/ui/dialog/CommonDialog.h"

namespace game {
namespace {

// Yields -1 while no user data is loaded, so callers can use the result without a null check.
int PlayerUserId() {
    auto user = UserDataManager::Instance()->UserData;
    return user ? user->id : -1;
}

// If the server has rejected a squad, returns the text key of the reason. Otherwise returns null.
const char* RefusalTextKey(const MessageUserSaveUserTeam& message) {
    // The order matters if several flags are set, because only the first match is reported.
    if (message.IsIncludeSameFootballer) return "ERROR_SAVE_TEAM_INCLUDE_SAME_FOOTBALLER";
    if (message.IsIncludeTradingFootballer) return "ERROR_SAVE_TEAM_INCLUDE_TRADING";
    if (message.IsIncludeRemovedFootballer) return "ERROR_SAVE_TEAM_INCLUDE_REMOVED";
    if (message.IsNotIncludeRuledFootballer) return "ERROR_SAVE_TEAM_NOT_INCLUDE_RULED_FOOTBALLER";
    return nullptr;
}

// Null entries must be skipped, because the TeamMemberFootballer constructor dereferences its
// pointer. The result can therefore be shorter than the input, and an index in it is not a slot
// number.
template <class Footballers>
TeamManager::Members ToMembers(const Footballers& footballers) {
    TeamManager::Members members;
    for (const auto& footballer : footballers)
        if (footballer) members.emplace_back(footballer);
    return members;
}

}  // namespace

// Fetches a squad and stores it for one side.
engine::Task<bool> TeamManager::GetTeamAPI(Side side, TeamRequest request) {
    // A user ID of 0 is replaced by the player's own ID; any other value is sent as it is.
    auto message = MessageUserGetUserTeam::New({.user_id = request.userID ? request.userID : PlayerUserId(),
                                                .team_type = static_cast<int>(request.type),
                                                .team_set_id = request.teamSetID,
                                                .footballer_flag = request.withFootballers,
                                                .random_flag = request.isRandom});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;

    // The whole reply becomes the side's data, so changes made to the previous footballer list are
    // dropped. This happens only after the null check, which keeps the old squad when a request
    // fails.
    DataOf(side) = reply;
    // Update the player's footballers, because they may have played matches since they were last fetched.
    if (side == Side::MyTeam)
        UserFootballerManager::Instance()->UpdateUserFootballers(reply->user_footballer_list);
    co_return true;
}

engine::Task<bool> TeamManager::GetAllTeamAPI() {
    auto message = MessageUserGetAllUserTeam::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;

    // The list is replaced as a whole, unlike in CacheTeam, which exchanges single squads.
    AllMyTeamList = reply->user_teams;
    MemberChangeList = reply->user_team_member_changes;
    TacticChangeList = reply->user_team_tactic_changes;
    for (const auto& team : AllMyTeamList) UpdateAllFootballerIDsByTeam(team);
    co_return true;
}

// The reply contains the new squad, so it can be cached directly and the lookup functions find it
// without another GetAllTeamAPI.
engine::Task<bool> TeamManager::AddTeamAPI(TeamType type, int setTeamID) {
    auto message = MessageUserAddUserTeam::New({.team_type = static_cast<int>(type), .set_id = setTeamID});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;

    CacheTeam(reply->user_team);
    // Items and points come from the same reply, which keeps the player's stored holdings in step
    // with the new squad.
    auto player = UserDataManager::Instance();
    player->UpdataUserItemList(reply->user_items);
    player->UpdataUserPoint(reply->user_point, false);
    co_return true;
}

engine::Task<bool> TeamManager::SaveTeamAPI(int teamID, std::shared_ptr<MatchTeam> saveTeam) {
    auto message = MessageUserSaveUserTeam::New({.team_id = teamID, .team = saveTeam});
    co_await message->Send();

    // A refusal is read from flags on the message itself, so it is checked before the reply. No
    // cache has been touched at this point.
    if (const char* refusal = RefusalTextKey(*message)) {
        co_await CommonDialog::ShowMessage(TextOf(refusal));
        // The server no longer knows one of the chosen footballers, so the player's list is
        // fetched again before the caller continues.
        if (message->IsIncludeRemovedFootballer)
            co_await UserFootballerManager::Instance()->GetAllUserFootballersAPI();
        co_return false;
    }

    auto reply = message->ReceiveData();
    // A reply without a squad counts as a failure, because ReplaceMyTeam dereferences the squad.
    if (!reply || !reply->user_team) co_return false;

    // The saved squad becomes the one in MyTeamData, whatever was loaded there before. The reply
    // can also hold other squads in update_teams, and these go only into the caches.
    ReplaceMyTeam(reply->user_team);
    CacheTeam(reply->user_team);
    for (const auto& [id, team] : reply->update_teams) CacheTeam(team);
    co_return true;
}

// Replaces the squad in MyTeamData, including its footballers.
void TeamManager::ReplaceMyTeam(const Team& team) {
    // SetTeamFootballer ignores a side without data, so an empty record is created first.
    // Otherwise the footballers would be lost when no squad had been fetched yet.
    if (!MyTeamData) MyTeamData = std::make_shared<MessageUserGetUserTeam::MessageReceiveData>();
    MyTeamData->user_team = team;

    constexpr bool isMySelf = true;
    List<UserFootballer> members = Empty;
    // Null entries are left out because the sort in SetTeamFootballer dereferences each one.
    for (const auto& footballer : team->GetAllUserFootballerList(isMySelf))
        if (footballer) members.push_back(footballer);
    SetTeamFootballer(std::move(members), Side::MyTeam);
}

void TeamManager::SetChampionshipNextVsVariables(MessageGetTeamInfo::CSMatchType matchType, int nextMatchID,
                                                 std::shared_ptr<ChampionshipUser> homeUser,
                                                 std::shared_ptr<ChampionshipUser> awayUser) {
    ChampionshipNextMatchData.NextMatchType = matchType;
    ChampionshipNextMatchData.NextMatchID = nextMatchID;
    ChampionshipNextMatchData.NextHomeUser = std::move(homeUser);
    ChampionshipNextMatchData.NextAwayUser = std::move(awayUser);
    // Marks the opponent as still to be fetched. Until that happens, the NextVs fields keep the
    // values of the previous match.
    IsSetChampionshipNextVsVariables = true;
}

// The flag is reset along with the data, so that a later fetch does not send a request for the
// emptied match.
void TeamManager::ClearChampionshipNextVsVariables() {
    ChampionshipNextMatchData = {};
    IsSetChampionshipNextVsVariables = false;
}

// Fetches the opponent of the next championship match and stores it in ChampionshipNextMatchData. Does
// nothing if this has already been attempted. Returns true if the opponent's squad is known.
engine::Task<bool> TeamManager::GetSetChampionshipNextVsTeamIfNeeded() {
    auto& next = ChampionshipNextMatchData;
    const bool isNeeded = IsSetChampionshipNextVsVariables;
    if (!isNeeded) co_return next.NextVsTeam != nullptr;

    // Cleared before the first wait, so a second call made meanwhile sends no duplicate request;
    // it returns false because NextVsTeam is null. A failed attempt is not repeated until
    // SetChampionshipNextVsVariables is called again.
    IsSetChampionshipNextVsVariables = false;
    next.NextVsTeam = nullptr;
    const int playerId = PlayerUserId();
    // The player must be one of the two clubs, since the opponent is defined as the other one. If
    // neither matches, no request is sent.
    const bool isHome = next.NextHomeUser && next.NextHomeUser->user_id == playerId;
    const bool isAway = next.NextAwayUser && next.NextAwayUser->user_id == playerId;
    if (!isHome && !isAway) co_return false;

    auto message = MessageGetTeamInfo::New({.type = next.NextMatchType, .match_id = next.NextMatchID});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;

    auto opponent = isHome ? next.NextAwayUser : next.NextHomeUser;
    if (!opponent) co_return false;

    // Clubs without a user ID are also computer-controlled, even if they have another type.
    const bool isComputer = opponent->type == ChampionshipUser::TeamType::CPUData || opponent->user_id < 1;
    if (isComputer) {
        // Works on a copy, because the original object is shared with NextHomeUser or NextAwayUser
        // and its type must not change there.
        opponent = std::make_shared<ChampionshipUser>(*opponent);
        opponent->type = ChampionshipUser::TeamType::CPUData;
        const auto match = ChallengeMatchDatabase::Get(opponent->challenge_team_id);
        next.NextVsUserUniformID = match.UniformId;
        next.NextVsUserEmblemID = match.EmblemId;
    } else {
        const bool isFetched = co_await FetchOpponentClub(opponent->user_id);
        if (!isFetched) co_return false;
    }

    // These fields are set only after every step that can fail. A non-null NextVsTeam therefore
    // means that the opponent's kit, emblem and footballers are in place too.
    next.NextVsChampionshipUser = opponent;
    next.NextVsTeamFootballerList = isHome ? reply->away_footballers : reply->home_footballers;
    next.NextVsTeam = isHome ? reply->away_match_team : reply->home_match_team;
    co_return next.NextVsTeam != nullptr;
}

// Fetches the footballers, kit and emblem of a championship opponent who is a player.
engine::Task<bool> TeamManager::FetchOpponentClub(int userId) {
    // Both lookups must succeed. If either fails, the caller stops before it sets NextVsTeam.
    const bool hasFootballers =
        co_await UserFootballerManager::Instance()->ApiGetSearchedUsersAllFootabllers(userId);
    if (!hasFootballers) co_return false;

    co_await UserDataManager::Instance()->GetUserData(userId);
    auto club = UserDataManager::Instance()->SearchUserData;
    if (!club) co_return false;

    auto uniform = ItemDatabaseExtention::GetUniformMaster(*club);
    // Kit 1 is the fallback for a club whose kit has no master data.
    ChampionshipNextMatchData.NextVsUserUniformID = uniform ? uniform->Id : 1;
    ChampionshipNextMatchData.NextVsUserEmblemID = ItemDatabaseExtention::GetUserDataEmblemId(*club);
    co_return true;
}

// Null entries are filtered out here, which is why the two functions below can dereference each
// squad unchecked.
List<UserTeam> TeamManager::GetUserTeamListBySelection(TeamType type) const {
    List<UserTeam> teams = Empty;
    for (const auto& team : AllMyTeamList)
        if (team && team->team_type == static_cast<int>(type)) teams.push_back(team);
    return teams;
}

TeamManager::Team TeamManager::GetUserTeamBySelection(TeamType type, int setID) const {
    for (const auto& team : GetUserTeamListBySelection(type))
        if (team->team_set_id == setID) return team;
    return nullptr;
}

TeamManager::Team TeamManager::GetCurrentTeam(TeamType type) const {
    for (const auto& team : GetUserTeamListBySelection(type))
        if (team->current_flag == CurrentTeam) return team;
    return nullptr;
}

// A footballer who belongs to several squads appears once, and the ID 0 is removed because it
// stands for no footballer. For example, member lists 5, 8, 0 and 8, 9, 0 give 5, 8, 9.
std::set<int> TeamManager::GetUserFootballerIDListInAllMyTeams() const {
    std::set<int> ids;
    for (const auto& [team, members] : AllMyTeamUserFootballerIDs) ids.insert(members.begin(), members.end());
    ids.erase(0);
    return ids;
}

// Stores a squad from a server reply. It replaces the cached squad with the same ID.
void TeamManager::CacheTeam(const Team& team) {
    // Both caches must be updated for the same squad, or the list and the member IDs would
    // disagree. Each call ignores a null squad.
    UpdateAllTeamListByTeam(team);
    UpdateAllFootballerIDsByTeam(team);
}

void TeamManager::UpdateAllTeamListByTeam(const Team& team) {
    if (!team) return;

    auto existing = std::find_if(AllMyTeamList.begin(), AllMyTeamList.end(),
                                 [&](const auto& other) { return other && other->id == team->id; });
    // Replacing the entry in place keeps the order of the list; a squad with a new ID goes to the
    // end.
    if (existing == AllMyTeamList.end())
        AllMyTeamList.push_back(team);
    else
        *existing = team;
}

void TeamManager::UpdateAllFootballerIDsByTeam(const Team& team) {
    if (team) AllMyTeamUserFootballerIDs[team->id] = team->GetUserFootballerIDList();
}

TeamManager::Members TeamManager::GetAllUserFootballer(const TeamMembers& team, bool isMySelf) const {
    return ToMembers(team.GetAllUserFootballerList(isMySelf));
}

TeamManager::Members TeamManager::GetChallengeMembers(const TeamMembers& team) const {
    const auto& footballers = ChallengeData.NPCChallengeFootballerList;
    Members members;
    // Walks the squad's IDs rather than the footballer list, which gives the result its slot
    // order. IDs without a match are skipped.
    for (int id : team.GetUserFootballerIDList()) {
        const auto found = std::ranges::find_if(
            footballers, [id](const auto& footballer) { return footballer && footballer->id == id; });
        if (found != footballers.end()) members.emplace_back(*found);
    }
    return members;
}

TeamManager::Members TeamManager::GetAllUserFootballerListForChampionship() const {
    return ToMembers(ChampionshipNextMatchData.NextVsTeamFootballerList);
}

TeamManager::Footballer TeamManager::GetCaptainFootballer(TeamType type) const {
    const auto team = GetCurrentTeam(type);
    // A missing captain and a captain ID of 0 are treated alike: both lead to a null result.
    const int captainID = team ? team->user_footballer_captain_id.value_or(0) : 0;
    return captainID ? UserFootballerManager::Instance()->GetUserFootbalerByKey(captainID) : nullptr;
}

// Converts between two kinds of ID: the captain is stored by the ID of the player's own
// footballer, while this returns the footballer_id of the card.
int TeamManager::GetCaptainFootballerID(TeamType type) const {
    auto captain = GetCaptainFootballer(type);
    return captain ? captain->footballer_id : 0;
}

bool TeamManager::IsCaptain(const TeamData& data, int userFootballerID) {
    // An unset captain ID compares unequal to every number, so a squad without a captain gives
    // false even for ID 0.
    return data && data->user_team && data->user_team->user_footballer_captain_id == userFootballerID;
}

int TeamManager::GetTeamTotalPowerByTeam(const TeamMembers& team, bool isMySelf) const {
    int power = 0;
    // Here the index is the slot number, so empty slots stay in the list as null. Removing them
    // would pair footballers with the wrong cells.
    auto starters = team.GetStartMemberUserFootballerList(isMySelf);
    for (int slot = 0; slot < TeamMembers::StartSlotCount; ++slot)
        if (const auto& footballer = starters[static_cast<std::size_t>(slot)])
            power += footballer->GetTotalPower(GridFromDetailPosition(team.Cell(slot)));
    return power;
}

// Footballers and grid IDs are paired by index, and surplus entries in the longer list are
// ignored: 11 footballers with 10 grid IDs give the sum of the first 10. The raw grid ID is passed
// because TeamMemberFootballer::GetTotalPower converts it.
int TeamManager::GetTeamModifiedTotalPower(const Members& footballerList,
                                           const std::vector<int>& gridIDList) {
    int power = 0;
    for (std::size_t i = 0; i < std::min(footballerList.size(), gridIDList.size()); ++i)
        power += footballerList[i].GetTotalPower(gridIDList[i]);
    return power;
}

// Returns the footballers in the slots from `fromSlot` up to, but not including, `toSlot`.
List<UserFootballer> TeamManager::MembersOf(const TeamData& data, int fromSlot, int toSlot) {
    if (!data || !data->user_team) return List<UserFootballer>();

    const std::vector<int> ids = data->user_team->GetUserFootballerIDList();
    // The ID list must hold at least `toSlot` entries, one per slot, or these iterators would run
    // past its end.
    const auto first = ids.begin() + fromSlot;
    const auto last = ids.begin() + toSlot;
    List<UserFootballer> members = Empty;
    // The result follows the order of user_footballer_list, not the slots. If the first two slots
    // hold IDs 30 and 12 and the list is sorted by ID, 12 comes first.
    for (const auto& footballer : data->user_footballer_list) {
        const bool isInSlots = footballer && std::find(first, last, footballer->id) != last;
        if (isInSlots) members.push_back(footballer);
    }
    return members;
}

List<UserFootballer> TeamManager::StartersOf(const TeamData& data) {
    return MembersOf(data, 0, TeamMembers::StartSlotCount);
}
List<UserFootballer> TeamManager::GetMyTeamSubMemberList() const {
    return MembersOf(MyTeamData, TeamMembers::StartSlotCount, TeamMembers::SlotCount);
}

// Only missing data gives 999. Data without a squad gives 0, because StartersOf then returns an
// empty list.
int TeamManager::PowerOf(const TeamData& data) {
    constexpr int unknownPower = 999;
    if (!data) return unknownPower;

    int power = 0;
    // No position is passed, so the sum can differ from GetTeamTotalPowerByTeam for the same
    // squad.
    for (const auto& footballer : StartersOf(data))
        power += footballer->GetTotalPower(FootballerGridPositionType::None);
    return power;
}

// The list must not contain null entries, because the comparison reads each ID. If the side has no
// data, the list is discarded.
void TeamManager::SetTeamFootballer(List<UserFootballer> footballers, Side side) {
    std::stable_sort(footballers.begin(), footballers.end(),
                     [](const auto& a, const auto& b) { return a->id < b->id; });
    if (auto& data = DataOf(side)) data->user_footballer_list = std::move(footballers);
}

void TeamManager::UpdateUserFootballersInTeam(Side side) {
    auto& data = DataOf(side);
    if (!data) return;
    // Footballers that the manager doesn't find keep their present data. Since the lookup is by
    // ID, the sorted order is preserved.
    for (auto& footballer : data->user_footballer_list)
        if (auto updated = UserFootballerManager::Instance()->GetUserFootbalerByKey(footballer->id))
            footballer = updated;
}

int TeamManager::GetAllFootballerStaminaItemNum(const TeamMembers& team, int masterItemID) const {
    int count = 0;
    // UserFootballerData is set for each member here, because GetAllUserFootballer builds them
    // from the footballers of real users.
    for (const auto& member : GetAllUserFootballer(team))
        count += member.UserFootballerData->GetMaxStaminaItemNum(masterItemID);
    return count;
}

// A squad without known footballers counts as fully rested, since there is no one to fail the
// test.
bool TeamManager::IsAllFootballerInTeamStaminaMax(const TeamMembers& team) const {
    auto members = GetAllUserFootballer(team);
    return std::all_of(members.begin(), members.end(),
                       [](const auto& member) { return member.UserFootballerData->IsStaminaMax(); });
}

void TeamManager::ChangeUniformSet(const UserData& userData, bool isSetBodyType) {
    auto uniform = ItemDatabaseExtention::GetUniformMaster(userData);
    // Without master data for the kit, the previous kit and sleeves stay selected.
    if (!uniform) return;

    UserFiledPlayerUniformID = uniform->Texture1;
    UserKeeperUniformID = uniform->GkTexture1;
    UserFiledPlayerLogoID = uniform->ChestLogo1;
    UserKeeperLogoID = uniform->GkChestLogo1;
    // The sleeve value is a plain number from the master data, so it is converted only if BodyType
    // defines it. Otherwise the previous body type remains.
    if (isSetBodyType && Utility::IsEnumDefined<BodyType>(uniform->Sleeve1))
        UserBodyType = static_cast<BodyType>(uniform->Sleeve1);
}

REGISTER_COMPONENT(TeamManager)

}  // namespace game
