/*
 * Lets the player swap a footballer's equipment and shows a single piece of equipment in a dialog
 * of its own. Open fills the grid from Candidates and passes each tap to Choose, which stores the
 * selection and redraws the grid. The OK button starts Change, which asks for confirmation, sends
 * the request and ends the dialog on success. Open then resumes and returns isChanged to its
 * caller. While Change is in progress, `running` blocks further taps and button presses.
 */
#include "game/growth/detail/EquipmentDialogs.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/growth/FootballerCare.h"
#include "game/growth/detail/EquipmentOrder.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/net/UserDataManager.h"
#include "game/net/UserFootballerManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/lists/GridListItem.h"

namespace game {
namespace {

constexpr int Vanish = 1;  // gone once taken off

}  // namespace

// An ID of zero or less means that nothing is selected: the details are hidden, the optional "not
// selected" label appears, and no master data is looked up.
void EquipmentChangeNodeController::Setup(int itemID, bool isVanishing) {
    const bool isThere = itemID > 0;
    WholeConteinerParent->SetActive(isThere);
    if (NotSelectLabelObject) NotSelectLabelObject->SetActive(!isThere);
    EquipmentVanishLabelObject->SetActive(isThere && isVanishing);
    if (!isThere) return;
    const ItemMaster item = ItemDatabase::Get(itemID);
    IconImage->SetupWithMasterData(ItemIcon::ViewType::Items, itemID);
    NameText->SetText(TextOf(item.NameTk));
    DescriptionText->SetText(TextOf(item.DescriptionTk));
    ValidityText->SetText(std::string(item.ValidityDt));
}

std::vector<std::shared_ptr<UserItem>> EquipmentChangeDialog::Candidates(const UserFootballer& footballer) {
    const FootballerPositionType position = footballer.GetBasePosition();
    // Goalkeepers get the rows with Target 2, everyone else those with Target 1, so neither group
    // is offered the other's equipment.
    const int target = position == FootballerPositionType::Gk ? 2 : 1;
    EquipmentOrder::Items items;
    for (const auto& item : UserDataManager::Instance()->AllUserItemList) {
        if (!item || item->num < 1) continue;
        const bool isEquipment =
            ItemDatabase::Get(item->item_id).ItemType == static_cast<int>(ItemDatabase::ItemType::Equipment);
        if (isEquipment && EquipmentOrder::RowOf(item->item_id).Target == target) items.push_back(item);
    }
    // The usual equipment isn't taken from the player's items, so an entry is made up for it. It
    // is offered only if equipment_id isn't 0, because 0 already stands for the usual equipment.
    if (footballer.equipment_id) {
        auto usual = std::make_shared<UserItem>();
        usual->item_id = EquipmentOrder::UsualFor(position);
        usual->num = ConfigDatabase::GetConfigKeyInt("ITEM_INFINITY_COUNT");
        items.push_back(usual);
    }
    return EquipmentOrder::SortListContents(std::move(items), position);
}

engine::Answer<bool> EquipmentChangeDialog::Open(int userFootballerID) {
    auto dialog = Make<EquipmentChangeDialog>(Buttons::Selection);
    auto footballer = UserFootballerManager::Instance()->GetUserFootbalerByKey(userFootballerID, true);
    if (!dialog || !footballer) co_return false;
    dialog->SetSize(1280, 742);
    dialog->footballer = footballer;
    const int worn = footballer->GetEquipmentId();
    dialog->EquippedNodeController->Setup(worn, EquipmentOrder::RowOf(worn).Consumption == Vanish);
    dialog->ChangeNodeController->Setup(0, false);
    dialog->SetButtonWithTextID(ButtonAreaType::OK, ButtonCaller::ButtonType::Label_Positive_M,
                                UISoundType::OK, "FOOTBALLER_EQUIPMENT_CHANGE");
    // Stays disabled until Choose has stored an item.
    dialog->SetButtonInteractable(ButtonAreaType::OK, false);
    // Pressing OK returns false, so the dialog stays open while Change asks its questions and
    // waits for the server. Change ends it itself.
    dialog->OnSelected = [dialog](ButtonDialog& pressed) {
        if (dialog->running.IsRunning()) return false;
        if (pressed.Result != ButtonAreaType::OK) return true;
        dialog->running = dialog->StartRoutine(dialog->Change());
        return false;
    };
    const auto items = Candidates(*footballer);
    const GridItemTouch::ItemAction choose{dialog, [dialog](int id) { dialog->Choose(id); }};
    constexpr auto kind = ListSetBase::ListNodeType::EquipmentItemList;
    // Runs as its own routine, so Open can go on to Show without waiting for the grid. The
    // callback keeps its own copy of `items`, because cells are bound again later.
    dialog->StartRoutine(dialog->Grid->Show(
        "UI/Other/Prefabs/ItemGridItem", {kind, 3}, items.size(),
        {dialog, [dialog, items, choose, worn](int index, ObjectPtr node) {
             GridListNodeData entry;
             entry.UserItem = items[static_cast<std::size_t>(index)];
             auto cell = node->Get<GridListItem>();
             node->name = "Item" + std::to_string(entry.UserItem->item_id);
             cell->SetUpForEquipItemList(entry, kind, choose);
             cell->GetGridItemTouch()->SetActiveSelectFrame(entry.UserItem->item_id == dialog->SelectedItemID,
                                                            0);
             // The worn item can be listed but not tapped, as choosing it would change nothing.
             cell->GetGridItemTouch()->SetIconPossibleTouch(entry.UserItem->item_id != worn);
         }}));
    co_await dialog->Show();
    co_return dialog->isChanged;
}

void EquipmentChangeDialog::Choose(int itemID) {
    // Change reads SelectedItemID again after its questions. A tap accepted in between would send
    // an item that the player hasn't confirmed.
    if (running.IsRunning()) return;
    SelectedItemID = itemID;
    ChangeNodeController->Setup(itemID, EquipmentOrder::RowOf(itemID).Consumption == Vanish);
    SetUIButtonInteractable(ButtonAreaType::OK, true);
    Grid->Rebind();
}

engine::Routine EquipmentChangeDialog::Change() {
    if (SelectedItemID < 1) co_return;
    bool isSure = co_await CommonDialog::Ask(TextOf("CHANGE_EQUIPMENT_CONFIRM"));
    // Checks the worn equipment, not the new one, since that is what would be lost. The second
    // question follows only if the first was answered with yes.
    if (isSure && EquipmentOrder::RowOf(footballer->GetEquipmentId()).Consumption == Vanish)
        isSure = co_await CommonDialog::Ask(TextOf("CHANGE_EQUIPMENT_VANISH_CONFIRM"));
    if (!isSure) co_return;
    auto updated = co_await FootballerCare::SetEquipment(
        footballer->id, EquipmentOrder::IsUsual(SelectedItemID) ? 0 : SelectedItemID);
    if (!updated) {
        // The answer may have been lost on its way: what the server has decides.
        auto footballers = UserFootballerManager::Instance();
        co_await footballers->GetAllUserFootballersAPI();
        co_await UserDataManager::Instance()->GetItemlistData();
        updated = footballers->GetUserFootbalerByKey(footballer->id, true);
        // Relies on `footballer` still holding the ID from before the request. If it was 5 and the
        // server still says 5, nothing has changed and the dialog stays open; with 8, the change
        // counts as done.
        if (!updated || updated->equipment_id == footballer->equipment_id) co_return;
    }
    isChanged = true;
    co_await CommonDialog::Tell(TextOf("CHANGE_EQUIPMENT_CHANGED"));
    RequestEnd();
}

// Returns without waiting for the dialog to be closed, as there is no result to report.
void EquipmentInfomationDialog::Open(int equipmentID) {
    auto dialog = Make<EquipmentInfomationDialog>(Buttons::Close);
    if (!dialog) return;
    dialog->Equipment->Setup(equipmentID, EquipmentOrder::RowOf(equipmentID).Consumption == Vanish);
    dialog->RequestBegin();
}

REGISTER_COMPONENT(EquipmentChangeNodeController)
REGISTER_COMPONENT(EquipmentChangeDialog)
REGISTER_COMPONENT(EquipmentInfomationDialog)

}  // namespace game
