/*
 * Keeps the entries and the cells of a grid in step. GridList must be set before UpdatePageProcess
 * runs, which sets up the first cells itself and leaves later refills to onUpdateNode.
 * OnUpdateNode checks its index against the same stored entries.
 */
#include "game/ui/lists/GridListBase.h"

#include <algorithm>

#include "engine/core/Register.h"

namespace game {
namespace {

struct CellSet {
    const char* name;
    float scale;
};
constexpr CellSet cellSets[] = {
    {"GridListSetForSquad", 0.8f},
    {"GridListSetForEquipItem", 0.8f},
    {"GridListSetForRoster", 1},
    {"GridListSetForNormalItem", 1},
    {"GridListSetForSellConfirm", 1},
    {"GridListSetForUseItem", 1},
    {"GridListSetForMuseum", 1},
    {"GridListSetForClubProfileSettingEmblem", 1},
    {"GridListSetForClubProfileSettingUniform", 1},
};

}  // namespace

void GridListBase::SetActiveGridList(bool isState) {
    if (!isState) {
        CurrentDataList.clear();
        if (GridList) GridList->Clear();
    }
    BaseContainer->SetActive(isState);
}

engine::Routine GridListBase::UpdatePageProcess(std::vector<Entry> displayDataList, int boolNum,
                                                int horizontalNum, ListSetBase::UpdateNode onUpdateNode,
                                                SetupItem setupItem) {
    // Stored before the grid is built, because the count below and the check in OnUpdateNode read
    // it.
    CurrentDataList = std::move(displayDataList);
    co_await GridList->InitializeGridSet(ListItemTemplate, boolNum, static_cast<int>(CurrentDataList.size()),
                                         std::move(onUpdateNode), horizontalNum, true);
    const auto& cells = GridList->GridItemList;
    // Cells and entries can differ in number: with 42 cells and 10 entries, only cells 0 to 9 are
    // set up.
    for (std::size_t i = 0; i < cells.size() && i < CurrentDataList.size(); ++i) {
        if (setupItem)
            setupItem(cells[i], CurrentDataList[i], ListType);
        else
            Debug::LogError("グリッドアイテムのセットアップアクションが設定されていません。");
    }
}

void GridListBase::OnUpdateNode(int nodeIndex, ObjectPtr nodeObject, engine::Action<> updateAction) {
    // With 10 entries, index 9 is shown and filled, while -1 and 10 hide the cell and skip
    // updateAction.
    bool isThere = nodeIndex >= 0 && nodeIndex < static_cast<int>(CurrentDataList.size());
    nodeObject->SetActive(isThere);
    if (isThere) updateAction();
}

void GridListBase::OnCreatedPrefab(std::string name, ObjectPtr instance) {
    for (const CellSet& cells : cellSets)
        if (name == cells.name) {
            GridList = instance->Get<GridListSet>();
            instance->transform.SetLocalScale(cells.scale);
            return;
        }
    // An unknown name leaves GridList as it was.
    Debug::LogWarning("Invalid name=[", name, "] instance=", instance ? instance->name : "");
}

REGISTER_COMPONENT(GridListBase)

}  // namespace game
