#include "game/team/squad/SquadDialog.h"

#include "game/core/SoundManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/AccountMessages.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/shop/GachaConfirmDialog.h"
#include "game/shop/UseOrPurchaseUserItemDialog.h"
#include "game/shop/UseUserItemDialog.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"

namespace game {
namespace {

constexpr int payWithCoins = 0;  // in place of an item ID

bool HasEnoughVitality(int cost) { return CommonHeaderController::Instance()->NowLocalVitality >= cost; }

List<UserItem> RecoveryItems() {
    return UseUserItemDialog::UsableItems(ItemDatabase::ItemType::UserVitalityRecoverItem);
}

}  // namespace

engine::Task<bool> SquadDialog::CheckBehavior(int cost, bool offersItems) {
    if (HasEnoughVitality(cost)) co_return true;
    if (offersItems)
        co_await OfferItems();
    else
        co_await OfferPayment(cost);
    co_return false;
}

bool SquadDialog::HasRecoveryItems() { return !RecoveryItems().empty(); }

// Offers to restore the club's vitality with an item.
engine::Routine SquadDialog::OfferItems() {
    const int itemID = co_await UseUserItemDialog::Choose(RecoveryItems());
    if (!itemID) co_return;
    const bool hasExpired = MenuUtility::HasPassed(ItemDatabase::Get(itemID).ValidityDt);
    if (hasExpired)
        co_await CommonDialog::ShowMessage(TextOf("SQUAD_DIALOG_USEITEM_LIMITOVERDIALOG"));
    else
        co_await RecoveryVitality(itemID);
}

// Offers to restore the club's vitality with coins, or to buy coins. Checks the vitality again before coins
// are spent: it recovers over time, so this may no longer be necessary.
engine::Routine SquadDialog::OfferPayment(int cost) {
    const int coins = UserDataManager::Instance()->GetCoinNum();
    const int price = ConfigDatabase::GetConfigKeyInt("NEEDED_COIN_FOR_RECOVER_BEHAVIOR");
    if (coins < price) {
        const bool wantsCoins = co_await CommonDialog::Ask(TextOf("SQUAD_DIALOG_BUYCOIN", coins));
        if (wantsCoins) UseOrPurchaseUserItemDialog::GenerateForBuyCoin()->RequestBegin();
        co_return;
    }
    const bool isConfirmed =
        co_await GachaConfirmDialog::Ask({.purpose = GachaConfirmDialog::PurposeType::Recovery,
                                          .balance = coins,
                                          .balanceAfter = coins - price});
    if (isConfirmed && !HasEnoughVitality(cost)) co_await RecoveryVitality(payWithCoins);
}

// Restores the club's vitality with an item or, if `itemId` is `payWithCoins`, with coins.
engine::Routine SquadDialog::RecoveryVitality(int itemId) {
    auto message = MessageUserRecoverUserVitality::New({.item_id = itemId});
    co_await message->Send();
    if (message->IsMaxVitality) {
        co_await CommonDialog::ShowMessage(TextOf("SQUAD_DIALOG_VITALITYMAXDIALOG"));
        co_return;
    }

    auto reply = message->ReceiveData();
    if (!reply) co_return;
    auto player = UserDataManager::Instance();
    player->UpdataUserItemList(reply->user_items);
    constexpr bool updatesHeader = true;
    player->UpdataUserPoint(reply->user_point, updatesHeader);
    SoundManager::Instance()->PlaySound(SoundResourceID::OXU_SysSE_13);
}

engine::Task<bool> SquadDialog::FootballerStaminaRecoverFlowProcess(std::shared_ptr<MatchTeam> team) {
    const ItemMaster item =
        ItemDatabase::Get(ConfigDatabase::GetConfigKeyInt("SQUAD_STAMINA_RECOVER_ITEMID"));
    const std::string name = TextOf(item.NameTk);
    const auto teams = TeamManager::Instance();
    const int neededCount = teams->GetAllFootballerStaminaItemNum(*team, item.Id);
    const int ownedCount = UserDataManager::Instance()->GetItemNumByMasterItemID(item.Id);
    if (neededCount > ownedCount)
        co_return co_await CommonDialog::Ask(
            TextOf("SQUAD_SHORTAGE_STAMINA_RECOVER_ITEM", name, neededCount, ownedCount));

    const bool isConfirmed = co_await CommonDialog::Ask(
        TextOf("SQUAD_USE_STAMINA_ITEM", name, neededCount, ownedCount, ownedCount - neededCount));
    if (!isConfirmed) co_return false;

    // The footballers may have played a match while the dialog was open. If restoring their stamina now takes
    // more items than the player has agreed to use, ask again.
    const auto footballers = UserFootballerManager::Instance();
    const bool isUpdated = co_await footballers->GetAllUserFootballersAPI();
    if (!isUpdated) co_return false;
    if (teams->GetAllFootballerStaminaItemNum(*team, item.Id) > neededCount)
        co_return co_await FootballerStaminaRecoverFlowProcess(team);

    const bool isRestored =
        co_await footballers->RecoverUserFootballerStaminasToMax(item.Id, team->GetUserFootballerIDList());
    if (!isRestored) co_await CommonDialog::ShowMessage(TextOf("SQUAD_FAILED_STAMINA_RECOVER"));
    co_return false;
}

}  // namespace game
