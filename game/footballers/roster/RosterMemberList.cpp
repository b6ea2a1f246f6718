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

// Another tab, filter or order begins the choice anew.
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
    const engine::Action<> choose(this, [this, id] { OnSelectedItemAction(id); }), look(this, [this, id] {
        if (!detail.IsRunning()) detail = StartRoutine(OpenCardDetailDialog(id));
    });
    cell.GetGridItemTouch()->SetUp(ListType == ListNodeType::RosterList ? look : choose, look);
    cell.GetGridItemTouch()->SetIconPossibleTouch(!IsRestricted(*entry.UserFootballer));
    ShowChosen(cell, id);
}

void RosterMemberList::ShowChosen(GridListItem& cell, int id) const {
    const auto& chosen = CurrentSelectedUserFootabllerIDList;
    const auto place = std::ranges::find(chosen, id);
    cell.GetGridItemTouch()->SetActiveSelectFrame(place != chosen.end(),
                                                  static_cast<int>(place - chosen.begin()) + 1);
}

void RosterMemberList::OnSelectedItemAction(int id) {
    auto& chosen = CurrentSelectedUserFootabllerIDList;
    if (std::erase(chosen, id) == 0) chosen.push_back(id);
    for (const auto& cell : Grid->GridItemList()) ShowChosen(*cell, cell->ID);
    OnSelectionChanged();
}

// Afterwards he may be locked. Then he can't be sold any more, though he was chosen.
engine::Routine RosterMemberList::OpenCardDetailDialog(int id) {
    auto dialog = FootballerDetailDialog::GenerateByUserFootballer(id);
    if (!dialog) co_return;
    if (ListType == ListNodeType::RosterSell) dialog->DisableLockButton();
    co_await dialog->Show();
    auto now = UserFootballerManager::Instance()->GetUserFootbalerByKey(id, true);
    if (!now || IsRestricted(*now)) std::erase(CurrentSelectedUserFootabllerIDList, id);
    Refresh();
    OnSelectionChanged();
}

REGISTER_COMPONENT(RosterMemberList)

}  // namespace game
