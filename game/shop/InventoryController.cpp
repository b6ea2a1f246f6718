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

engine::Routine ExtendAndUpdate(engine::Ptr<TotalViewSet> totalView) {
    co_await InventoryController::Extend();
    InventoryController::InventoryAddActionSetup(totalView);
}

}  // namespace

bool InventoryController::AddInventoryCheck() { return UserDataManager::Instance()->GetCoinNum() >= Price(); }

void InventoryController::InventoryAddActionSetup(engine::Ptr<TotalViewSet> totalView) {
    totalView->SetCount(static_cast<int>(UserFootballerManager::Instance()->UserAllFootballerList.size()),
                        UserDataManager::Instance()->UserData->max_footballer_count,
                        {totalView, [totalView] { totalView->StartRoutine(ExtendAndUpdate(totalView)); }});
}

engine::Routine InventoryController::Extend() {
    auto player = UserDataManager::Instance();
    const int coins = player->GetCoinNum(), slots = player->UserData->max_footballer_count;
    if (!co_await InventoryDialog::Confirm(
            {coins, coins - Price()},
            {slots, slots + ConfigDatabase::GetConfigKeyInt("ADD_INVENTORY_COUNT")}))
        co_return;
    if (!AddInventoryCheck()) {
        if (co_await CommonDialog::Ask(TextOf("INVENTORY_ADD_BUYCOIN_DESCRIPTION")))
            CommonHeaderController::Instance()->OnBuyButton();
        co_return;
    }
    auto notice = CommonDialog::GenerateOK(TextOf("INVENTORY_ADD_SUCCESS_DESCRIPTION"));
    if (!co_await notice->Ask()) co_return;

    auto message = MessageAddInventory::New();
    co_await message->Send();
    if (message->IsOverLimit) co_await CommonDialog::ShowMessage(TextOf("INVENTORY_ADD_LIMIT"));
    auto reply = message->ReceiveData();
    if (!reply) co_return;
    player->UpdataUserData(reply->user);
    player->UpdataUserItemList(reply->user_items);
    player->UpdataUserPoint(reply->user_point, true);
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
