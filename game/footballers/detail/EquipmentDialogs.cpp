/*
 * Lets the player replace a footballer's equipment, and describes single items. Open fills the two
 * panels and the grid, then waits. A tap in the grid runs Select, which stores the item and
 * enables OK, and OK runs Change, which asks for confirmation, sends the request and closes the
 * dialog on success. SelectedItemID connects these steps, and isChanged carries the outcome back
 * to the caller of Open. The default equipment is 0 in requests but has a real item ID in the
 * list, so it is converted in both directions.
 */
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

constexpr int forOutfieldPlayers = 1, forGoalkeepers = 2;  // values in the Target column
constexpr int Vanish = 1;  // value in the Consumption column for equipment that is lost when taken off
constexpr int noItem = 0;

bool IsLostWhenTakenOff(int itemID) { return EquipmentOrder::RowOf(itemID).Consumption == Vanish; }

bool IsEquipmentFor(FootballerPositionType position, int itemID) {
    // Every position except goalkeeper shares one target value.
    const int target = position == FootballerPositionType::Gk ? forGoalkeepers : forOutfieldPlayers;
    const bool isEquipment =
        ItemDatabase::Get(itemID).ItemType == static_cast<int>(ItemDatabase::ItemType::Equipment);
    // RowOf finds the row through ItemParam1 alone. Without the type check, an item of another
    // type with a matching ItemParam1 could pass as equipment.
    return isEquipment && EquipmentOrder::RowOf(itemID).Target == target;
}

// Returns until when an item can be used, or an empty string if it doesn't expire.
std::string ExpiryText(const ItemMaster& item) {
    if (item.ValidityDt.empty()) return "";
    return Join(TextOf("COMMON_EXPIRATION_USE_NORMAL"), " ", item.ValidityDt);
}

// Creates a list entry for the default equipment, which isn't among the player's items.
std::shared_ptr<UserItem> DefaultItemFor(FootballerPositionType position) {
    auto item = std::make_shared<UserItem>();
    item->item_id = EquipmentOrder::DefaultFor(position);
    // The player owns no counted copies of this item, so the number comes from the configuration.
    item->num = ConfigDatabase::GetConfigKeyInt("ITEM_INFINITY_COUNT");
    item->new_flag = UserItem::NewFlag::Before;
    return item;
}

}  // namespace

void EquipmentChangeNodeController::Setup(int itemID, bool isWornItemExpiring) {
    const bool hasItem = itemID > 0;
    WholeConteinerParent->SetActive(hasItem);
    if (NotSelectLabelObject) NotSelectLabelObject->SetActive(!hasItem);
    // This comes before the early return because Open passes the warning together with item ID 0.
    // Select leaves the argument at false, which removes the warning once an item is chosen. Both
    // labels are optional, hence the null checks.
    if (EquipmentVanishLabelObject) EquipmentVanishLabelObject->SetActive(isWornItemExpiring);
    if (!hasItem) return;

    const ItemMaster item = ItemDatabase::Get(itemID);
    if (HasLargeImage)
        IconImage->SetupShopWithMasterData(ItemIcon::ViewType::Shop,
                                           item.IconName + ItemIcon::AddLargeIconName, itemID);
    else
        IconImage->SetupWithMasterData(ItemIcon::ViewType::Items, itemID);
    NameText->SetText(TextOf(item.NameTk));
    DescriptionText->SetText(TextOf(item.DescriptionTk));
    ValidityText->SetText(ExpiryText(item));
}

std::vector<std::shared_ptr<UserItem>> EquipmentChangeDialog::Candidates(const UserFootballer& footballer) {
    const FootballerPositionType position = footballer.GetBasePosition();
    EquipmentOrder::Items items;
    // The list may contain null entries and items whose count has dropped to 0. Both are skipped.
    for (const auto& item : UserDataManager::Instance()->AllUserItemList) {
        const bool isOwned = item && item->num >= 1;
        if (isOwned && IsEquipmentFor(position, item->item_id)) items.push_back(item);
    }
    // An equipment ID of 0 means that he wears the default, which then isn't offered. Otherwise it
    // is added at the end, but sorting moves it to the front because it gets the highest possible
    // score.
    const bool wearsDefault = footballer.equipment_id == noItem;
    if (!wearsDefault) items.push_back(DefaultItemFor(position));
    return EquipmentOrder::SortListContents(std::move(items), position);
}

engine::Task<bool> EquipmentChangeDialog::Open(int userFootballerID) {
    auto footballer = UserFootballerManager::Instance()->GetUserFootbalerByKey(userFootballerID);
    // An unknown footballer counts as unchanged, and no dialog is created.
    if (!footballer) co_return false;

    auto dialog = Make<EquipmentChangeDialog>(Buttons::Selection);
    dialog->SetSize(1280, 742);
    dialog->footballer = footballer;
    const int equippedID = footballer->GetEquipmentId();
    dialog->EquippedNodeController->Setup(equippedID);
    // Any expiry date triggers the warning, no matter how far away it is.
    const bool isWornItemExpiring = !ItemDatabase::Get(equippedID).ValidityDt.empty();
    dialog->ChangeNodeController->Setup(noItem, isWornItemExpiring);
    dialog->SetButtonText(ButtonAreaType::OK, "FOOTBALLER_EQUIPMENT_CHANGE");
    // Nothing is selected yet. Select enables the button.
    dialog->SetButtonInteractable(ButtonAreaType::OK, false);
    dialog->SetWorkOnOK([dialog] { return dialog->Change(); });
    dialog->ShowItems(Candidates(*footballer), equippedID);

    co_await dialog->ShowUntilAnswered();
    co_return dialog->isChanged;
}

void EquipmentChangeDialog::ShowItems(std::vector<std::shared_ptr<UserItem>> items, int equippedID) {
    // The grid calls this for its cells after ShowItems has returned, so the lambda holds its own
    // copy of the list. SelectedItemID is read through `this` instead, so that a cell that is
    // bound again gets the current selection.
    auto showItem = [this, items, equippedID](int index, ObjectPtr node) {
        const UserItem& item = *items[static_cast<std::size_t>(index)];
        auto cell = node->Get<GridListItem>();
        cell->ShowItem(item, ItemIcon::ViewType::EquipmentChange);
        cell->GetGridItemTouch()->SetUp({this, [this, id = item.item_id] { Select(id); }});
        cell->GetGridItemTouch()->SetActiveSelectFrame(item.item_id == SelectedItemID);
        cell->GetGridItemTouch()->SetIconPossibleTouch(item.item_id != equippedID);
    };
    StartRoutine(Grid->Show("UI/Other/Prefabs/ItemGridItem",
                            {.type = ListSetBase::ListNodeType::EquipmentItemList, .columns = 3},
                            items.size(), {this, showItem}));
}

void EquipmentChangeDialog::Select(int itemID) {
    // Keeps the selection fixed while the dialog is working, because Change reads SelectedItemID
    // again after it has waited for the player's answers.
    if (IsWorking()) return;
    SelectedItemID = itemID;
    ChangeNodeController->Setup(itemID);
    SetUIButtonInteractable(ButtonAreaType::OK, true);
    // Binds the cells again so that the selection frame moves to the new item.
    Grid->Rebind();
}

engine::Routine EquipmentChangeDialog::Change() {
    // SelectedItemID is -1 until the player selects an item.
    if (SelectedItemID < 1) co_return;
    if (!co_await ConfirmChange()) co_return;
    isChanged = co_await SendChange();
    if (!isChanged) co_return;
    // Both dialogs close together.
    co_await CommonDialog::GenerateOK(TextOf("CHANGE_EQUIPMENT_CHANGED"))->ShowUntilAnswered();
    RequestEnd();
}

engine::Task<bool> EquipmentChangeDialog::ConfirmChange() {
    const bool isConfirmed = co_await CommonDialog::Ask(TextOf("CHANGE_EQUIPMENT_CONFIRM"));
    if (!isConfirmed) co_return false;
    // The second question depends on the item that he wears now, not on the new one. Refusing
    // either question cancels the change.
    if (!IsLostWhenTakenOff(footballer->GetEquipmentId())) co_return true;
    co_return co_await CommonDialog::Ask(TextOf("CHANGE_EQUIPMENT_VANISH_CONFIRM"));
}

// Changes the equipment on the server. Returns true on success.
engine::Task<bool> EquipmentChangeDialog::SendChange() {
    // The list contains the default equipment under its real item ID, but the request expects 0
    // for it.
    const int itemID = EquipmentOrder::IsDefault(SelectedItemID) ? noItem : SelectedItemID;
    auto updated =
        co_await UserFootballerRequests::RequestSetUserFootballerEquipmentAPI(footballer->id, itemID);
    if (updated) co_return true;

    // The request may have succeeded even if the reply was lost. To find out, reload the footballer and
    // compare his equipment.
    auto footballers = UserFootballerManager::Instance();
    co_await footballers->GetAllUserFootballersAPI();
    // A successful reply can also update the items, so they are reloaded along with the
    // footballer.
    co_await UserDataManager::Instance()->GetItemlistData();
    updated = footballers->GetUserFootbalerByKey(footballer->id);
    // `footballer` is the object from when the dialog was opened and must still hold the old
    // equipment for this to work. If he wore 0 and the reloaded one wears 12, the change went
    // through; if both have 0, it didn't. A footballer who is no longer found counts as unchanged.
    co_return updated && updated->equipment_id != footballer->equipment_id;
}

// Returns without waiting for the dialog to close, unlike EquipmentChangeDialog::Open, as there is
// no result to report.
void EquipmentInfomationDialog::Open(int equipmentID) {
    auto dialog = Make<EquipmentInfomationDialog>(Buttons::Close);
    dialog->Equipment->Setup(equipmentID);
    dialog->RequestBegin();
}

REGISTER_COMPONENT(EquipmentChangeNodeController)
REGISTER_COMPONENT(EquipmentChangeDialog)
REGISTER_COMPONENT(EquipmentInfomationDialog)

}  // namespace game
