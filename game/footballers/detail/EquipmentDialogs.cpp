#include "game/footballers/detail/EquipmentDialogs.h"

#include "engine/core/Register.h"
#include "game/cards/lists/GridListItem.h"
#include "game/core/TextManager.h"
#include "game/footballers/UserFootballerRequests.h"
#include "game/footballers/detail/EquipmentOrder.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/ui/dialog/CommonDialog.h"

namespace game {
namespace {

constexpr int Vanish = 1;  // value in the Consumption column for equipment that is lost when taken off

}  // namespace

void EquipmentChangeNodeController::Setup(int itemID, bool isVanishing) {
    const bool hasItem = itemID > 0;
    WholeConteinerParent->SetActive(hasItem);
    if (NotSelectLabelObject) NotSelectLabelObject->SetActive(!hasItem);
    if (EquipmentVanishLabelObject) EquipmentVanishLabelObject->SetActive(hasItem && isVanishing);
    if (!hasItem) return;
    const ItemMaster item = ItemDatabase::Get(itemID);
    IconImage->SetupWithMasterData(ItemIcon::ViewType::Items, itemID);
    NameText->SetText(TextOf(item.NameTk));
    DescriptionText->SetText(TextOf(item.DescriptionTk));
    ValidityText->SetText(
        item.ValidityDt.empty() ? "" : Join(TextOf("COMMON_EXPIRATION_USE_NORMAL"), " ", item.ValidityDt));
}

std::vector<std::shared_ptr<UserItem>> EquipmentChangeDialog::Candidates(const UserFootballer& footballer) {
    const FootballerPositionType position = footballer.GetBasePosition();
    const int target = position == FootballerPositionType::Gk ? 2 : 1;
    EquipmentOrder::Items items;
    for (const auto& item : UserDataManager::Instance()->AllUserItemList) {
        if (!item || item->num < 1) continue;
        const bool isEquipment =
            ItemDatabase::Get(item->item_id).ItemType == static_cast<int>(ItemDatabase::ItemType::Equipment);
        if (isEquipment && EquipmentOrder::RowOf(item->item_id).Target == target) items.push_back(item);
    }
    if (footballer.equipment_id) {
        auto defaultItem = std::make_shared<UserItem>();
        defaultItem->item_id = EquipmentOrder::DefaultFor(position);
        defaultItem->num = ConfigDatabase::GetConfigKeyInt("ITEM_INFINITY_COUNT");
        defaultItem->new_flag = UserItem::NewFlag::Before;
        items.push_back(defaultItem);
    }
    return EquipmentOrder::SortListContents(std::move(items), position);
}

engine::Task<bool> EquipmentChangeDialog::Open(int userFootballerID) {
    auto footballer = UserFootballerManager::Instance()->GetUserFootbalerByKey(userFootballerID, true);
    if (!footballer) co_return false;
    auto dialog = Make<EquipmentChangeDialog>(Buttons::Selection);
    dialog->SetSize(1280, 742);
    dialog->footballer = footballer;
    const int equippedID = footballer->GetEquipmentId();
    dialog->EquippedNodeController->Setup(equippedID,
                                          EquipmentOrder::RowOf(equippedID).Consumption == Vanish);
    dialog->ChangeNodeController->Setup(0, false);
    dialog->SetButtonText(ButtonAreaType::OK, "FOOTBALLER_EQUIPMENT_CHANGE");
    dialog->SetButtonInteractable(ButtonAreaType::OK, false);
    dialog->SetWorkOnOK([dialog] { return dialog->Change(); });
    const auto items = Candidates(*footballer);
    constexpr auto kind = ListSetBase::ListNodeType::EquipmentItemList;
    dialog->StartRoutine(dialog->Grid->Show(
        "UI/Other/Prefabs/ItemGridItem", {kind, 3}, items.size(),
        {dialog, [dialog, items, equippedID](int index, ObjectPtr node) {
             const auto& item = items[static_cast<std::size_t>(index)];
             const int id = item->item_id;
             auto cell = node->Get<GridListItem>();
             cell->ShowItem(*item, ItemIcon::ViewType::EquipmentChange);
             cell->GetGridItemTouch()->SetUp({dialog, [dialog, id] { dialog->Choose(id); }});
             cell->GetGridItemTouch()->SetActiveSelectFrame(id == dialog->SelectedItemID);
             cell->GetGridItemTouch()->SetIconPossibleTouch(id != equippedID);
         }}));
    co_await dialog->Show();
    co_return dialog->isChanged;
}

void EquipmentChangeDialog::Choose(int itemID) {
    if (IsWorking()) return;
    SelectedItemID = itemID;
    ChangeNodeController->Setup(itemID, EquipmentOrder::RowOf(itemID).Consumption == Vanish);
    SetUIButtonInteractable(ButtonAreaType::OK, true);
    Grid->Rebind();
}

engine::Routine EquipmentChangeDialog::Change() {
    if (SelectedItemID < 1) co_return;
    bool isConfirmed = co_await CommonDialog::Ask(TextOf("CHANGE_EQUIPMENT_CONFIRM"));
    if (isConfirmed && EquipmentOrder::RowOf(footballer->GetEquipmentId()).Consumption == Vanish)
        isConfirmed = co_await CommonDialog::Ask(TextOf("CHANGE_EQUIPMENT_VANISH_CONFIRM"));
    if (!isConfirmed) co_return;
    auto updated = co_await UserFootballerRequests::RequestSetUserFootballerEquipmentAPI(
        footballer->id, EquipmentOrder::IsDefault(SelectedItemID) ? 0 : SelectedItemID);
    if (!updated) {
        // The request may have succeeded even if the reply was lost. To find out, reload the footballer and
        // compare his equipment.
        auto footballers = UserFootballerManager::Instance();
        co_await footballers->GetAllUserFootballersAPI();
        co_await UserDataManager::Instance()->GetItemlistData();
        updated = footballers->GetUserFootbalerByKey(footballer->id, true);
        if (!updated || updated->equipment_id == footballer->equipment_id) co_return;
    }
    isChanged = true;
    co_await CommonDialog::ShowMessage(TextOf("CHANGE_EQUIPMENT_CHANGED"));
    RequestEnd();
}

void EquipmentInfomationDialog::Open(int equipmentID) {
    auto dialog = Make<EquipmentInfomationDialog>(Buttons::Close);
    dialog->Equipment->Setup(equipmentID, false);
    dialog->RequestBegin();
}

REGISTER_COMPONENT(EquipmentChangeNodeController)
REGISTER_COMPONENT(EquipmentChangeDialog)
REGISTER_COMPONENT(EquipmentInfomationDialog)

}  // namespace game
