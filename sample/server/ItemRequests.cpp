#include <algorithm>
#include <boost/json.hpp>

#include "game/core/DateTime.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/masterdata/item/ShopCategoryDatabase.h"
#include "game/masterdata/item/ShopItemDatabase.h"
#include "game/masterdata/item/ShopItemSetDatabase.h"
#include "game/net/ShopMessages.h"
#include "sample/server/Requests.h"

// The present box, items in use and the shops.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

using State = UserPresent::PresentState;

bool IsExpired(const UserPresent& present, std::int64_t now) {
    return present.expire_dt.HasValue() && std::string(present.expire_dt) < DateText(now);
}

void ExpirePresents(Club& club, std::int64_t now) {
    for (auto& present : club.presents) {
        if (present->state != State::Unopened || !IsExpired(*present, now)) continue;
        present = Clone(*present);
        present->state = State::Expired;
    }
}

int CountUnopened(const Club& club) {
    return static_cast<int>(std::ranges::count_if(
        club.presents, [](const auto& present) { return present->state == State::Unopened; }));
}

bool IsWanted(const UserPresent& present, const MessageItemGetPresentList::MessageSendData& sent) {
    using Sent = MessageItemGetPresentList::MessageSendData;
    bool isItem = present.obj_type == UserPresent::ObjType::Item;
    bool isCurrency = isItem && (present.obj_id == ItemId::Coins || present.obj_id == ItemId::Cash);
    bool hasKind = sent.obj_type == Sent::ObjType::OnlyItem         ? isItem && !isCurrency
                   : sent.obj_type == Sent::ObjType::OnlyFootballer ? !isItem
                   : sent.obj_type == Sent::ObjType::OnlyOhter      ? isCurrency
                                                                    : true;
    bool hasEnd = present.expire_date_state == UserPresent::ExpireDateState::Expire;
    bool isInTime = sent.expire_date_state == Sent::ExpirationState::No     ? !hasEnd
                    : sent.expire_date_state == Sent::ExpirationState::Have ? hasEnd
                                                                            : true;
    return hasKind && isInTime && static_cast<int>(present.state) == static_cast<int>(sent.state);
}

MessageItemGetPresentList::MessageReceiveData ListPresents(
    Caller& caller, const MessageItemGetPresentList::MessageSendData& sent) {
    using Order = MessageItemGetPresentList::MessageSendData::SortOrder;
    ExpirePresents(*caller.club, caller.now);
    List<UserPresent> wanted = Empty;
    for (const auto& present : caller.club->presents)
        if (IsWanted(*present, sent)) wanted.push_back(present);
    bool isByOpening = sent.order == Order::OpenOld || sent.order == Order::OpenNew;
    std::ranges::stable_sort(wanted, {}, [&](const auto& present) -> const std::string& {
        return isByOpening ? present->open_dt : present->create_dt;
    });
    if (sent.order == Order::New || sent.order == Order::OpenNew) std::ranges::reverse(wanted);

    MessageItemGetPresentList::MessageReceiveData reply;
    int count = static_cast<int>(wanted.size()), page = std::max(1, sent.per_page);
    reply.item_count = count;
    reply.max_page = (count + page - 1) / page;
    for (int i = std::max(0, sent.page - 1) * page; i < count && i < std::max(1, sent.page) * page; i++)
        reply.item_list.push_back(wanted[i]);
    return reply;
}

using OpenedPresent = MessageItemGetPresent::MessageReceiveData::UserPresentExtra;

OpenedPresent::ReceiveResult Open(Club& club, UserPresent& present, std::int64_t now) {
    using enum OpenedPresent::ReceiveResult;
    if (present.state == State::Opened) return AlreadyRceived;
    if (present.state == State::Expired) return Expires;
    int type = static_cast<int>(present.obj_type);
    if (type == ObjectType::Footballer &&
        static_cast<int>(club.footballers.size()) + present.obj_count > club.user->max_footballer_count)
        return FullFootballers;
    club.Give(type, present.obj_id, present.obj_count);
    present.state = State::Opened;
    present.open_dt = DateText(now);
    return Success;
}

MessageItemGetPresent::MessageReceiveData OpenPresents(Caller& caller,
                                                       const MessageItemGetPresent::MessageSendData& sent) {
    Club& club = *caller.club;
    ExpirePresents(club, caller.now);
    MessageItemGetPresent::MessageReceiveData reply;
    std::size_t before = club.footballers.size();
    for (auto& present : club.presents) {
        if (std::ranges::find(sent.ids, present->id) == sent.ids.end()) continue;
        auto opened = std::make_shared<OpenedPresent>();
        opened->is_new = present->obj_type == UserPresent::ObjType::Footballer
                             ? std::ranges::find(club.history, present->obj_id) == club.history.end()
                             : !club.Item(present->obj_id);
        present = Clone(*present);
        opened->result = Open(club, *present, caller.now);
        static_cast<UserPresent&>(*opened) = *present;
        using enum OpenedPresent::ReceiveResult;
        reply.open_cnt += opened->result == Success;
        reply.overflow_cnt += opened->result == FullFootballers;
        reply.expired_cnt += opened->result == Expires;
        reply.user_presents.push_back(opened);
    }
    reply.user_items = club.items;
    reply.user_footballers = Empty;
    for (std::size_t i = before; i < club.footballers.size(); i++)
        reply.user_footballers.push_back(club.footballers[i]);
    reply.user_point = club.point;
    reply.item_count = CountUnopened(club);
    return reply;
}

std::shared_ptr<ShopItemListData> ForSale(const ShopItemSetMaster& row, const Club& club) {
    auto item = std::make_shared<ShopItemListData>();
    item->id = row.Id, item->shop_category_id = row.ShopCategoryId;
    item->name_tk = row.NameTk, item->description_tk = row.DescriptionTk;
    item->cost_type = row.CostType, item->cost_value = row.CostValue;
    item->item_set_count = row.ItemSetCount;
    item->icon_name = row.IconName;
    item->max_stock = item->now_stock = row.MaxStock;
    if (auto bought = club.purchases.find(row.Id); bought != club.purchases.end() && row.MaxStock >= 0)
        item->now_stock = std::max(0, row.MaxStock - bought->second);
    item->sort_id = row.SortId, item->recommend = row.Recommend;
    item->start_dt = row.StartDt, item->end_dt = row.EndDt;
    return item;
}

// The pages of the shop as this club finds them. Both shops' records have the same fields.
template <class Category>
List<Category> Categories(const Club& club, auto isWanted) {
    List<Category> categories = Empty;
    for (const auto& row : ShopCategoryDatabase::GetAll()) {
        if (!isWanted(row)) continue;
        auto category = std::make_shared<Category>();
        category->id = row.Id, category->type = row.Type;
        category->bunner_name = row.BunnerName, category->event_bunner_name = row.EventBunnerName;
        category->title_tk = row.TitleTk, category->sort_id = row.SortId;
        category->start_dt = row.StartDt, category->end_dt = row.EndDt;
        category->item_list = Empty;
        for (const auto& set : ShopItemSetDatabase::GetAll())
            if (set.ShopCategoryId == row.Id) category->item_list.push_back(ForSale(set, club));
        categories.push_back(category);
    }
    return categories;
}

List<ShopCategoryListData> ItemShop(const Club& club) {
    enum { Always = 1, Event = 2 };
    return Categories<ShopCategoryListData>(club, [](const auto& row) { return row.Type == Always; });
}

MessageShopBuyShopItem::MessageReceiveData Buy(Caller& caller,
                                               const MessageShopBuyShopItem::MessageSendData& sent) {
    static constexpr int byCoins = 1;
    Club& club = *caller.club;
    auto row = ShopItemSetDatabase::TryGet(sent.item_set_id);
    if (!row || row->ShopCategoryId != sent.category_id) throw Refusal(INVALID_MASTER_DATA);
    if (sent.num < 1 || sent.num > 999) throw Refusal(INVALID_ARGUMENT, "so many can't be bought");
    auto end = DateTime::Parse(row->EndDt, DateTime::Kind::Utc),
         start = DateTime::Parse(row->StartDt, DateTime::Kind::Utc);
    DateTime now = DateTime::FromUnix(caller.now);
    if ((end && *end < now) || (start && *start > now)) throw Refusal(OUT_OF_SALES_PERIOD);
    int& bought = club.purchases[row->Id];
    if (row->MaxStock >= 0 && bought + sent.num > row->MaxStock) throw Refusal(OVER_BUY_LIMIT_COUNT);
    if (!club.Pay(row->CostType == byCoins ? ItemId::Coins : ItemId::Cash, row->CostValue * sent.num))
        throw Refusal(NOT_ENOUGH_POINT);
    bought += sent.num;
    for (const auto& line : ShopItemDatabase::GetAll())
        if (line.ShopItemSetId == row->Id) club.AddItem(line.ItemId, line.ItemCount * sent.num);
    MessageShopBuyShopItem::MessageReceiveData reply;
    reply.user_point = club.point;
    reply.user_items = club.items;
    reply.category_list = ItemShop(club);
    reply.state = 0;
    return reply;
}

// Coins for money: what the platform's store sells.
constexpr struct CoinPack {
    int id;
    const char *product, *name;
    int tier, price, coins, extra;
} coinPacks[] = {{1, "coins_50", "PREMIUM_NAME_1", 1, 120, 50, 0},
                 {2, "coins_260", "PREMIUM_NAME_2", 5, 600, 250, 10},
                 {3, "coins_560", "PREMIUM_NAME_3", 10, 1200, 500, 60},
                 {4, "coins_1500", "PREMIUM_NAME_4", 25, 3000, 1250, 250},
                 {5, "coins_5500", "PREMIUM_NAME_5", 60, 9800, 4200, 1300}};

List<PremiumItems> CoinPacks() {
    List<PremiumItems> packs;
    for (const CoinPack& pack : coinPacks) {
        auto item = std::make_shared<PremiumItems>();
        item->id = item->sort_id = pack.id;
        item->campaign_id = 1;
        item->platform_type = 2;
        item->product_id = pack.product;
        item->name_tk = pack.name, item->description_tk = "PREMIUM_DESCRIPTION";
        item->price_tier = pack.tier, item->price = pack.price;
        item->quantity = pack.coins, item->free_quantity = pack.extra;
        item->image_id = "icon/item/coins";
        packs.push_back(item);
    }
    return packs;
}

void Credit(Club& club, const CoinPack& pack) {
    club.point = Clone(*club.point);
    club.point->cash_point_paid += pack.coins;
    club.point->cash_point_free += pack.extra;
}

// The store of the sample world signs nothing; a receipt counts once, by its order.
MessageShopPurchaseAtGooglePlay::MessageReceiveData TakeReceipt(Caller& caller, const std::string& receipt,
                                                                MessageResultCode invalid) {
    std::string product, order;
    try {
        boost::json::object json = boost::json::parse(receipt).as_object();
        product = json.at("productId").as_string();
        order = json.at("orderId").as_string();
    } catch (const std::exception&) {
        throw Refusal(invalid);
    }
    auto state = std::make_shared<PurchaseState>();
    state->id = product;
    auto pack =
        std::ranges::find_if(coinPacks, [&](const CoinPack& pack) { return product == pack.product; });
    if (pack == std::end(coinPacks)) {
        state->state = PurchaseState::State::InvalidProductionID;
    } else if (auto owner = caller.world.OwnerOfReceipt(order)) {
        state->state = owner == caller.club->Id() ? PurchaseState::State::AllreadyBought
                                                  : PurchaseState::State::ReceiptOtherUser;
    } else {
        caller.world.KeepReceipt(order, caller.club->Id());
        Credit(*caller.club, *pack);
        state->state = PurchaseState::State::SuccessBuy;
    }
    return {{}, caller.club->point, {state}};
}

}  // namespace

void AddItemRequests(Requests& requests) {
    requests.On<MessageItemGetPresentList>(ListPresents);
    requests.On<MessageItemGetPresent>(OpenPresents);
    requests.On<MessageGetNewPresentNum>([](Caller& caller) {
        ExpirePresents(*caller.club, caller.now);
        return MessageGetNewPresentNum::MessageReceiveData{{}, CountUnopened(*caller.club)};
    });
    requests.On<MessageUseUserItem>([](Caller& caller, const MessageUseUserItem::MessageSendData& sent) {
        static constexpr int vitality = 9;
        ItemMaster item = ItemDatabase::TryGet(sent.item_id).value_or(ItemMaster());
        if (item.ItemType != vitality) throw Refusal(INVALID_ARGUMENT, "this item isn't used so");
        if (!caller.club->Pay(sent.item_id, 1)) throw Refusal(NOT_ENOUGH_POINT);
        caller.club->AddVitality(item.ItemParam1);
        caller.club->RecoverVitality(caller.now);
        return MessageUseUserItem::MessageReceiveData{{}, caller.club->items, caller.club->point};
    });

    requests.On<MessageShopGetItemShopList>([](Caller& caller) {
        return MessageShopGetItemShopList::MessageReceiveData{{}, ItemShop(*caller.club)};
    });
    requests.On<MessageGetEventShopList>(
        [](Caller& caller, const MessageGetEventShopList::MessageSendData& sent) {
            auto isWanted = [&](const auto& row) {
                return std::ranges::find(sent.category_ids, row.Id) != sent.category_ids.end();
            };
            return MessageGetEventShopList::MessageReceiveData{
                {}, Categories<MessageGetEventShopList::CategoryInfo>(*caller.club, isWanted)};
        });
    requests.On<MessageShopBuyShopItem>(Buy);

    requests.On<MessageShopGetPremiumItemList>([](Caller&) {
        auto campaign = std::make_shared<PremiumCampaignData>();
        campaign->description_tk = "PREMIUM_DESCRIPTION";
        campaign->start_dt = "2020-01-01 00:00:00", campaign->end_dt = "2036-12-31 23:59:59";
        return MessageShopGetPremiumItemList::MessageReceiveData{{}, campaign, CoinPacks()};
    });
    // Coins cost money: only a receipt of the store brings them.
    requests.On<MessageShopPurchasePremiumItem>(
        [](Caller&, const MessageShopPurchasePremiumItem::MessageSendData&)
            -> MessageShopPurchasePremiumItem::MessageReceiveData {
            throw Refusal(INVALID_ARGUMENT, "coins are bought in the platform's store");
        });
    requests.On<MessageShopPurchaseAtGooglePlay>(
        [](Caller& caller, const MessageShopPurchaseAtGooglePlay::MessageSendData& sent) {
            return TakeReceipt(caller, sent.receipt, INVALID_CONTAIN_RECEIPT_GOOGLE_STORE);
        });
    requests.On<MessageShopPurchaseAtAppStore>(
        [](Caller&, const MessageShopPurchaseAtAppStore::MessageSendData&)
            -> MessageShopPurchaseAtAppStore::MessageReceiveData {
            throw Refusal(PURCHASE_DIRECTED_DIFFERENT_PLATFORM_TYPE);
        });
}

}  // namespace sample
