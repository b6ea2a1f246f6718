#include "game/footballers/roster/RosterMemberList.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/footballers/detail/FootballerDetailDialog.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/shop/InventoryController.h"

namespace game {

engine::Routine RosterMemberList::SetUpEveryOpen(ListNodeType kind, std::vector<Footballer> footballers) {
    ListType = kind;
    CurrentContainAllTeamFootballerIDList = TeamManager::Instance()->GetUserFootballerIDListInAllMyTeams();
    InventoryController::InventoryAddActionSetup(TotalView);
    return ShowMembers(std::move(footballers));
}

// Clears the selection when the tab, the filter or the sort order changes.
void RosterMemberList::OnListChanged() {
    CurrentSelectedUserFootabllerIDList.clear();
    OnSelectionChanged();
}

bool RosterMemberList::IsRestricted(const UserFootballer& footballer) const {
    return ListType == ListNodeType::RosterSell &&
           (footballer.lock_flag == UserFootballer::LockFlag::On ||
            CurrentContainAllTeamFootballerIDList.contains(footballer.id));
}

void RosterMemberList::SetUpItem(GridListItem& cell, const GridListNodeData& entry) {
    const int id = entry.UserFootballer->id;
    const engine::Action<> choose(this, [this, id] { OnSelectedItemAction(id); }),
        showDetails(this, [this, id] {
            if (!detail.IsRunning()) detail = StartRoutine(OpenCardDetailDialog(id));
        });
    cell.GetGridItemTouch()->SetUp(ListType == ListNodeType::RosterList ? showDetails : choose, showDetails);
    cell.GetGridItemTouch()->SetIconPossibleTouch(!IsRestricted(*entry.UserFootballer));
    UpdateSelectFrame(cell, id);
}

void RosterMemberList::UpdateSelectFrame(GridListItem& cell, int id) const {
    const auto& chosen = CurrentSelectedUserFootabllerIDList;
    const auto position = std::ranges::find(chosen, id);
    cell.GetGridItemTouch()->SetActiveSelectFrame(position != chosen.end(),
                                                  static_cast<int>(position - chosen.begin()) + 1);
}

void RosterMemberList::OnSelectedItemAction(int id) {
    auto& chosen = CurrentSelectedUserFootabllerIDList;
    if (std::erase(chosen, id) == 0) chosen.push_back(id);
    for (const auto& cell : Grid->GridItemList()) UpdateSelectFrame(*cell, cell->ID);
    OnSelectionChanged();
}

// Opens a footballer's details. Afterwards, removes him from the selection if he can no longer be sold.
engine::Routine RosterMemberList::OpenCardDetailDialog(int id) {
    auto dialog = FootballerDetailDialog::GenerateByUserFootballer(id);
    if (!dialog) co_return;
    if (ListType == ListNodeType::RosterSell) dialog->DisableLockButton();
    co_await dialog->Show();
    auto updated = UserFootballerManager::Instance()->GetUserFootbalerByKey(id, true);
    if (!updated || IsRestricted(*updated)) std::erase(CurrentSelectedUserFootabllerIDList, id);
    Refresh();
    OnSelectionChanged();
}

REGISTER_COMPONENT(RosterMemberList)

}  // namespace game
