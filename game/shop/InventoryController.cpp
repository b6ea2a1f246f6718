#include "game/shop/InventoryController.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/AccountMessages.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"

namespace game {
namespace {

int Price() { return ConfigDatabase::GetConfigKeyInt("INVENTORY_CONSUME_COIN_COUNT"); }

engine::Routine RequestSlots() {
    auto message = MessageAddInventory::New();
    co_await message->Send();
    if (message->IsOverLimit) co_await CommonDialog::ShowMessage(TextOf("INVENTORY_ADD_LIMIT"));
    auto reply = message->ReceiveData();
    if (!reply) co_return;

    auto player = UserDataManager::Instance();
    constexpr bool updatesHeader = true;
    player->UpdataUserData(reply->user);
    player->UpdataUserItemList(reply->user_items);
    player->UpdataUserPoint(reply->user_point, updatesHeader);
}

engine::Routine ExtendAndUpdate(engine::Ptr<TotalViewSet> totalView) {
    co_await InventoryController::Extend();
    InventoryController::InventoryAddActionSetup(totalView);
}

}  // namespace

bool InventoryController::AddInventoryCheck() { return UserDataManager::Instance()->GetCoinNum() >= Price(); }

void InventoryController::InventoryAddActionSetup(engine::Ptr<TotalViewSet> totalView) {
    const auto count = static_cast<int>(UserFootballerManager::Instance()->UserAllFootballerList.size());
    const int maximum = UserDataManager::Instance()->UserData->max_footballer_count;
    auto extend = [totalView] { totalView->StartRoutine(ExtendAndUpdate(totalView)); };
    totalView->SetCount(count, maximum, {totalView, extend});
}

engine::Routine InventoryController::Extend() {
    auto player = UserDataManager::Instance();
    const int coins = player->GetCoinNum();
    const int slots = player->UserData->max_footballer_count;
    const int addedSlots = ConfigDatabase::GetConfigKeyInt("ADD_INVENTORY_COUNT");
    const InventoryDialog::Change coinChange{.now = coins, .next = coins - Price()};
    const InventoryDialog::Change slotChange{.now = slots, .next = slots + addedSlots};
    if (!co_await InventoryDialog::Confirm(coinChange, slotChange)) co_return;

    if (!AddInventoryCheck()) {
        if (co_await CommonDialog::Ask(TextOf("INVENTORY_ADD_BUYCOIN_DESCRIPTION")))
            CommonHeaderController::Instance()->OnBuyButton();
        co_return;
    }

    auto notice = CommonDialog::GenerateOK(TextOf("INVENTORY_ADD_SUCCESS_DESCRIPTION"));
    if (co_await notice->Ask()) co_await RequestSlots();
}

engine::Task<bool> InventoryDialog::Confirm(Change coins, Change slots) {
    auto dialog = Make<InventoryDialog>(Buttons::Selection);
    dialog->NowCoinNum->SetText(std::to_string(coins.now));
    dialog->NextCoinNum->SetText(std::to_string(coins.next));
    dialog->NowInventoryNum->SetText(std::to_string(slots.now));
    dialog->NextInventoryNum->SetText(std::to_string(slots.next));
    co_return co_await dialog->Ask();
}

REGISTER_COMPONENT(InventoryDialog)

}  // namespace game
