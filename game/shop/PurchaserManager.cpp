#include "game/shop/PurchaserManager.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

// Returns the text key of the message that explains why the game server refused a receipt, or null if it was
// accepted.
const char* RefusalTextKey(const MessageShopPurchaseAtGooglePlay& message) {
    if (message.DirectedDifferentPlatformType) return "SHOP_DIRECTED_DIFFERENT_PLATFORM_TYPE";
    if (message.ErrorOpenSSLLibrary) return "SHOP_ERROR_OPEN_SSL_LIBRARY";
    if (message.InvalidReceiptInfoGoogleStore) return "SHOP_INVALID_RECEIPT_INFO";
    return nullptr;
}

// Returns a text that the platform's store copies to the receipt. It tells the game server which club has
// made the purchase.
std::string DeveloperPayload() {
    const auto prefix = ConfigDatabase::Get("GOOGLE_PLAY_DEVELOPER_PAYLOAD_BASE_STRING_CLIENT").Value;
    return std::string(prefix) + std::to_string(UserDataManager::Instance()->UserData->id);
}

// The game server also lists the coin packs for the stores of other platforms.
bool IsForThisPlatform(const PremiumItems& pack) {
    return pack.platform_type == static_cast<int>(ClientType::Now);
}

bool IsAtTitle() { return GameSceneManager::Instance()->CurrentSceneName() == GameSceneName::Title; }

}  // namespace

double PurchaserManager::GetTimeOut() {
    constexpr int defaultSeconds = 60;
    const int seconds =
        ConfigDatabase::GetConfigKeyInt(IsAtTitle() ? "TITLE_PURCHASE_TIME_OUT" : "PURCHASE_TIME_OUT");
    return seconds == 0 ? defaultSeconds : seconds;
}

// Buying coins in the platform's store

// Opens the platform's store for the coin packs in PurchaseItemList.
engine::Routine PurchaserManager::Initialize() {
    std::vector<PlatformStore::Product> products;
    for (const auto& pack : PurchaseItemList)
        if (IsForThisPlatform(*pack))
            products.push_back({.id = std::to_string(pack->id),
                                .storeId = pack->product_id,
                                .coins = pack->quantity + pack->free_quantity});

    auto isOpen = std::make_shared<std::optional<bool>>();  // empty until the store has replied
    ThePlatformStore().InitializePurchasing(products, [isOpen](bool opened) { *isOpen = opened; });
    co_await engine::Until([isOpen] { return isOpen->has_value(); });
    isInitialized = isOpen->value();
}

// Fetches the list of coin packs for sale. `showsError` should be false for background requests, for example
// during a login.
engine::Task<bool> PurchaserManager::GetAndSetPremiumItemsFromAPI(bool showsError) {
    auto message = MessageShopGetPremiumItemList::New();
    if (!showsError) message->SetMode(RequestMode::Silent);
    LoadingScope loading;  // displays the loading indicator even for a silent request
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;

    PurchaseItemList = reply->premium_items;
    campaignEnd = reply->premium_campaign ? reply->premium_campaign->end_dt : Text();
    co_return true;
}

// The platform's store only sells the coin packs that it was initialized with, so it must be reinitialized
// whenever the packs change.
engine::Task<bool> PurchaserManager::RefreshPacks(bool showsError) {
    if (!MenuUtility::HasPassed(campaignEnd)) co_return true;
    if (!co_await GetAndSetPremiumItemsFromAPI(showsError)) co_return false;
    co_await OpenStore();
    co_return true;
}

// Opens the platform's store, but doesn't wait for it any longer than GetTimeOut().
engine::Routine PurchaserManager::OpenStore() {
    if (!initializing.IsRunning()) initializing = StartRoutine(Initialize());
    co_await UntilTimeOut([this] { return !initializing.IsRunning(); });
}

std::string PurchaserManager::StoreIdOf(int premiumItemID) const {
    for (const auto& pack : PurchaseItemList)
        if (pack->id == premiumItemID) return pack->product_id;
    return "";
}

std::string PurchaserManager::PackIdOf(std::string_view storeID) const {
    for (const auto& pack : PurchaseItemList)
        if (IsForThisPlatform(*pack) && std::string_view(pack->product_id) == storeID)
            return std::to_string(pack->id);
    return "";
}

std::string PurchaserManager::LocalizedPrice(int premiumItemID) const {
    return isInitialized ? ThePlatformStore().PriceOf(std::to_string(premiumItemID)) : "";
}

engine::RoutineHandle PurchaserManager::BuyProductID(int premiumItemID) {
    return StartRoutine(Buy(premiumItemID));
}

// Buys a coin pack. If the game server refuses the receipt, the purchase remains in the platform's store, and
// RestoreIfneeded submits the receipt again.
engine::Routine PurchaserManager::Buy(int premiumItemID) {
    const auto purchase = co_await BuyInStore(premiumItemID);
    if (!purchase) co_return;

    // Receipts for earlier purchases may still be on their way to the game server.
    {
        LoadingScope loading;
        co_await engine::WhenEnded(sending);
    }
    constexpr bool isPlayerWaiting = true;
    sending = StartRoutine(RunPurchaseAtGooglePlay({purchase}, isPlayerWaiting));
    co_await engine::WhenEnded(sending);
    co_await ReportRefusals();
    if (!areAllReceiptsSubmitted) co_return;

    // The coin packs for sale can depend on earlier purchases.
    constexpr bool showsError = false;
    const bool isUpdated = co_await GetAndSetPremiumItemsFromAPI(showsError);
    if (isUpdated) co_await OpenStore();
}

// Opens the dialog of the platform's store, where the player pays for a coin pack. Returns null if the
// payment fails or isn't completed within GetTimeOut(). If the store completes it later, RestoreIfneeded
// submits the receipt.
engine::Task<std::shared_ptr<PlatformStore::Purchase>> PurchaserManager::BuyInStore(int premiumItemID) {
    using Outcome = PlatformStore::Outcome;
    auto storeReply = std::make_shared<std::optional<Outcome>>();  // empty until the store has replied
    ThePlatformStore().Buy(std::to_string(premiumItemID), DeveloperPayload(),
                           {this, [=, this](Outcome outcome) {
                                if (!outcome.purchase) ReportPaymentFailure(premiumItemID, outcome);
                                *storeReply = std::move(outcome);
                            }});
    LoadingScope loading;
    co_await UntilTimeOut([storeReply] { return storeReply->has_value(); });
    co_return storeReply->has_value() ? storeReply->value().purchase : nullptr;
}

// Tells the player why the platform's store hasn't completed a purchase.
void PurchaserManager::ReportPaymentFailure(int premiumItemID, const PlatformStore::Outcome& outcome) const {
    const std::string text =
        outcome.isCancelled ? TextOf("SHOP_PURCHASE_CANCELED")
                            : TextOf("SHOP_PURCHASE_FAILED_FORMAT", StoreIdOf(premiumItemID), outcome.error);
    CommonDialog::GenerateOK(text)->RequestBegin();
}

// Functions that submit receipts to the game server

engine::Routine PurchaserManager::RestoreIfneeded() {
    if (!isInitialized) {
        if (!initializing.IsRunning()) {
            const bool showsError = !IsAtTitle();
            if (!co_await GetAndSetPremiumItemsFromAPI(showsError)) co_return;
        }
        co_await OpenStore();
    }
    const bool isDisabled = GetTimeOut() < 0;  // a negative timeout in the settings
    if (!isInitialized || isDisabled) co_return;

    IsNotifyRestored = false;
    const auto pending = ThePlatformStore().GetPendingProducts();
    constexpr bool isPlayerWaiting = false;
    if (!pending.empty() && !sending.IsRunning())
        sending = StartRoutine(RunPurchaseAtGooglePlay(pending, isPlayerWaiting));
}

// Submits receipts to the game server. Must not open any dialogs: if a scene change destroyed an open dialog,
// this function would wait for it forever.
engine::Routine PurchaserManager::RunPurchaseAtGooglePlay(List<PlatformStore::Purchase> purchases,
                                                          bool isPlayerWaiting) {
    areAllReceiptsSubmitted = true;
    for (const auto& purchase : purchases) {
        auto message = MessageShopPurchaseAtGooglePlay::New(
            {.receipt = purchase->receipt, .signature = purchase->signature});
        // Submit the receipts for earlier purchases silently, because a recurring error would return the
        // player to the title screen after every login.
        if (!isPlayerWaiting) message->SetMode(RequestMode::Silent);
        const auto oldBalance = UserDataManager::Instance()->UserPoint;
        co_await message->Send();

        if (!message->IsSuccess) {
            areAllReceiptsSubmitted = false;
            if (message->ErrorType == MessageErrorType::Etc) continue;
            co_return;  // without a connection or a session, the other receipts would also fail
        }
        if (const char* reasonKey = RefusalTextKey(*message)) {
            unreportedRefusals.insert(reasonKey);
            continue;
        }
        const bool hasNewerBalance = UserDataManager::Instance()->UserPoint != oldBalance;
        CompletePurchase(*purchase, *message->ReceiveData());
        // If another reply has arrived in the meantime, the balance in this one may be outdated.
        if (hasNewerBalance) StartRoutine(CommonHeaderController::Instance()->FetchPoints());
    }
}

// Displays the coins that the game server has credited for a purchase, and confirms the purchase to the
// platform's store.
void PurchaserManager::CompletePurchase(const PlatformStore::Purchase& purchase,
                                        const MessageShopPurchaseAtGooglePlay::MessageReceiveData& reply) {
    constexpr bool updatesHeader = true;
    UserDataManager::Instance()->UpdataUserPoint(reply.user_point, updatesHeader);
    ThePlatformStore().ConfirmPendingPurchase(purchase);

    using State = PurchaseState::State;
    const std::string packID = PackIdOf(purchase.product);
    for (const auto& entry : reply.purchase_states) {
        const bool isBought = entry->state == State::SuccessBuy || entry->state == State::AllreadyBought;
        if (isBought && std::string_view(entry->id) == packID) IsNotifyRestored = true;
    }
}

engine::Routine PurchaserManager::ShowNotifyRestoreDialog() {
    if (IsNotifyRestored) {
        IsNotifyRestored = false;
        co_await CommonDialog::ShowMessage(TextOf("SHOP_PURCHASE_RESTORED_CONFIRM"));
    }
    co_await ReportRefusals();
}

engine::Routine PurchaserManager::ReportRefusals() {
    const auto reasonKeys = std::exchange(unreportedRefusals, {});
    for (const auto& reasonKey : reasonKeys) co_await CommonDialog::ShowMessage(TextOf(reasonKey));
}

REGISTER_COMPONENT(PurchaserManager)

}  // namespace game
