/*
 * Lets the player choose an owned emblem or kit, with a preview before confirming. The derived
 * dialogs prepare the current look and then call the shared Choose, which collects the items,
 * shows the grid and waits for an answer. Selecting a cell calls the derived ShowPreview, and OK
 * is enabled once the preview has settled and IsEquipped says that the item isn't already in use.
 * The result is an item ID, or 0 without confirmation; the club's data isn't changed here.
 */
#include "game/social/ChangeClubItemDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/UserDataManager.h"
#include "game/shop/ItemConfirmDialog.h"
#include "game/ui/screens/Loading.h"

namespace game {

engine::Task<int> ChangeClubItemDialog::Choose(ItemDatabase::ItemType type) {
    // Items are appended without clearing the list, so Choose is meant to run once per dialog. The
    // functions below make a new dialog for each choice.
    for (const auto& item : UserDataManager::Instance()->AllUserItemList)
        if (ItemDatabase::Get(item->item_id).ItemType == static_cast<int>(type)) ownedItems.push_back(item);

    SetButtonInteractable(ButtonAreaType::OK, false);
    ShowItems(type);
    co_await ShowUntilAnswered();
    co_return Result == ButtonAreaType::OK ? selectedItemID : 0;
}

void ChangeClubItemDialog::ShowItems(ItemDatabase::ItemType type) {
    const bool areEmblems = type == ItemDatabase::ItemType::Emblem;
    const auto listType =
        areEmblems ? ListSetBase::ListNodeType::EmblemList : ListSetBase::ListNodeType::UniformList;
    const auto view = areEmblems ? ItemIcon::ViewType::Emblems : ItemIcon::ViewType::Uniforms;

    ListSetBase::UpdateNode showItem(this, [this, view](int index, ObjectPtr node) {
        const auto& item = ownedItems[static_cast<std::size_t>(index)];
        // The actions capture the ID by value, because they run long after this function's local
        // variables are gone.
        const int id = item->item_id;
        auto cell = node->Get<GridListItem>();
        cell->ShowItem(*item, view);
        cell->GetGridItemTouch()->SetUp({this, [this, id] { Select(id); }},
                                        {this, [this, id] { DisplayItemInformation(id); }});
    });
    StartRoutine(Items->Show("UI/Other/Prefabs/ItemGridItem", {.type = listType, .columns = 3},
                             ownedItems.size(), showItem));
}

void ChangeClubItemDialog::Select(int itemID) {
    // Tapping the selected item again neither rebuilds the preview nor locks the screen.
    if (itemID == selectedItemID) return;
    selectedItemID = itemID;
    // The preview has to change first, because WaitForPreview polls its state; in the other order,
    // the wait could end on the previous item's preview.
    ShowPreview(itemID);
    StartRoutine(WaitForPreview());
}

// Ignores taps until the preview displays the selected item, so the player sees a kit before confirming it.
engine::Routine ChangeClubItemDialog::WaitForPreview() {
    LoadingScope touchLock(LoadingScope::Kind::Lock);
    // An earlier selection may have left OK enabled, so it is disabled again until the new preview
    // is ready.
    SetUIButtonInteractable(ButtonAreaType::OK, false);
    co_await engine::Until([this] { return !IsPreviewChanging(); });
    // The equipped item can be selected and previewed, but OK stays disabled for it, since
    // confirming would change nothing.
    SetUIButtonInteractable(ButtonAreaType::OK, !IsEquipped(selectedItemID));
}

void ChangeClubItemDialog::DisplayItemInformation(int itemID) {
    // The list holds shared pointers; the member pointer works as a projection because std::invoke
    // dereferences them.
    const auto item = std::ranges::find(ownedItems, itemID, &UserItem::item_id);
    if (item == ownedItems.end()) return;
    ItemConfirmDialog::GenerateForItemDetailsInItems(itemID, (*item)->num)->RequestBegin();
}

engine::Task<int> ChangeClubProfileEmblemDialog::ChooseEmblem() {
    auto dialog = Make<ChangeClubProfileEmblemDialog>(Buttons::Selection);
    const auto club = UserDataManager::Instance()->UserData;
    dialog->OldEmblem->SetUp(ItemDatabaseExtention::GetUserDataEmblemId(*club), CameraSetter::DepthType::Non);
    dialog->NewEmblem->Object()->SetActive(false);
    co_return co_await dialog->Choose(ItemDatabase::ItemType::Emblem);
}

void ChangeClubProfileEmblemDialog::ShowPreview(int itemID) {
    // For 0, a message takes the place of the new emblem.
    const int emblem = ItemDatabaseExtention::GetValidEmblem(itemID);
    NonSelectMessage->SetActive(emblem == 0);
    NewEmblem->Object()->SetActive(emblem > 0);
    NewEmblem->SetUp(emblem, CameraSetter::DepthType::Non);
}

bool ChangeClubProfileEmblemDialog::IsEquipped(int itemID) const {
    const auto club = UserDataManager::Instance()->UserData;
    // The club's emblem ID is compared with ItemParam1, not with the item ID, so items that share
    // an ItemParam1 all count as equipped.
    return ItemDatabase::Get(itemID).ItemParam1 == ItemDatabaseExtention::GetUserDataEmblemId(*club);
}

engine::Task<int> ChangeClubProfileUniformDialog::ChooseUniform(FootballerPair footballers) {
    auto dialog = Make<ChangeClubProfileUniformDialog>(Buttons::Selection);
    const auto club = UserDataManager::Instance()->UserData;
    dialog->currentKit = ItemDatabaseExtention::GetEquipId(club->base_uniform_id, club->equip_uniform_id);
    dialog->footballers = footballers;
    // Displays the current kit before anything is selected. OK remains disabled, because Choose
    // turns it off and only a selection starts WaitForPreview.
    dialog->ShowPreview(dialog->currentKit);
    co_return co_await dialog->Choose(ItemDatabase::ItemType::Uniform);
}

REGISTER_COMPONENT(ChangeClubProfileEmblemDialog)
REGISTER_COMPONENT(ChangeClubProfileUniformDialog)

}  // namespace game
