#include "game/shop/PurchaserManager.h"

#include <set>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/storage/Preferences.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

constexpr std::string_view toldRefusals = "ToldRefusals";  // purchases and reasons, one after another

// What the player reads when the game server doesn't take a receipt; null when it does.
const char* RefusalOf(const MessageShopPurchaseAtGooglePlay& message) {
    if (message.DirectedDifferentPlatformType) return "SHOP_DIRECTED_DIFFERENT_PLATFORM_TYPE";
    if (message.ErrorOpenSSLLibrary) return "SHOP_ERROR_OPEN_SSL_LIBRARY";
    if (message.InvalidReceiptInfoGoogleStore) return "SHOP_INVALID_RECEIPT_INFO";
    return nullptr;
}

bool IsTitle() { return GameSceneManager::Instance()->CurrentSceneName() == GameSceneName::Title; }

}  // namespace

double PurchaserManager::GetTimeOut() {
    const int seconds =
        ConfigDatabase::GetConfigKeyInt(IsTitle() ? "TITLE_PURCHASE_TIME_OUT" : "PURCHASE_TIME_OUT");
    return seconds ? seconds : 60;
}

// The store.

engine::Routine PurchaserManager::Initialize() {
    std::vector<PlatformStore::Product> products;
    for (const auto& item : PurchaseItemList)  // of every platform's store
        if (item->platform_type == static_cast<int>(ClientType::Now))
            products.push_back({std::to_string(item->id), item->product_id});
    auto isOpen = std::make_shared<std::optional<bool>>();
    ThePlatformStore().InitializePurchasing(products, [isOpen](bool opened) { *isOpen = opened; });
    co_await engine::Until([isOpen] { return isOpen->has_value(); });
    isInitialized = **isOpen;
}

// Who logs in or has just paid hasn't asked for the packs: without them he goes on.
engine::Answer<bool> PurchaserManager::GetAndSetPremiumItemsFromAPI(bool isAskedFor) {
    auto message = MessageShopGetPremiumItemList::New();
    if (!isAskedFor) message->BeQuiet();
    LoadingHold hold;  // a quiet request has no mark of its own, but he waits all the same
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;
    PurchaseItemList = reply->premium_items;
    campaignEnd = reply->premium_campaign ? reply->premium_campaign->end_dt : Text();
    co_return true;
}

// The store has to be opened anew for other packs.
engine::Answer<bool> PurchaserManager::RenewPacks(bool isAskedFor) {
    if (!MenuUtility::HasPassed(campaignEnd)) co_return true;
    if (!co_await GetAndSetPremiumItemsFromAPI(isAskedFor)) co_return false;
    co_await OpenStore();
    co_return true;
}

engine::Routine PurchaserManager::OpenStore() {
    if (!initializing.IsRunning()) initializing = StartRoutine(Initialize());
    co_await engine::Until([this, end = engine::Time::Now() + GetTimeOut()] {
        return !initializing.IsRunning() || engine::Time::Now() > end;
    });
}

std::string PurchaserManager::StoreIdOf(int premiumItemID) const {
    for (const auto& item : PurchaseItemList)
        if (item->id == premiumItemID) return item->product_id;
    return "";
}

std::string PurchaserManager::PackOf(std::string_view storeID) const {
    for (const auto& item : PurchaseItemList)
        if (item->platform_type == static_cast<int>(ClientType::Now) &&
            std::string_view(item->product_id) == storeID)
            return std::to_string(item->id);
    return "";
}

std::string PurchaserManager::LocalizedPrice(int premiumItemID) const {
    return isInitialized ? ThePlatformStore().PriceOf(std::to_string(premiumItemID)) : "";
}

engine::RoutineHandle PurchaserManager::BuyProductID(int premiumItemID) {
    return StartRoutine(Buy(premiumItemID));
}

// A purchase that the store delivers after the wait stays there for the next restore; so does one whose
// receipt the game server hasn't taken.
engine::Routine PurchaserManager::Buy(int premiumItemID) {
    using Outcome = PlatformStore::Outcome;
    const std::string payload =
        std::string(ConfigDatabase::Get("GOOGLE_PLAY_DEVELOPER_PAYLOAD_BASE_STRING_CLIENT").Value) +
        std::to_string(UserDataManager::Instance()->UserData->id);
    auto outcome = std::make_shared<std::optional<Outcome>>();
    ThePlatformStore().Buy(std::to_string(premiumItemID), payload,
                           [outcome](Outcome given) { *outcome = std::move(given); });
    {
        LoadingHold hold;
        co_await engine::Until([outcome, end = engine::Time::Now() + GetTimeOut()] {
            return outcome->has_value() || engine::Time::Now() > end;
        });
    }
    if (!*outcome) {
        co_await CommonDialog::Tell(TextOf("SHOP_PURCHASE_GOES_ON"));
        co_return;
    }
    if (!(*outcome)->purchase) {
        co_await CommonDialog::Tell(
            (*outcome)->isCancelled
                ? TextOf("SHOP_PURCHASE_CANCELED")
                : TextOf("SHOP_PURCHASE_FAILED_FORMAT", StoreIdOf(premiumItemID), (*outcome)->error));
        co_return;
    }
    {
        LoadingHold hold;
        co_await engine::Settled(sending);
    }
    sending = StartRoutine(RunPurchaseAtGooglePlay({(*outcome)->purchase}, true));
    co_await engine::Settled(sending);
    co_await TellRefusals();
    if (isSent) co_await GetAndSetPremiumItemsFromAPI(false);
}

// The receipts.

engine::Routine PurchaserManager::RestoreIfneeded() {
    if (!isInitialized) {
        if (!initializing.IsRunning() && !co_await GetAndSetPremiumItemsFromAPI(!IsTitle())) co_return;
        co_await OpenStore();
    }
    if (!isInitialized) co_return;
    IsNotifyRestored = false;
    auto pending = ThePlatformStore().GetPendingProducts();
    if (!pending.empty() && !sending.IsRunning())
        sending = StartRoutine(RunPurchaseAtGooglePlay(pending, false));
}

// One that is refused, or that the server fails on, stays in the store, and doesn't hold up the others.
// Nothing here waits for the player: a change of scenes takes dialogs away without an answer.
engine::Routine PurchaserManager::RunPurchaseAtGooglePlay(List<PlatformStore::Purchase> purchases,
                                                          bool isPlayerWaiting) {
    isSent = true;
    for (const auto& purchase : purchases) {
        auto message = MessageShopPurchaseAtGooglePlay::New(
            {.receipt = purchase->receipt, .signature = purchase->signature});
        if (!isPlayerWaiting) message->BeQuiet();  // one that the server fails on would end every visit
        co_await message->Send();
        if (!message->IsSuccess) {
            isSent = false;
            if (message->ErrorType == MessageErrorType::Etc) continue;
            co_return;  // no other one would fare better
        }
        if (const char* refusal = RefusalOf(*message)) {
            const std::string told = engine::Preferences::GetText(toldRefusals);
            if (told.find(purchase->order + refusal) == std::string::npos)
                untoldRefusals[purchase->order] = refusal;
            continue;
        }
        const auto reply = message->ReceiveData();
        UserDataManager::Instance()->UpdataUserPoint(reply->user_point, true);
        ThePlatformStore().ConfirmPendingPurchase(*purchase);
        for (const auto& item : reply->purchase_states)
            if (std::string_view(item->id) == PackOf(purchase->product) &&
                (item->state == PurchaseState::State::SuccessBuy ||
                 item->state == PurchaseState::State::AllreadyBought))
                IsNotifyRestored = true;
    }
}

engine::Routine PurchaserManager::ShowNotifyRestoreDialog() {
    if (std::exchange(IsNotifyRestored, false))
        co_await CommonDialog::Tell(TextOf("SHOP_PURCHASE_RESTORED_CONFIRM"));
    co_await TellRefusals();
}

// The purchase stays in the store until it counts or the store takes it back, and is handed in silently.
engine::Routine PurchaserManager::TellRefusals() {
    std::string told = engine::Preferences::GetText(toldRefusals);
    std::set<std::string> reasons;
    for (const auto& [order, reason] : std::exchange(untoldRefusals, {})) {
        told += order + reason + " ";
        reasons.insert(reason);
    }
    if (!reasons.empty()) engine::Preferences::SetText(toldRefusals, told);
    for (const auto& reason : reasons) co_await CommonDialog::Tell(TextOf(reason));
}

REGISTER_COMPONENT(PurchaserManager)

}  // namespace game
