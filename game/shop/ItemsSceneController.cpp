#include "game/shop/ItemsSceneController.h"

#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/core/TextManager.h"
#include "game/net/UserDataManager.h"
#include "game/shop/ItemConfirmDialog.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/CommonHeaderController.h"
#include "game/ui/MenuDirection.h"
#include "game/ui/lists/GridListItem.h"

namespace game {

engine::Routine ItemsSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(true, nullptr, false, true, true,
                                                                        true);
    if (!co_await UserDataManager::Instance()->GetItemlistData()) co_return;  // its dialog leads to the title
    co_await UpdatePageProcess();
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_ITEM, TutorialType::SubDialog);
}

engine::Routine ItemsSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {UpperBlock}, {}, {}, {CenterBlock}, nullptr, true);
}

// The tabs after the first are the items' categories.
engine::Routine ItemsSceneController::UpdatePageProcess() {
    const int category = CategorySelection->GetActive();
    DispItemList = HeldItems::Valid([category](const UserItem&, const ItemMaster& master) {
        return category == 0 || master.ItemCategory == category;
    });
    TotalView->SetCount(static_cast<int>(DispItemList.size()));
    constexpr auto kind = ListSetBase::ListNodeType::NormalItemList;
    const GridItemTouch::ItemAction show{this, &ItemsSceneController::DisplayItemInformation};
    co_await GridList->Show("UI/Other/Prefabs/ItemGridItem", {kind, 6}, DispItemList.size(),
                            {this, [this, show](int index, engine::Ptr<engine::SceneObject> node) {
                                 const auto& item = DispItemList[static_cast<std::size_t>(index)];
                                 node->name = Format(ListNodeBase::ItemTextFormat, item->item_id);
                                 node->Get<GridListItem>()->SetUpForItemList(item, kind, show);
                             }});
    GridList->GetNothingText()->SetText(TextOf("PRESENTLIST_LIST_NOTHING"));
}

void ItemsSceneController::DisplayItemInformation(int itemID) {
    const int held = UserDataManager::Instance()->GetItemNumByMasterItemID(itemID);
    if (auto dialog = ItemConfirmDialog::GenerateForItemDetailsInItems(itemID, held)) dialog->RequestBegin();
}

REGISTER_COMPONENT(ItemsSceneController)

}  // namespace game
