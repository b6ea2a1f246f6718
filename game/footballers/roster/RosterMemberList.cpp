/*
 * Manages which footballers are selected in the roster's list and what touching a card does.
 * SetUpEveryOpen stores the list type and the squad members, on which the behavior of the cells
 * and IsRestricted depend, before it fills the list. Taps then change the ordered list of selected
 * IDs, and OnSelectionChanged fires after each change so that listeners read the new state.
 * Viewing a footballer's details can also end his selection.
 */
#include "game/footballers/roster/RosterMemberList.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/footballers/detail/FootballerDetailDialog.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/shop/InventoryController.h"

namespace game {

// This isn't a coroutine itself: the members are set as soon as it is called, and the caller
// awaits the routine of ShowMembers.
engine::Routine RosterMemberList::SetUpEveryOpen(ListNodeType newListType,
                                                 std::vector<Footballer> footballers) {
    ListType = newListType;
    CurrentContainAllTeamFootballerIDList = TeamManager::Instance()->GetUserFootballerIDListInAllMyTeams();
    InventoryController::InventoryAddActionSetup(TotalView);
    return ShowMembers(std::move(footballers));
}

// Clears the selection when the tab, the filter or the sort order changes.
void RosterMemberList::OnListChanged() {
    CurrentSelectedUserFootabllerIDList.clear();
    OnSelectionChanged();
}

// Restrictions exist only on the sale tab, so locked footballers and squad members can still
// receive items. Squad membership is as of the last SetUpEveryOpen.
bool RosterMemberList::IsRestricted(const UserFootballer& footballer) const {
    return ListType == ListNodeType::RosterSell &&
           (footballer.lock_flag == UserFootballer::LockFlag::On ||
            CurrentContainAllTeamFootballerIDList.contains(footballer.id));
}

void RosterMemberList::SetUpItem(GridListItem& cell, const GridListNodeData& entry) {
    const int id = entry.UserFootballer->id;
    const engine::Action<> choose(this, [this, id] { OnSelectedItemAction(id); });
    const engine::Action<> showDetails(this, [this, id] {
        // Ignores further presses while a details dialog is still open, so that dialogs don't pile
        // up.
        if (!detailDialog.IsRunning()) detailDialog = StartRoutine(OpenCardDetailDialog(id));
    });
    const bool isSelectable = ListType != ListNodeType::RosterList;
    // On the plain list there is nothing to select, so both actions open the details.
    cell.GetGridItemTouch()->SetUp(isSelectable ? choose : showDetails, showDetails);
    cell.GetGridItemTouch()->SetIconPossibleTouch(!IsRestricted(*entry.UserFootballer));
    UpdateSelectFrame(cell, id);
}

// Displays the position of a selected footballer in the order of selection.
void RosterMemberList::UpdateSelectFrame(GridListItem& cell, int id) const {
    const auto& chosen = CurrentSelectedUserFootabllerIDList;
    const auto found = std::ranges::find(chosen, id);
    // With the selection {7, 3, 9}, footballer 3 gets number 2. For one who isn't selected, the
    // number is one past the count, but the frame is inactive then.
    const int number = static_cast<int>(found - chosen.begin()) + 1;
    cell.GetGridItemTouch()->SetActiveSelectFrame(found != chosen.end(), number);
}

// Selects or deselects a footballer.
void RosterMemberList::OnSelectedItemAction(int id) {
    auto& chosen = CurrentSelectedUserFootabllerIDList;
    const bool wasSelected = std::erase(chosen, id) > 0;
    if (!wasSelected) chosen.push_back(id);
    // All cells are updated, not just the tapped one, because deselecting moves up those selected
    // later. Removing 7 from {7, 3, 9} turns 3 into number 1 and 9 into number 2.
    for (const auto& cell : Grid->GridItemList()) UpdateSelectFrame(*cell, cell->ID);
    OnSelectionChanged();
}

// Opens a footballer's details. Afterwards, removes him from the selection if he can no longer be sold.
engine::Routine RosterMemberList::OpenCardDetailDialog(int id) {
    auto dialog = FootballerDetailDialog::GenerateByUserFootballer(id);
    if (!dialog) co_return;
    if (ListType == ListNodeType::RosterSell) dialog->DisableLockButton();
    co_await dialog->ShowUntilAnswered();

    // Looks the footballer up again, because his data may have changed while the dialog was open.
    // If he is no longer found, he counts as not selectable.
    auto updated = UserFootballerManager::Instance()->GetUserFootbalerByKey(id);
    const bool isSelectable = updated && !IsRestricted(*updated);
    // Does nothing if he wasn't selected, which is common, since details can be opened for any
    // card.
    if (!isSelectable) std::erase(CurrentSelectedUserFootabllerIDList, id);
    Refresh();
    OnSelectionChanged();
}

REGISTER_COMPONENT(RosterMemberList)

}  // namespace game
