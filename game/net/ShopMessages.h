/*
 * Each request names its endpoint in URL and nests or borrows the record types for its body and
 * reply, so callers work with typed fields; a request without MessageSendData takes no parameters.
 * Lists come first: they supply the ids for the requests that open presents or buy something.
 * Using an item and buying from the shop turn off IsRetryWithConnectionError, since repeating them
 * could spend twice. Where a refusal is foreseeable, OnNetworkFinishedContent pairs result codes
 * with bool members, which the caller reads once the request has finished.
 */
#pragma once
#include "game/net/Message.h"
#include "game/net/PlayerRecords.h"
#include "game/net/ShopRecords.h"
#include "game/net/club/UserFootballer.h"

// Requests for presents, items, shops, and purchases of coins in the platform's store.
namespace game {

struct MessageItemGetPresentList : Request<MessageItemGetPresentList> {
    static constexpr const char* URL = "//{0}/{1}/item/get_presentList";
    struct MessageSendData : DataBasis {
        enum class ObjType { OnlyItem = 1, OnlyFootballer = 2, OnlyOhter = 3, All = 4 };
        enum class PresentState { Unopened = 1, Opened = 2 };
        // Filters presents by whether they have an expiry date.
        enum class ExpirationState { No = 1, Have = 2, All = 3 };
        enum class SortOrder { Old = 1, New = 2, OpenOld = 3, OpenNew = 4 };

        // The four enum fields start at 0, which none of their enumerators has, so set each of
        // them before sending. For unopened presents of every kind, use ObjType::All,
        // PresentState::Unopened and ExpirationState::All.
        ObjType obj_type = {};
        PresentState state = {};
        ExpirationState expire_date_state = {};
        int page = 0;
        SortOrder order = {};
        int per_page = 25;
        RECORD(MessageSendData, obj_type, state, expire_date_state, page, order, per_page)
    };
    struct MessageReceiveData : DataBasis {
        List<UserPresent> item_list;
        // With the default per_page of 25, 60 matching presents give an item_count of 60 and a
        // max_page of 3.
        int max_page = 0, item_count = 0;  // number of pages, and of presents on all pages
        RECORD(MessageReceiveData, item_list, max_page, item_count)
    };
};

// Opens presents and moves their contents to the player's items and footballers.
struct MessageItemGetPresent : Request<MessageItemGetPresent> {
    // IsReadOnly excludes the end of this URL by exact match. If it changes to another path with
    // "/get_", change that exception too, or opening presents would count as repeatable.
    static constexpr const char* URL = "//{0}/{1}/item/get_present";
    struct MessageSendData : DataBasis {
        List<int> ids = Empty;
        RECORD(MessageSendData, ids)
    };
    struct MessageReceiveData : DataBasis {
        struct UserPresentExtra : UserPresent {
            // The outcome is per present: one reply can hold Success for an item and
            // FullFootballers for a footballer. Check each entry even if the request as a whole
            // succeeded.
            enum class ReceiveResult {
                Success = 0,
                FullItems = 212,
                FullFootballers = 235,
                Expires = 1001,
                AlreadyRceived = 1002
            };
            // Boost.Describe knows only the enumerators listed here, so a new one must be added in
            // both places to be visible to reflection.
            BOOST_DESCRIBE_NESTED_ENUM(ReceiveResult, Success, FullItems, FullFootballers, Expires,
                                       AlreadyRceived)

            bool is_new = false;  // true if the player didn't own this item or footballer before
            ReceiveResult result = ReceiveResult::Success;
            DERIVED_RECORD(UserPresentExtra, UserPresent, is_new, result)
        };

        int open_cnt = 0;
        int overflow_cnt = 0;  // number of presents left in the box because the inventory is full
        int expired_cnt = 0;
        List<UserItem> user_items;
        List<UserFootballer> user_footballers;
        std::shared_ptr<UserPoint> user_point;
        int item_count = 0;
        List<UserPresentExtra> user_presents;
        RECORD(MessageReceiveData, open_cnt, overflow_cnt, expired_cnt, user_items, user_footballers,
               user_point, item_count, user_presents)
    };
};

struct MessageGetNewPresentNum : Request<MessageGetNewPresentNum> {
    static constexpr const char* URL = "//{0}/{1}/item/get_new_presentNum";
    struct MessageReceiveData : DataBasis {
        int num = 0;  // number of unopened presents
        RECORD(MessageReceiveData, num)
    };
};

struct MessageUseUserItem : Request<MessageUseUserItem> {
    // If the connection breaks after the server has used the item but before the reply arrives, an
    // automatic retry would use a second one. The inherited flag is therefore cleared for every
    // instance.
    MessageUseUserItem() { IsRetryWithConnectionError = false; }
    static constexpr const char* URL = "//{0}/{1}/item/use_user_item";
    struct MessageSendData : DataBasis {
        int item_id = 0;
        RECORD(MessageSendData, item_id)
    };
    struct MessageReceiveData : DataBasis {
        List<UserItem> user_items = Empty;
        std::shared_ptr<UserPoint> user_point;
        RECORD(MessageReceiveData, user_items, user_point)
    };
};

struct MessageShopGetItemShopList : Request<MessageShopGetItemShopList> {
    static constexpr const char* URL = "//{0}/{1}/shop/get_item_shop_list";
    struct MessageReceiveData : DataBasis {
        List<ShopCategoryListData> category_list;
        RECORD(MessageReceiveData, category_list)
    };
};

struct MessageGetEventShopList : Request<MessageGetEventShopList> {
    static constexpr const char* URL = "//{0}/{1}/shop/get_event_item_shop_list";
    struct MessageSendData : DataBasis {
        List<int> category_ids = Empty;
        RECORD(MessageSendData, category_ids)
    };
    using ItemList = ShopItemListData;
    // Has the same fields as ShopCategoryListData but is a separate type, so code for one category
    // type doesn't accept the other without a template or an overload. The items inside do share a
    // type, ShopItemListData.
    struct CategoryInfo : DataBasis {
        int id = 0, type = 0;
        Text bunner_name, event_bunner_name, title_tk;
        int sort_id = 0;
        Text start_dt, end_dt;
        List<ItemList> item_list = Empty;
        RECORD(CategoryInfo, id, type, bunner_name, event_bunner_name, title_tk, sort_id, start_dt, end_dt,
               item_list)
    };
    struct MessageReceiveData : DataBasis {
        List<CategoryInfo> category_list;
        RECORD(MessageReceiveData, category_list)
    };
};

struct MessageShopBuyShopItem : Request<MessageShopBuyShopItem> {
    // A lost reply doesn't prove that the purchase failed, and a retry could charge the player
    // again.
    MessageShopBuyShopItem() { IsRetryWithConnectionError = false; }
    static constexpr const char* URL = "//{0}/{1}/shop/buy_shop_item";
    struct MessageSendData : DataBasis {
        int category_id = 0, item_set_id = 0, num = 0;
        RECORD(MessageSendData, category_id, item_set_id, num)
    };
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserPoint> user_point;
        List<UserItem> user_items;
        // These entries are in the present box, so don't count them as part of the inventory; the
        // player still has to open them.
        List<ItemUserPresentList> items_user_presents;
        List<ShopCategoryListData> category_list;  // updated categories, with the remaining stock
        // Starts at -1 because 0 already means delivery; a state that was never filled in can't be
        // mistaken for a completed one.
        int state = -1;  // 0: the items were delivered, 1: they were sent to the present box
        RECORD(MessageReceiveData, user_point, user_items, items_user_presents, category_list, state)
    };

    bool INVALID_MASTER_DATA = false, NOT_ENOUGH_POINT = false, OUT_OF_SALES_PERIOD = false,
         OVER_BUY_LIMIT_COUNT = false;

protected:
    // Both parameters are references, so the outcome can be changed here. The codes are fully
    // qualified because the flags have the same names: with "using enum" in this function, the
    // enumerators would hide the members, and taking their addresses wouldn't compile. A new
    // expected code needs both a flag and a pair in this table.
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        return AcceptExpectedCodes(success, code,
                                   {{MessageResultCode::INVALID_MASTER_DATA, &INVALID_MASTER_DATA},
                                    {MessageResultCode::NOT_ENOUGH_POINT, &NOT_ENOUGH_POINT},
                                    {MessageResultCode::OUT_OF_SALES_PERIOD, &OUT_OF_SALES_PERIOD},
                                    {MessageResultCode::OVER_BUY_LIMIT_COUNT, &OVER_BUY_LIMIT_COUNT}});
    }
};

struct MessageShopGetPremiumItemList : Request<MessageShopGetPremiumItemList> {
    static constexpr const char* URL = "//{0}/{1}/shop/get_premium_items";
    struct MessageReceiveData : DataBasis {
        // Null unless the reply fills it in, so test it before reading the campaign.
        std::shared_ptr<PremiumCampaignData> premium_campaign;
        List<PremiumItems> premium_items;
        RECORD(MessageReceiveData, premium_campaign, premium_items)
    };
};

struct MessageShopPurchasePremiumItem : Request<MessageShopPurchasePremiumItem> {
    // Not retried, for the same reason as MessageShopBuyShopItem: the first attempt may have gone
    // through.
    MessageShopPurchasePremiumItem() { IsRetryWithConnectionError = false; }
    static constexpr const char* URL = "//{0}/{1}/shop/purchase_premium_item";
    struct MessageSendData : DataBasis {
        int premium_item_id = 0;
        RECORD(MessageSendData, premium_item_id)
    };
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserPoint> user_point;
        RECORD(MessageReceiveData, user_point)
    };
};

// Submits the receipt for a purchase in the platform's store. The server credits the coins.
struct MessageShopPurchaseAtGooglePlay : Request<MessageShopPurchaseAtGooglePlay> {
    static constexpr const char* URL = "//{0}/{1}/shop/purchase_at_google_play";
    struct MessageSendData : DataBasis {
        // The signature covers the exact receipt text, so pass both on as the store returned them.
        // Parsing the receipt and writing it out again could change its bytes and make the
        // verification fail.
        Text receipt = Empty, signature = Empty;
        RECORD(MessageSendData, receipt, signature)
    };
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserPoint> user_point;
        // Each state belongs to one coin pack. A request can succeed and still carry LimitBuy or
        // ReceiptOtherUser, so look at the states before telling the player that the coins have
        // arrived.
        List<PurchaseState> purchase_states;
        RECORD(MessageReceiveData, user_point, purchase_states)
    };

    bool DirectedDifferentPlatformType = false, ErrorOpenSSLLibrary = false,
         InvalidReceiptInfoGoogleStore = false;

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        using enum MessageResultCode;
        // The short enumerator names work here because the flags are spelled differently and so
        // aren't hidden.
        return AcceptExpectedCodes(
            success, code,
            {{PURCHASE_DIRECTED_DIFFERENT_PLATFORM_TYPE, &DirectedDifferentPlatformType},
             {ERROR_OPEN_SSL_LIBRARY, &ErrorOpenSSLLibrary},
             {INVALID_CONTAIN_RECEIPT_GOOGLE_STORE, &InvalidReceiptInfoGoogleStore}});
    }
};

struct MessageShopPurchaseAtAppStore : Request<MessageShopPurchaseAtAppStore> {
    static constexpr const char* URL = "//{0}/{1}/shop/purchase_at_app_store";
    struct MessageSendData : DataBasis {
        // Unlike the Google Play request, this one has no separate signature field; the receipt is
        // all that is sent.
        Text receipt = Empty;
        RECORD(MessageSendData, receipt)
    };
    using MessageReceiveData = MessageShopPurchaseAtGooglePlay::MessageReceiveData;

    bool DirectedDifferentPlatformType = false, FailedHTTPRequest = false, NotContainReceiptAppStore = false,
         InvalidContainReceiptAppStore = false, FailedConnectedAppStore = false;

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        using enum MessageResultCode;
        // The flags are separate from those of the Google Play request, even for the platform
        // mismatch code that both handle, so callers must test them on the message they sent.
        return AcceptExpectedCodes(
            success, code,
            {{PURCHASE_DIRECTED_DIFFERENT_PLATFORM_TYPE, &DirectedDifferentPlatformType},
             {FAILED_HTTP_REQUEST, &FailedHTTPRequest},
             {NOT_CONTAIN_RECEIPT_APP_STORE, &NotContainReceiptAppStore},
             {INVALID_CONTAIN_RECEIPT_APP_STORE, &InvalidContainReceiptAppStore},
             {FAILED_CONNECTED_APPSTORE, &FailedConnectedAppStore}});
    }
};

}  // namespace game
