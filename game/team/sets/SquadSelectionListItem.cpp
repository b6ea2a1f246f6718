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

Info InfoOfAvailable(const UserTeam& team) {
    MatchTeam matchTeam;
    matchTeam.CopyFromUserTeam(team);
    Info info;
    info.Type = static_cast<TeamType>(team.team_type);
    info.TeamID = team.id;
    info.SetID = team.team_set_id;
    info.IsCurrentSelecting = team.current_flag != 0;
    info.CaptainID = team.user_footballer_captain_id.value_or(0);
    if (!info.CaptainID) info.CaptainID = team.user_footballer1_id;
    info.TeamPower = TeamManager::Instance()->GetTeamTotalPowerByTeam(team);
    info.TeamName = matchTeam.team_name;
    info.LastUpDataTime = MenuUtility::GetDateText(team.latest_save_team_dt);
    return info;
}

Info InfoOfLocked(const TeamAddConditionMaster& condition) {
    Info info;
    info.Type = static_cast<TeamType>(condition.TeamType);
    info.SetID = condition.SetId;
    info.ConditionType = static_cast<Info::UnlockConditionType>(condition.ConditionType);
    info.ConditionValue = condition.ConditionValue;
    auto player = UserDataManager::Instance();
    const int currentValue = info.ConditionType == Info::UnlockConditionType::Coin ? player->GetCoinNum()
                             : player->UserData                                    ? player->UserData->level
                                                                                   : 0;
    info.Lock = currentValue < info.ConditionValue ? Info::LockState::Locked : Info::LockState::Unlockable;
    return info;
}

}  // namespace

std::vector<Info> TeamSelectionNodeInfo::GetNodeInfoList(TeamType type, bool onlyOwned) {
    constexpr int MaxSets = 3;
    std::vector<Info> owned, others;
    auto teams = TeamManager::Instance();
    for (const auto& team : teams->GetUserTeamListBySelection(type)) owned.push_back(InfoOfAvailable(*team));
    std::stable_sort(owned.begin(), owned.end(),
                     [](const Info& a, const Info& b) { return a.SetID < b.SetID; });
    if (onlyOwned) return owned;
    for (const auto& condition : TeamAddConditionDatabase::GetByTeamType(type))
        if (condition.SetId <= MaxSets && !teams->GetUserTeamBySelection(type, condition.SetId))
            others.push_back(InfoOfLocked(condition));
    owned.insert(owned.end(), others.begin(), others.end());
    return owned;
}

void SquadSelectionListItem::SetupSquadItem(const Info& newInfo, engine::Action<Info> newOnPress) {
    info = newInfo;
    onPress = std::move(newOnPress);
    SelectButton->Object()->SetActive(info.Lock == Info::LockState::Unlock);
    UnlockButton->Object()->SetActive(info.Lock == Info::LockState::Unlockable);
    LockedButton->Object()->SetActive(info.Lock == Info::LockState::Locked);
    const bool isOwned = info.Lock == Info::LockState::Unlock;
    UnLockedBase->SetActive(isOwned);
    LockedBase->SetActive(!isOwned);
    CurrentFrame->SetActive(isOwned && info.IsCurrentSelecting);
    isOwned ? SetupUnlockSquadItem() : SetuplockedSquadItem();
}

void SquadSelectionListItem::SetupUnlockSquadItem() {
    Title->SetText(info.TeamName);
    TotalPower->SetText(std::to_string(info.TeamPower));
    Date->SetText(info.LastUpDataTime);
    Footballer->SetupWithUserData(FootballerIcon::ViewType::PresentList, info.CaptainID,
                                  FootballerSortType::Non, FootballerGridPositionType::None, TeamType::None);
}

void SquadSelectionListItem::SetuplockedSquadItem() {
    const bool isForCoins = info.ConditionType == Info::UnlockConditionType::Coin;
    Coins->Object()->SetActive(isForCoins);
    LockedIcon->SetActive(!isForCoins);
    if (isForCoins)
        Coins->SetupWithMasterData(ItemIcon::ViewType::SquadSelection,
                                   GameDefinition::Specification::CoinItemID, 1, false);
    LockedText->SetText(
        TextOf(isForCoins ? "SQUAD_SELECTION_CONDITION_COIN" : "SQUAD_SELECTION_CONDITION_CLUB_LEVEL",
               info.ConditionValue));
}

REGISTER_COMPONENT(SquadSelectionListItem)

}  // namespace game
