#include "game/shop/PlatformStore.h"

#include <algorithm>
#include <boost/json.hpp>
#include <functional>

#include "engine/core/Routine.h"
#include "engine/storage/File.h"
#include "engine/storage/Folders.h"
#include "game/core/DateTime.h"
#include "game/core/Debug.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/EncryptUtility.h"
#include "game/core/Format.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/Signature.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/net/JsonUtility.h"
#include "game/net/RecordType.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/dialog/CommonDialog.h"

namespace game {
namespace {

// The purchases of the simulated store, as saved on the device.
struct StoreFile : DataBasis {
    List<PlatformStore::Purchase> unconfirmed = Empty;

    RECORD(StoreFile, unconfirmed)
};

engine::Routine WaitAndRun(double seconds, std::function<void()> action) {
    co_await engine::Seconds(seconds);
    action();
}

class SimulatedStore : public PlatformStore {
public:
    bool IsNetworkConnection() override { return ConfiguredResult() != "offline"; }

    void InitializePurchasing(std::vector<Product> products, engine::Action<bool> callback) override {
        const bool isOpen = IsNetworkConnection() && ConfiguredResult() != "closed" &&
                            !DeploymentSettings::GetString("storeKey").empty();
        if (isOpen) {
            catalogue = std::move(products);
            Load();
        }
        RunAfter(openingSeconds, [=] { callback(isOpen); });
    }

    std::string PriceOf(const std::string& id) override {
        const std::string setting = DeploymentSettings::GetString("storeProducts");
        const boost::json::value prices = boost::json::parse(setting.empty() ? "{}" : setting);
        const auto* price = prices.as_object().if_contains(Find(id).storeId);
        return price ? WithDeviceSeparator(std::string(price->as_string())) : "";
    }

    void Buy(const std::string& id, const std::string& developerPayload,
             engine::Action<Outcome> callback) override {
        auto question = CommonDialog::GenerateSelection(
            TextOf("STORE_BUY_CONFIRM", Utility::Separate(Find(id).coins), PriceOf(id)),
            [=, this](ButtonDialog& dialog) {
                if (dialog.Result == ButtonDialog::ButtonAreaType::OK)
                    Sell(id, developerPayload, callback);
                else
                    callback({.isCancelled = true});
            });
        question->SetButtonText(ButtonDialog::ButtonAreaType::OK, "SHOP_BUY");
        question->RequestBegin();
    }

    List<Purchase> GetPendingProducts() override { return file.unconfirmed; }

    void ConfirmPendingPurchase(const Purchase& purchase) override {
        std::erase_if(file.unconfirmed,
                      [&](const auto& pending) { return pending->order == purchase.order; });
        Save();
    }

private:
    static constexpr double openingSeconds = 0.1, replySeconds = 1;
    static constexpr double lateReplySeconds = 90;  // simulates a reply after the game has stopped waiting

    // Returns the result of all purchases, which the deployment settings specify.
    static std::string ConfiguredResult() { return DeploymentSettings::GetString("storePurchase"); }
    static std::string Path() { return engine::PrivateFolder() + "store.json"; }
    static void RunAfter(double seconds, std::function<void()> action) {
        engine::RoutineScheduler::Start(WaitAndRun(seconds, std::move(action)), nullptr);
    }

    // Writes a price the way real stores do, for example "0,99 €" on a German device.
    static std::string WithDeviceSeparator(std::string price) {
        const std::size_t point = price.find('.');
        if (point != price.npos) price.replace(point, 1, NumberSeparators::OfDevice().fraction);
        return price;
    }

    void Sell(const std::string& id, const std::string& developerPayload,
              const engine::Action<Outcome>& callback) {
        const std::string result = ConfiguredResult();
        const bool isLate = result == "late";
        const bool succeeds = (result == "success" || isLate) && !PriceOf(id).empty();
        const std::string storeId = Find(id).storeId;
        RunAfter(isLate ? lateReplySeconds : replySeconds, [=, this] {
            callback({.purchase = succeeds ? CreatePurchase(storeId, developerPayload) : nullptr,
                      .error = "Unavailable"});
        });
    }

    // Returns an empty product if the store doesn't know the ID.
    Product Find(const std::string& id) const {
        const auto found = std::ranges::find(catalogue, id, &Product::id);
        return found == catalogue.end() ? Product() : *found;
    }

    // Creates a purchase and saves it on the device. If saving fails, for example because the disk is full,
    // discards the purchase and returns null.
    std::shared_ptr<Purchase> CreatePurchase(const std::string& storeId,
                                             const std::string& developerPayload) {
        auto purchase = std::make_shared<Purchase>();
        purchase->order = SaveDataUtility::NewUUID();
        purchase->product = storeId;
        const std::int64_t milliseconds = MenuUtility::CurrentTime().UnixMicroseconds() / 1000;
        purchase->receipt =
            boost::json::serialize(boost::json::object{{"orderId", purchase->order.c_str()},
                                                       {"productId", storeId},
                                                       {"purchaseTime", milliseconds},
                                                       {"developerPayload", developerPayload}});
        purchase->signature = Signature::Sign(purchase->receipt, DeploymentSettings::GetString("storeKey"));

        file.unconfirmed.push_back(purchase);
        if (!Save()) {
            file.unconfirmed.pop_back();
            return nullptr;
        }
        return purchase;
    }

    void Load() {
        file = {};
        try {
            auto bytes = engine::ReadFile(Path());
            if (!bytes) return;
            JsonUtility::JsonToObject(boost::json::parse(engine::AsText(*bytes)), file);
        } catch (const std::exception& error) {
            Debug::LogError("the store's purchases can't be read: ", error.what());
        }
    }
    // Returns false if the file can't be written.
    bool Save() {
        try {
            engine::WriteFile(Path(), AsBytes(boost::json::serialize(JsonUtility::ToJson(file))),
                              engine::FileAccess::OwnerOnly);
            return true;
        } catch (const std::exception& error) {
            Debug::LogError("the store's purchases can't be saved: ", error.what());
            return false;
        }
    }

    std::vector<Product> catalogue;  // the products that the store was opened with
    StoreFile file;
};

}  // namespace

PlatformStore& ThePlatformStore() {
    static SimulatedStore store;
    return store;
}

}  // namespace game
