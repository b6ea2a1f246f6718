#include "game/footballers/training/TrainingMemberList.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {

bool TrainingMemberList::IsMaterialList() const {
    return ListType == ListNodeType::TrainingEnhancementMaterial ||
           ListType == ListNodeType::TrainingLimitBreakMaterial;
}

engine::Task<std::vector<int>> TrainingMemberList::Choose(ListNodeType newListType,
                                                          TrainingRules::Footballers candidates,
                                                          std::vector<int> chosen, Footballer newBase) {
    ListType = newListType;
    base = newBase;
    CurrentSelectedUserFootabllerIDList = std::move(chosen);
    Filter = {};  // the filter of the previous list would hide footballers without the player noticing
    isConfirmed = false;
    isFilled = false;
    isBaseFramed = true;

    Preview->SetActive(IsMaterialList());
    if (IsMaterialList())
        ShowMaterialTexts();
    else
        ShowBaseTexts();
    co_await ShowMembers(std::move(candidates));
    co_await engine::Until([this] { return isConfirmed; });
    co_return CurrentSelectedUserFootabllerIDList;
}

void TrainingMemberList::ShowBaseTexts() {
    const bool isEnhancement = ListType == ListNodeType::TrainingEnhancementBase;
    ListInfoText->SetText(TextOf(isEnhancement ? "TRAINING_SELECT_ENHANCE_FOOTBALLER"
                                               : "TRAINING_SELECT_LIMIT_BREAK_FOOTBALLER"));
}

void TrainingMemberList::ShowMaterialTexts() {
    const bool isEnhancement = ListType == ListNodeType::TrainingEnhancementMaterial;
    ListInfoText->SetText(TextOf("TRAINING_SELECT_MATERIAL_FOOTBALLER"));
    GainedPointsLabel->SetText(TextOf(isEnhancement ? "TRAINING_GET_EXP" : "TRAINING_GET_PTS"));
    NextPointLabel->SetText(
        TextOf(isEnhancement ? "TRAINING_NEXT_LEVEL_EXP" : "TRAINING_NEXT_LIMIT_BREAK_PTS"));
    NextPointText->SetText(std::to_string(TrainingRules::GetRemaining(*base, isEnhancement)));
}

// Called when the list is filled, filtered or sorted. Filtering and sorting deselect the footballers to be
// consumed by the training. The footballer to train only loses his frame.
void TrainingMemberList::OnListChanged() {
    if (isFilled && IsMaterialList()) CurrentSelectedUserFootabllerIDList.clear();
    if (isFilled) isBaseFramed = false;
    isFilled = true;
    TotalText->SetText(std::to_string(DisplayedEntries().size()));
    SetListPointInfo();
}

void TrainingMemberList::SetUpItem(GridListItem& cell, const GridListNodeData& entry) {
    const int id = entry.UserFootballer->id;
    const engine::Action<> ignoreLongPress = [] {};
    cell.GetGridItemTouch()->SetUp({this, [this, id] { OnSelectedItemAction(id); }}, ignoreLongPress);
    UpdateSelectFrame(cell, id);
}

// Marks a cell as selected. Materials are numbered and, once the maximum number is selected, the other cells
// are disabled.
void TrainingMemberList::UpdateSelectFrame(GridListItem& cell, int id) const {
    const auto& chosen = CurrentSelectedUserFootabllerIDList;
    const auto found = std::ranges::find(chosen, id);
    const bool isChosen = found != chosen.end();
    const bool isFramed = isChosen && (IsMaterialList() || isBaseFramed);
    const int number = IsMaterialList() ? static_cast<int>(found - chosen.begin()) + 1 : 0;
    cell.GetGridItemTouch()->SetActiveSelectFrame(isFramed, number);

    const bool isLimitReached = IsMaterialList() && chosen.size() >= TrainingRules::MaterialListMaxCount;
    cell.GetGridItemTouch()->SetIconPossibleTouch(isChosen || !isLimitReached);
}

// Selects or deselects a footballer. The footballer to train only loses his frame with a second tap, but
// stays selected.
void TrainingMemberList::OnSelectedItemAction(int id) {
    auto& chosen = CurrentSelectedUserFootabllerIDList;
    if (IsMaterialList()) {
        const bool wasChosen = std::erase(chosen, id) > 0;
        if (!wasChosen && chosen.size() < TrainingRules::MaterialListMaxCount) chosen.push_back(id);
    } else {
        const bool isSame = std::ranges::find(chosen, id) != chosen.end();
        isBaseFramed = !isSame || !isBaseFramed;
        chosen = {id};
    }
    for (const auto& cell : Grid->GridItemList()) UpdateSelectFrame(*cell, cell->ID);
    SetListPointInfo();
}

// Displays the predicted gain and the cost of the training with the selected materials.
void TrainingMemberList::SetListPointInfo() {
    if (!IsMaterialList()) return;
    const bool isEnhancement = ListType == ListNodeType::TrainingEnhancementMaterial;
    const auto materials =
        UserFootballerManager::Instance()->GetUserFootballerByKeyList(CurrentSelectedUserFootabllerIDList);
    const int gainedPoints = isEnhancement
                                 ? static_cast<int>(TrainingRules::GetAcquisitionEXPValue(*base, materials))
                                 : TrainingRules::GetAcquisitionPtsValue(materials);
    const int cost = TrainingRules::GetPrice(*base, isEnhancement) * static_cast<int>(materials.size());
    GainedPointsText->SetText(std::to_string(gainedPoints));
    CostPointText->SetText(std::to_string(cost));
}

REGISTER_COMPONENT(TrainingMemberList)

}  // namespace game
