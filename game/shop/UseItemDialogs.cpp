#include "game/shop/UseItemDialogs.h"

#include "engine/core/Register.h"
#include "game/cards/lists/GridListItem.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"

namespace game {

using ListNodeType = ListSetBase::ListNodeType;

engine::Task<int> SelectUseItemDialog::Choose() {
    auto dialog = Make<SelectUseItemDialog>(Buttons::Selection);
    dialog->SetButtonInteractable(ButtonAreaType::OK, false);
    const OwnedItems::Items items =
        OwnedItems::FindUnexpired([](const UserItem& item, const ItemMaster& master) {
            return item.num > 0 && master.ItemCategory == OwnedItems::FootballerItemCategory;
        });
    constexpr auto kind = ListNodeType::UseItemList;
    dialog->StartRoutine(dialog->UseItemList->Show(
        "UI/Other/Prefabs/ItemGridItem", {kind, 5}, items.size(),
        {dialog, [dialog, items](int index, ObjectPtr node) {
             const auto& item = items[static_cast<std::size_t>(index)];
             const int id = item->item_id;
             auto cell = node->Get<GridListItem>();
             if (cell->ID != id) cell->ShowItem(*item, ItemIcon::ViewType::Items);
             cell->GetGridItemTouch()->SetUp({dialog, [dialog, id] { dialog->SelectItem(id); }});
             cell->GetGridItemTouch()->SetActiveSelectFrame(id == dialog->SelectItemID);
         }}));
    co_return co_await dialog->Ask() ? dialog->SelectItemID : 0;
}

void SelectUseItemDialog::SelectItem(int itemID) {
    SelectItemID = itemID;
    SetUIButtonInteractable(ButtonAreaType::OK, true);
    UseItemList->Rebind();
}

engine::Task<bool> UseItemConfirmDialog::Confirm(Footballers footballers, std::shared_ptr<UserItem> item) {
    auto dialog = Make<UseItemConfirmDialog>(Buttons::Selection);
    dialog->TitleText->SetText(TextOf("USE_ITEM_CONFIRM", TextOf(ItemDatabase::Get(item->item_id).NameTk)));
    dialog->Item->SetupWithMasterData(ItemIcon::ViewType::PresentList, item->item_id);
    dialog->NowItemNumText->SetText(std::to_string(item->num));
    dialog->ChangedItemNumText->SetText(std::to_string(item->num - static_cast<int>(footballers.size())));
    dialog->StartRoutine(dialog->GridList->ShowFootballers(footballers));
    co_return co_await dialog->Ask();
}

engine::Routine UseItemDecisionDialog::Open(int selectNum, std::shared_ptr<UserItem> item) {
    auto dialog = Make<UseItemDecisionDialog>(Buttons::OK);
    dialog->TitleText->SetText(TextOf("USE_ITEM_DECISION", TextOf(ItemDatabase::Get(item->item_id).NameTk)));
    dialog->Item->SetupWithMasterData(ItemIcon::ViewType::PresentList, item->item_id);
    dialog->NowItemNumText->SetText(Utility::Separate(item->num));
    dialog->ChangedItemNumText->SetText(Utility::Separate(item->num - selectNum));
    co_await dialog->Show();
}

REGISTER_COMPONENT(SelectUseItemDialog)
REGISTER_COMPONENT(UseItemConfirmDialog)
REGISTER_COMPONENT(UseItemDecisionDialog)

}  // namespace game
