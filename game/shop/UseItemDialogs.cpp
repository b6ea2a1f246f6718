/*
 * Lets the player pick an owned item, confirm its use on a group of footballers, and see how many
 * remain. Each static function makes its own dialog, fills it, and returns to the caller once the
 * player has answered. The dialogs calculate and display the remaining number but leave the item
 * record unchanged.
 */
#include "game/shop/UseItemDialogs.h"

#include "engine/core/Register.h"
#include "game/cards/lists/GridListItem.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"

namespace game {

engine::Task<int> SelectUseItemDialog::Choose() {
    auto dialog = Make<SelectUseItemDialog>(Buttons::Selection);
    dialog->ShowItems();
    const bool isConfirmed = co_await dialog->Ask();
    co_return isConfirmed ? dialog->SelectItemID : 0;
}

void SelectUseItemDialog::ShowItems() {
    // The result is kept in a member because ShowItem looks items up by index after this function
    // has returned. It must be filled before Show is called, which takes its size.
    items = OwnedItems::FindUnexpired([](const UserItem& item, const ItemMaster& master) {
        return item.num > 0 && master.ItemCategory == OwnedItems::FootballerItemCategory;
    });
    StartRoutine(UseItemList->Show("UI/Other/Prefabs/ItemGridItem",
                                   {.type = ListSetBase::ListNodeType::UseItemList, .columns = 5},
                                   items.size(), {this, &SelectUseItemDialog::ShowItem}));
}

void SelectUseItemDialog::ShowItem(int index, ObjectPtr node) {
    const UserItem& item = *items[static_cast<std::size_t>(index)];
    auto cell = node->Get<GridListItem>();
    // A cell that already displays this item keeps its icon, so moving the selection doesn't
    // rebuild it. The touch action and the frame are set on every call.
    if (cell->ID != item.item_id) cell->ShowItem(item, ItemIcon::ViewType::Items);

    const auto& touch = cell->GetGridItemTouch();
    touch->SetUp({this, [this, id = item.item_id] { SelectItem(id); }});
    touch->SetActiveSelectFrame(item.item_id == SelectItemID);
}

void SelectUseItemDialog::SelectItem(int itemID) {
    SelectItemID = itemID;
    // Binding the cells again moves the frame: ShowItem compares each item with the new
    // SelectItemID, so the old cell loses it.
    UseItemList->Rebind();
}

engine::Task<bool> UseItemConfirmDialog::Confirm(Footballers footballers, std::shared_ptr<UserItem> item) {
    // One item is used per footballer: with 10 items and 3 footballers, 7 remain.
    const int remaining = item->num - static_cast<int>(footballers.size());
    auto dialog = Make<UseItemConfirmDialog>(Buttons::Selection);
    dialog->SetSize(960, 622);
    dialog->TitleText->SetText(TextOf("USE_ITEM_CONFIRM", TextOf(ItemDatabase::Get(item->item_id).NameTk)));
    dialog->Item->SetupWithMasterData(ItemIcon::ViewType::PresentList, item->item_id);
    dialog->NowItemNumText->SetText(std::to_string(item->num));
    dialog->ChangedItemNumText->SetText(std::to_string(remaining));
    dialog->StartRoutine(dialog->GridList->ShowFootballers(footballers));
    co_return co_await dialog->Ask();
}

engine::Routine UseItemDecisionDialog::Open(int selectNum, std::shared_ptr<UserItem> item) {
    auto dialog = Make<UseItemDecisionDialog>(Buttons::OK);
    dialog->TitleText->SetText(TextOf("USE_ITEM_DECISION", TextOf(ItemDatabase::Get(item->item_id).NameTk)));
    dialog->Item->SetupWithMasterData(ItemIcon::ViewType::PresentList, item->item_id);
    dialog->NowItemNumText->SetText(Utility::Separate(item->num));
    dialog->ChangedItemNumText->SetText(Utility::Separate(item->num - selectNum));
    co_await dialog->ShowUntilAnswered();
}

REGISTER_COMPONENT(SelectUseItemDialog)
REGISTER_COMPONENT(UseItemConfirmDialog)
REGISTER_COMPONENT(UseItemDecisionDialog)

}  // namespace game
