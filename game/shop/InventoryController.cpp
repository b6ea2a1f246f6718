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

int SlotPrice() { return ConfigDatabase::GetConfigKeyInt("INVENTORY_CONSUME_COIN_COUNT"); }

// Buys the roster slots from the game server, and updates the player's data.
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

engine::Routine BuySlotsAndUpdate(engine::Ptr<TotalViewSet> totalView) {
    co_await InventoryController::BuyRosterSlots();
    InventoryController::InventoryAddActionSetup(totalView);
}

}  // namespace

bool InventoryController::AddInventoryCheck() {
    return UserDataManager::Instance()->GetCoinNum() >= SlotPrice();
}

void InventoryController::InventoryAddActionSetup(engine::Ptr<TotalViewSet> totalView) {
    const auto count = static_cast<int>(UserFootballerManager::Instance()->UserAllFootballerList.size());
    const int maximum = UserDataManager::Instance()->UserData->max_footballer_count;
    auto buySlots = [totalView] { totalView->StartRoutine(BuySlotsAndUpdate(totalView)); };
    totalView->SetCount(count, maximum, {totalView, buySlots});
}

engine::Routine InventoryController::BuyRosterSlots() {
    auto player = UserDataManager::Instance();
    const int coins = player->GetCoinNum();
    const int slots = player->UserData->max_footballer_count;
    const int addedSlots = ConfigDatabase::GetConfigKeyInt("ADD_INVENTORY_COUNT");
    const InventoryDialog::Change coinChange{.now = coins, .next = coins - SlotPrice()};
    const InventoryDialog::Change slotChange{.now = slots, .next = slots + addedSlots};
    if (!co_await InventoryDialog::Confirm(coinChange, slotChange)) co_return;

    if (!AddInventoryCheck()) {
        if (co_await CommonDialog::Ask(TextOf("INVENTORY_ADD_BUYCOIN_DESCRIPTION")))
            CommonHeaderController::Instance()->OnBuyButton();
        co_return;
    }

    auto secondConfirmation = CommonDialog::GenerateOK(TextOf("INVENTORY_ADD_SUCCESS_DESCRIPTION"));
    if (co_await secondConfirmation->Ask()) co_await RequestSlots();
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
