#include <algorithm>
#include <boost/json.hpp>

#include "game/core/Signature.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/item/ShopCategoryDatabase.h"
#include "game/masterdata/item/ShopItemDatabase.h"
#include "game/masterdata/item/ShopItemSetDatabase.h"
#include "game/net/ShopMessages.h"
#include "sample/server/RequestRouter.h"

// Request handlers for the item shop, the event shop and coin purchases.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

// The sale period of an item set or a page of the shop. Instead of an end date, the table can contain
// "day" or "week" for offers that start again every day or week.
struct Period {
    Text start, end;

    // `row` is a row of m_shop_item_set or m_shop_category.
    Period(const auto& row, const Caller& caller) {
        if (row.EndDt == "day") {
            const std::int64_t overriddenEnd = caller.world.dailyOffersEnd;
            start = FormatDate(StartOfDay(caller.now));
            end = FormatDate(overriddenEnd ? overriddenEnd : EndOfDay(caller.now));
        } else if (row.EndDt == "week") {
            start = FormatDate(StartOfWeek(caller.now));
            end = FormatDate(EndOfWeek(caller.now));
        } else {
            if (!row.StartDt.empty()) start = row.StartDt;
            if (!row.EndDt.empty()) end = row.EndDt;
        }
    }

    bool Contains(std::int64_t now) const {
        const std::int64_t endTime = ParseDate(end);
        return now >= ParseDate(start) && (!endTime || now < endTime);
    }
};

// Returns the start of an item set's current offer. Only purchases since then count towards the purchase
// limit. Item sets without their own period use that of their shop page.
const Text& StartOfOffer(const Period& pagePeriod, const Period& salePeriod) {
    return salePeriod.start.empty() ? pagePeriod.start : salePeriod.start;
}

// Returns how often the club has bought an item set during the offer that started at `offerStart`.
int PurchaseCount(const Club& club, int setId, const Text& offerStart) {
    const auto purchases = club.purchases.find(setId);
    if (purchases == club.purchases.end()) return 0;

    const auto countedOffer = club.purchases_since.find(setId);
    const Text countedStart = countedOffer == club.purchases_since.end() ? Text() : countedOffer->second;
    return IsSamePeriod(ParseDate(countedStart), ParseDate(offerStart)) ? purchases->second : 0;
}

std::shared_ptr<ShopItemListData> MakeShopItem(const ShopItemSetMaster& row, const Club& club,
                                               const Period& pagePeriod, const Period& salePeriod) {
    auto item = std::make_shared<ShopItemListData>();
    item->id = row.Id;
    item->shop_category_id = row.ShopCategoryId;
    item->name_tk = row.NameTk;
    item->description_tk = row.DescriptionTk;
    item->cost_type = row.CostType;
    item->cost_value = row.CostValue;
    item->item_set_count = row.ItemSetCount;
    item->icon_name = row.IconName;
    item->sort_id = row.SortId;
    item->recommend = row.Recommend;
    item->start_dt = salePeriod.start;
    item->end_dt = salePeriod.end;

    item->max_stock = item->now_stock = row.MaxStock;
    const bool isLimited = row.MaxStock >= 0;
    if (isLimited) {
        const int purchaseCount = PurchaseCount(club, row.Id, StartOfOffer(pagePeriod, salePeriod));
        item->now_stock = std::max(0, row.MaxStock - purchaseCount);
    }
    return item;
}

// Returns the current offers on a page of the shop.
List<ShopItemListData> OffersOn(const ShopCategoryMaster& category, const Period& pagePeriod,
                                const Caller& caller) {
    List<ShopItemListData> offers = Empty;
    for (const auto& set : ShopItemSetDatabase::GetAll()) {
        const Period salePeriod(set, caller);
        if (set.ShopCategoryId == category.Id && salePeriod.Contains(caller.now))
            offers.push_back(MakeShopItem(set, *caller.club, pagePeriod, salePeriod));
    }
    return offers;
}

// Returns the shop pages that `isWanted` accepts, with their current offers, as records of type `Category`.
template <class Category>
List<Category> ShopPages(const Caller& caller, auto isWanted) {
    List<Category> pages = Empty;
    for (const auto& row : ShopCategoryDatabase::GetAll()) {
        const Period period(row, caller);
        if (!isWanted(row) || !period.Contains(caller.now)) continue;

        auto page = std::make_shared<Category>();
        page->id = row.Id;
        page->type = row.Type;
        page->bunner_name = row.BunnerName;
        page->event_bunner_name = row.EventBunnerName;
        page->title_tk = row.TitleTk;
        page->sort_id = row.SortId;
        page->start_dt = period.start;
        page->end_dt = period.end;
        page->item_list = OffersOn(row, period, caller);
        pages.push_back(page);
    }
    return pages;
}

// Returns true if the page belongs to the item shop, which is always available. All other pages belong to the
// event shop.
bool IsPermanent(const ShopCategoryMaster& page) {
    constexpr int itemShop = 1;
    return page.Type == itemShop;
}

// Gives the club the contents of an item set. Returns true if some of them went to the present box, because
// the club can't hold any more.
bool DeliverItemSet(Caller& caller, int setId, int setCount) {
    bool hasPresent = false;
    for (const auto& row : ShopItemDatabase::GetAll()) {
        if (row.ShopItemSetId != setId) continue;
        const auto present = caller.club->Deliver(ObjectType::Item, row.ItemId, row.ItemCount * setCount,
                                                  "PRESENT_REASON_SHOP", caller.now);
        hasPresent |= present != nullptr;
    }
    return hasPresent;
}

MessageShopBuyShopItem::MessageReceiveData BuyItemSet(
    Caller& caller, const MessageShopBuyShopItem::MessageSendData& request) {
    static constexpr int byCoins = 1, inItems = 0, inPresentBox = 1;
    Club& club = *caller.club;
    const auto set = ShopItemSetDatabase::TryGet(request.item_set_id);
    const auto page = ShopCategoryDatabase::TryGet(request.category_id);
    if (!set || !page || set->ShopCategoryId != page->Id) throw Refusal(INVALID_MASTER_DATA);
    if (request.num < 1 || request.num > 999)
        throw Refusal(INVALID_ARGUMENT, "the number must be between 1 and 999");

    const Period pagePeriod(*page, caller), salePeriod(*set, caller);
    if (!pagePeriod.Contains(caller.now) || !salePeriod.Contains(caller.now))
        throw Refusal(OUT_OF_SALES_PERIOD);
    const Text offerStart = StartOfOffer(pagePeriod, salePeriod);
    const int newPurchaseCount = PurchaseCount(club, set->Id, offerStart) + request.num;
    const bool isLimited = set->MaxStock >= 0;
    if (isLimited && newPurchaseCount > set->MaxStock) throw Refusal(OVER_BUY_LIMIT_COUNT);

    const int currency = set->CostType == byCoins ? ItemId::Coins : ItemId::Cash;
    if (!club.Pay(currency, set->CostValue * request.num)) throw Refusal(NOT_ENOUGH_POINT);
    club.purchases[set->Id] = newPurchaseCount;
    club.purchases_since[set->Id] = offerStart;

    MessageShopBuyShopItem::MessageReceiveData reply;
    reply.state = DeliverItemSet(caller, set->Id, request.num) ? inPresentBox : inItems;
    reply.user_point = club.point;
    reply.user_items = club.items;
    reply.category_list = ShopPages<ShopCategoryListData>(
        caller, [&](const auto& other) { return IsPermanent(other) || other.Id == page->Id; });
    return reply;
}

// The packs of coins that players can buy in the platform's store.
constexpr struct CoinPack {
    int id;
    const char* product;
    int tier, price;   // price tier in the store, and price in cents
    int coins, bonus;  // number of coins, and of additional free coins
} coinPacks[] = {{1, "coins_60", 1, 99, 60, 0},
                 {2, "coins_330", 5, 499, 330, 30},
                 {3, "coins_720", 10, 999, 720, 120},
                 {4, "coins_1500", 20, 1999, 1500, 300},
                 {5, "coins_4000", 50, 4999, 4000, 1200}};

// Returns the number of bonus coins for a pack. There is no bonus if the player paid after the end of the
// current offer. `paymentTime` is the time of the payment, in seconds since 1970.
int BonusCoins(const CoinPack& pack, const Caller& caller, std::int64_t paymentTime) {
    const std::int64_t end = caller.world.dailyOffersEnd;
    return !end || paymentTime < end ? pack.bonus : 0;
}

List<PremiumItems> CoinPacks(const Caller& caller) {
    List<PremiumItems> packs;
    for (const CoinPack& pack : coinPacks) {
        const std::string number = std::to_string(pack.id);
        auto item = std::make_shared<PremiumItems>();
        item->id = item->sort_id = pack.id;
        item->campaign_id = 1;
        item->platform_type = 2;
        item->product_id = pack.product;
        item->name_tk = "COIN_PACK_NAME_" + number;
        item->description_tk = "COIN_PACK_DESCRIPTION_" + number;
        item->price_tier = pack.tier;
        item->price = pack.price;
        item->quantity = pack.coins;
        item->free_quantity = BonusCoins(pack, caller, caller.now);
        item->image_id = "icon/item/coins-" + number;
        packs.push_back(item);
    }
    return packs;
}

// Returns the club that made a purchase in the platform's store. The player may have switched to another club
// before sending the receipt. `payload` is the field of the receipt that contains the club's id.
std::shared_ptr<Club> BuyerOf(const Caller& caller, std::string_view payload) {
    const std::string prefix(ConfigDatabase::Get("GOOGLE_PLAY_DEVELOPER_PAYLOAD_BASE_STRING_CLIENT").Value);
    if (!payload.starts_with(prefix)) return caller.club;

    const std::string clubId(payload.substr(prefix.size()));
    const auto buyer = caller.world.Find(std::atoi(clubId.c_str()));
    return buyer ? buyer : caller.club;
}

// Credits the coins of a purchase to the club that paid for them. Each order is only credited once.
PurchaseState::State CreditPurchase(Caller& caller, const boost::json::object& receipt,
                                    const CoinPack& pack) {
    using enum PurchaseState::State;
    const std::string order(receipt.at("orderId").as_string());
    const int owner = caller.world.OwnerOfReceipt(order);
    if (owner) return owner == caller.club->Id() ? AllreadyBought : ReceiptOtherUser;

    const auto buyer = BuyerOf(caller, receipt.at("developerPayload").as_string());
    caller.world.AddReceipt(order, buyer->Id());
    buyer->point = Clone(*buyer->point);
    buyer->point->cash_point_paid += pack.coins;
    const std::int64_t paymentTime = receipt.at("purchaseTime").as_int64() / 1000;
    buyer->point->cash_point_free += BonusCoins(pack, caller, paymentTime);
    return buyer == caller.club ? SuccessBuy : ReceiptOtherUser;
}

MessageShopPurchaseAtGooglePlay::MessageReceiveData RedeemReceipt(
    Caller& caller, const MessageShopPurchaseAtGooglePlay::MessageSendData& request) {
    if (!Signature::Verify(request.receipt, request.signature, caller.world.StoreKey()))
        throw Refusal(INVALID_CONTAIN_RECEIPT_GOOGLE_STORE);

    const boost::json::object receipt = boost::json::parse(std::string(request.receipt)).as_object();
    const std::string product(receipt.at("productId").as_string());
    const auto pack =
        std::ranges::find_if(coinPacks, [&](const auto& pack) { return product == pack.product; });

    auto state = std::make_shared<PurchaseState>();
    if (pack == std::end(coinPacks)) {
        state->state = PurchaseState::State::InvalidProductionID;
    } else {
        state->id = std::to_string(pack->id);
        state->state = CreditPurchase(caller, receipt, *pack);
    }
    return {.user_point = caller.club->point, .purchase_states = {state}};
}

}  // namespace

void AddShopRequests(RequestRouter& requests) {
    requests.On<MessageShopGetItemShopList>([](Caller& caller) {
        return MessageShopGetItemShopList::MessageReceiveData{
            .category_list = ShopPages<ShopCategoryListData>(caller, IsPermanent)};
    });
    requests.On<MessageGetEventShopList>(
        [](Caller& caller, const MessageGetEventShopList::MessageSendData& request) {
            auto isWanted = [&](const auto& page) {
                return std::ranges::find(request.category_ids, page.Id) != request.category_ids.end();
            };
            return MessageGetEventShopList::MessageReceiveData{
                .category_list = ShopPages<MessageGetEventShopList::CategoryInfo>(caller, isWanted)};
        });
    requests.On<MessageShopBuyShopItem>(BuyItemSet);

    requests.On<MessageShopGetPremiumItemList>([](Caller& caller) {
        auto campaign = std::make_shared<PremiumCampaignData>();
        campaign->start_dt = "2020-01-01 00:00:00";
        campaign->end_dt = "2036-12-31 23:59:59";
        if (caller.world.dailyOffersEnd) campaign->end_dt = FormatDate(caller.world.dailyOffersEnd);
        return MessageShopGetPremiumItemList::MessageReceiveData{.premium_campaign = campaign,
                                                                 .premium_items = CoinPacks(caller)};
    });
    // Rejects direct purchases of coins. Players buy coins in the platform's store, and the client then sends
    // the store's receipt.
    requests.On<MessageShopPurchasePremiumItem>(
        [](Caller&, const MessageShopPurchasePremiumItem::MessageSendData&)
            -> MessageShopPurchasePremiumItem::MessageReceiveData {
            throw Refusal(INVALID_ARGUMENT, "coins can only be bought in the platform's store");
        });
    requests.On<MessageShopPurchaseAtGooglePlay>(RedeemReceipt);
    requests.On<MessageShopPurchaseAtAppStore>(
        [](Caller&, const MessageShopPurchaseAtAppStore::MessageSendData&)
            -> MessageShopPurchaseAtAppStore::MessageReceiveData {
            throw Refusal(PURCHASE_DIRECTED_DIFFERENT_PLATFORM_TYPE);
        });
}

}  // namespace sample
