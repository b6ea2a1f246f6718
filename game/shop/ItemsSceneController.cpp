#include "game/shop/ItemsSceneController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/cards/lists/GridListItem.h"
#include "game/net/club/UserDataManager.h"
#include "game/shop/ItemConfirmDialog.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

engine::Routine ItemsSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    const bool isLoaded = co_await UserDataManager::Instance()->GetItemlistData();
    if (!isLoaded) co_return;  // the error dialog returns to the title screen

    co_await UpdatePageProcess();
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_ITEM, TutorialType::SubDialog);
}

engine::Routine ItemsSceneController::OnEntranceDirection() {
    constexpr bool isEnter = true;
    co_await MenuDirection::EnterScreenByMoving(this, {.uppers = {UpperBlock}, .centers = {CenterBlock}},
                                                isEnter);
}

// Lists the items for the current tab. The first tab displays all items. Each other tab displays the item
// category with the tab's index.
engine::Routine ItemsSceneController::UpdatePageProcess() {
    constexpr int allItemsTab = 0;
    const int tab = CategorySelection->GetActive();
    DispItemList = OwnedItems::FindUnexpired([tab](const UserItem&, const ItemMaster& master) {
        return tab == allItemsTab || master.ItemCategory == tab;
    });
    TotalView->SetCount(static_cast<int>(DispItemList.size()));

    co_await GridList->Show("UI/Other/Prefabs/ItemGridItem",
                            {.type = ListSetBase::ListNodeType::NormalItemList, .columns = 6},
                            DispItemList.size(), {this, &ItemsSceneController::ShowItem});
}

void ItemsSceneController::ShowItem(int index, engine::Ptr<engine::SceneObject> node) {
    const UserItem& item = *DispItemList[static_cast<std::size_t>(index)];
    auto cell = node->Get<GridListItem>();
    cell->ShowItem(item, ItemIcon::ViewType::Items);
    cell->GetGridItemTouch()->SetUp({this, [this, id = item.item_id] { DisplayItemInformation(id); }});
}

void ItemsSceneController::DisplayItemInformation(int itemID) {
    const auto item = std::ranges::find(DispItemList, itemID, &UserItem::item_id);
    if (item != DispItemList.end())
        ItemConfirmDialog::GenerateForItemDetailsInItems(itemID, (*item)->num)->RequestBegin();
}

REGISTER_COMPONENT(ItemsSceneController)

}  // namespace game
