/*
 * Keeps two lists: the footballers as passed in, and the filtered and sorted entries that the grid
 * displays. A change of filter, sort type or direction is saved in the settings and rebuilds the
 * entries from the original list, so footballers hidden by one filter can return with the next.
 * Grid cells are bound by index to the current entries. Refresh replaces the data of both lists
 * without filtering or sorting again.
 */
#include "game/cards/lists/MemberListBase.h"

#include "engine/core/Register.h"
#include "game/cards/lists/PickOutFootballerDialog.h"
#include "game/cards/lists/SortFootballerDialog.h"
#include "game/core/SaveDataUtility.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {

void MemberListBase::OnCreated() {
    // The settings replace the defaults from the header, so they must be read before the first
    // list is shown.
    CurrentSortType = static_cast<FootballerSortType>(SaveDataUtility::GetInt(SettingKey("ConditionSort")));
    IsAscending = SaveDataUtility::GetInt(SettingKey("AscendingSort")) == 1;
    Filter = {SaveDataUtility::GetInt(SettingKey("PickOutPosition")),
              SaveDataUtility::GetInt(SettingKey("PickOutRarity"))};
    // The toggle is optional; a screen may leave it unassigned.
    if (ReverserToggleButton) ReverserToggleButton->SetActive(IsAscending);
}

engine::Routine MemberListBase::ShowMembers(std::vector<Footballer> footballers) {
    OriginalDataList = std::move(footballers);
    return UpdatePageProcess();
}

// Filters and sorts the footballers, and fills the grid with them.
engine::Routine MemberListBase::UpdatePageProcess() {
    // Runs at once, not when the returned routine runs. Subclasses are then told about the new
    // entries before the grid binds cells to them.
    UpdateEntries();
    OnListChanged();
    return Grid->Show("UI/Other/Prefabs/FootballerGridItem", {ListType, Columns}, CurrentDataList.size(),
                      {this, &MemberListBase::ShowEntry});
}

void MemberListBase::UpdateEntries() {
    CurrentDataList.clear();
    for (const Footballer& footballer : UserFootballerManager::GetUserFootballerByPickOut(
             OriginalDataList, Filter.positions, Filter.rarities)) {
        auto entry = std::make_shared<GridListNodeData>();
        // The position is chosen for each footballer by the subclass and determines the total
        // power stored in the entry.
        entry->InitializeForUserFootballer(footballer, Object(), DisplayPositionOf(*footballer));
        CurrentDataList.push_back(entry);
    }
    CurrentDataList =
        SortExtensions::GetSortedNodeList(std::move(CurrentDataList), CurrentSortType, IsAscending);
}

// The index refers to CurrentDataList, so the grid's cell count must match the size of that list.
void MemberListBase::ShowEntry(int index, engine::Ptr<engine::SceneObject> node) {
    const auto& entry = CurrentDataList[static_cast<std::size_t>(index)];
    auto cell = node->Get<GridListItem>();
    node->name = "Item" + std::to_string(index);
    cell->ShowFootballer(entry->UserFootballer->id, FootballerIcon::ViewType::SquadRoster, CurrentSortType,
                         entry->GridPositionType, TeamType);
    // Comes last so that the subclass can adjust the finished card.
    SetUpItem(*cell, *entry);
}

void MemberListBase::Refresh() {
    auto owned = UserFootballerManager::Instance();
    for (Footballer& footballer : OriginalDataList) {
        auto updated = owned->GetUserFootbalerByKey(footballer->id);
        // A footballer that the manager no longer returns keeps his old data and stays in the
        // list.
        if (updated) footballer = updated;
    }
    for (const auto& entry : CurrentDataList) {
        auto updated = owned->GetUserFootbalerByKey(entry->UserFootballer->id);
        // The entry is updated in place and keeps its position type, so pointers to it stay valid
        // and its place in the list doesn't change.
        if (updated) entry->InitializeForUserFootballer(updated, Object(), entry->GridPositionType);
    }
    Grid->Rebind();
}

void MemberListBase::Clear() {
    OriginalDataList.clear();
    CurrentDataList.clear();
    Grid->Clear();
}

void MemberListBase::SetFilter(FootballerFilter filter) {
    StoreFilter(filter);
    StartRoutine(UpdatePageProcess());
}

// Only stores the default filter. The grid shows the change the next time the entries are rebuilt.
void MemberListBase::ResetFootballerPickOutState() { StoreFilter({}); }

void MemberListBase::StoreFilter(FootballerFilter filter) {
    Filter = filter;
    SaveDataUtility::Set(SettingKey("PickOutPosition"), filter.positions);
    SaveDataUtility::Set(SettingKey("PickOutRarity"), filter.rarities);
    SaveDataUtility::SaveUserData();
}

engine::Routine MemberListBase::ShowPickOutDialog() {
    auto filter = co_await PickOutFootballerDialog::Choose(Filter);
    // Without a result from the dialog, the filter and the list stay unchanged.
    if (filter) SetFilter(*filter);
}

engine::Routine MemberListBase::ChooseSort() {
    auto sortType = co_await SortFootballerDialog::Choose(CurrentSortType);
    if (!sortType) co_return;
    CurrentSortType = *sortType;
    // Saved as a number, which OnCreated converts back to the enum.
    SaveDataUtility::Set(SettingKey("ConditionSort"), static_cast<std::int32_t>(*sortType));
    SaveDataUtility::SaveUserData();
    co_await UpdatePageProcess();
}

void MemberListBase::OnClickReverseButton() {
    IsAscending = !IsAscending;
    // Stored as 1 for ascending and 0 for descending, matching the comparison with 1 in OnCreated.
    SaveDataUtility::Set(SettingKey("AscendingSort"), IsAscending ? 1 : 0);
    SaveDataUtility::SaveUserData();
    StartRoutine(UpdatePageProcess());
}

}  // namespace game
