/*
 * Builds the list of squads for a team type and displays one entry of it in a row. GetNodeInfoList
 * turns the owned teams and, unless only those are wanted, the unlock conditions from the master
 * table into the same Info structure. SetupSquadItem then chooses by the Lock state which button,
 * background and details are visible. Whether a squad is unlockable is worked out when the list is
 * built, so the list has to be built again after the player's coins or level change.
 */
#include "game/team/sets/SquadSelectionListItem.h"

#include "engine/core/Register.h"
#include "game/core/GameDefinition.h"
#include "game/core/TextManager.h"
#include "game/masterdata/competition/TeamAddConditionDatabase.h"
#include "game/net/club/MatchTeam.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/MenuUtility.h"

namespace game {
namespace {

using Info = TeamSelectionNodeInfo;

Info InfoOfOwnedSquad(const UserTeam& team) {
    MatchTeam matchTeam;
    matchTeam.CopyFromUserTeam(team);
    const int captainID = team.user_footballer_captain_id.value_or(0);

    Info info;
    info.Type = static_cast<TeamType>(team.team_type);
    info.TeamID = team.id;
    info.SetID = team.team_set_id;
    info.IsCurrentSelecting = team.current_flag != 0;
    // A missing captain and a captain ID of 0 are treated alike: the first footballer takes the
    // captain's place.
    info.CaptainID = captainID ? captainID : team.user_footballer1_id;
    info.TeamPower = TeamManager::Instance()->GetTeamTotalPowerByTeam(team);
    info.TeamName = matchTeam.team_name;
    info.LastUpDataTime = MenuUtility::GetDateText(team.latest_save_team_dt);
    return info;
}

// Returns the player's coins or club level, depending on the condition for unlocking a squad. Squads without
// a condition can't be unlocked.
int PlayersValueFor(Info::UnlockConditionType condition) {
    auto player = UserDataManager::Instance();
    switch (condition) {
        case Info::UnlockConditionType::Coin:
            return player->GetCoinNum();
        case Info::UnlockConditionType::ClubLevel:
            // Without user data, the level counts as 0, so squads that need level 1 or more stay
            // locked.
            return player->UserData ? player->UserData->level : 0;
        case Info::UnlockConditionType::None:
            break;
    }
    // Lower than any condition value of 0 or more, so the comparison in InfoOfLockedSquad leaves
    // such a squad locked.
    return -1;
}

Info InfoOfLockedSquad(const TeamAddConditionMaster& condition) {
    Info info;
    info.Type = static_cast<TeamType>(condition.TeamType);
    info.SetID = condition.SetId;
    info.ConditionType = static_cast<Info::UnlockConditionType>(condition.ConditionType);
    info.ConditionValue = condition.ConditionValue;
    // Reaching the value exactly is enough: with a condition of 500 coins, a balance of 500 gives
    // Unlockable and 499 gives Locked.
    const bool isUnlockable = PlayersValueFor(info.ConditionType) >= info.ConditionValue;
    info.Lock = isUnlockable ? Info::LockState::Unlockable : Info::LockState::Locked;
    return info;
}

}  // namespace

std::vector<Info> TeamSelectionNodeInfo::GetNodeInfoList(TeamType type, bool onlyOwned) {
    constexpr int MaxSets = 3;
    auto teams = TeamManager::Instance();
    List<UserTeam> ownedTeams = teams->GetUserTeamListBySelection(type);
    // Sort them by their names on the server, so that the order is the same in all languages.
    std::ranges::sort(ownedTeams, {},
                      [](const auto& team) { return std::pair(team->team_name, team->team_set_id); });
    std::vector<Info> squads;
    for (const auto& team : ownedTeams) squads.push_back(InfoOfOwnedSquad(*team));
    if (onlyOwned) return squads;

    // Locked squads follow the owned ones. If the player owns set 1 and the table has conditions
    // for sets 1 to 4, sets 2 and 3 are added: set 1 is owned already, and set 4 exceeds MaxSets.
    for (const auto& condition : TeamAddConditionDatabase::GetByTeamType(type)) {
        const bool isOwned = teams->GetUserTeamBySelection(type, condition.SetId) != nullptr;
        if (condition.SetId <= MaxSets && !isOwned) squads.push_back(InfoOfLockedSquad(condition));
    }
    return squads;
}

// The same row is set up again for other squads, so each object is switched on or off explicitly;
// otherwise parts of the previous squad would stay visible.
void SquadSelectionListItem::SetupSquadItem(const Info& newInfo, engine::Action<Info> newOnPress) {
    info = newInfo;
    onPress = std::move(newOnPress);
    // Unlock marks a squad that is already owned, in contrast to Unlockable, which marks one that
    // can be obtained now.
    const bool isOwned = info.Lock == Info::LockState::Unlock;
    SelectButton->Object()->SetActive(isOwned);
    UnlockButton->Object()->SetActive(info.Lock == Info::LockState::Unlockable);
    LockedButton->Object()->SetActive(info.Lock == Info::LockState::Locked);
    UnLockedBase->SetActive(isOwned);
    LockedBase->SetActive(!isOwned);
    CurrentFrame->SetActive(isOwned && info.IsCurrentSelecting);

    if (isOwned)
        SetupUnlockSquadItem();
    else
        SetuplockedSquadItem();
}

void SquadSelectionListItem::SetupUnlockSquadItem() {
    Title->SetText(info.TeamName);
    TotalPower->SetText(std::to_string(info.TeamPower));
    Date->SetText(info.LastUpDataTime);
    Footballer->SetupWithUserData(FootballerIcon::ViewType::PresentList, info.CaptainID,
                                  FootballerSortType::Non, FootballerGridPositionType::None, TeamType::None);
}

// Displays the price of a squad, or the club level at which it can be unlocked.
void SquadSelectionListItem::SetuplockedSquadItem() {
    const bool isForCoins = info.ConditionType == Info::UnlockConditionType::Coin;
    Coins->Object()->SetActive(isForCoins);
    LockedIcon->SetActive(!isForCoins);
    if (isForCoins)
        Coins->SetupWithMasterData(ItemIcon::ViewType::SquadSelection,
                                   GameDefinition::Specification::CoinItemID);
    const char* conditionKey =
        isForCoins ? "SQUAD_SELECTION_CONDITION_COIN" : "SQUAD_SELECTION_CONDITION_CLUB_LEVEL";
    const bool hasCondition = info.ConditionType != Info::UnlockConditionType::None;
    // Without a condition, conditionKey still names the club level text, so the text is emptied
    // instead, which also removes that of the row's previous squad.
    LockedText->SetText(hasCondition ? TextOf(conditionKey, info.ConditionValue) : "");
}

REGISTER_COMPONENT(SquadSelectionListItem)

}  // namespace game
