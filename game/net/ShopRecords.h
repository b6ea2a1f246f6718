#pragma once
#include "game/net/DataBasis.h"

// Records for the shop: items on sale, and the results of purchases.
namespace game {

// A set of items that is sold as a unit.
struct ShopItemListData : DataBasis {
    int id = 0, shop_category_id = 0;
    Text name_tk, description_tk;
    int cost_type = 0, cost_value = 0;  // currency (a ShopListItem::CostType value) and price
    int item_set_count = 0;
    Text icon_name;
    // Remaining and maximum number of purchases per player. If max_stock is -1, there is no limit.
    int now_stock = -1, max_stock = 0;
    int sort_id = 0, recommend = 0;
    Text start_dt, end_dt;

    RECORD(ShopItemListData, id, shop_category_id, name_tk, description_tk, cost_type, cost_value,
           item_set_count, icon_name, now_stock, max_stock, sort_id, recommend, start_dt, end_dt)
};

struct ShopCategoryListData : DataBasis {
    int id = 0, type = 0;
    Text bunner_name, event_bunner_name, title_tk;
    int sort_id = 0;
    Text start_dt, end_dt;
    List<ShopItemListData> item_list;

    RECORD(ShopCategoryListData, id, type, bunner_name, event_bunner_name, title_tk, sort_id, start_dt,
           end_dt, item_list)
};

// An item that was sent to the present box because the player's inventory was full.
struct ItemUserPresentList : DataBasis {
    int id = 0, user_id = 0, obj_type = 0, state = 0, expire_date_state = 0, obj_id = 0, obj_count = 0;
    Text user_id_from = Empty, reason_tk = Empty;
    Text expire_dt = Empty, open_dt = Empty, remove_dt = Empty;

    RECORD(ItemUserPresentList, id, user_id, obj_type, state, expire_date_state, obj_id, obj_count,
           user_id_from, reason_tk, expire_dt, open_dt, remove_dt)
};

// A footballer who was sent to the present box because the player's inventory was full.
struct FootballerUserPresentList : DataBasis {
    int id = 0, user_id = 0, obj_type = 0, state = 0, expire_date_state = 0, obj_id = 0, obj_count = 0;
    Text user_id_from, reason_tk;
    Text expire_dt, open_dt, remove_dt;

    RECORD(FootballerUserPresentList, id, user_id, obj_type, state, expire_date_state, obj_id, obj_count,
           user_id_from, reason_tk, expire_dt, open_dt, remove_dt)
};

struct PremiumCampaignData : DataBasis {
    int id = 1, type = 3;
    Text bunner_name = Empty, event_bunner_name = Empty, description_tk = Empty;
    int sort_id = 1;
    Text start_dt = Empty, end_dt = Empty;

    RECORD(PremiumCampaignData, id, type, bunner_name, event_bunner_name, description_tk, sort_id, start_dt,
           end_dt)
};

// A coin pack in the platform's store.
struct PremiumItems : DataBasis {
    int id = 0, campaign_id = 0;
    int platform_type = 0;
    Text product_id = Empty;  // product ID in the store
    Text name_tk = Empty, description_tk = Empty;
    int price_tier = 0, price = 0;
    int quantity = 0, free_quantity = 0;  // number of coins, and of additional free coins
    int bonus_item_id = 0, bonus_item_quantity = 0;
    int sort_id = 0;
    Text image_id = Empty;

    RECORD(PremiumItems, id, campaign_id, platform_type, product_id, name_tk, description_tk, price_tier,
           price, quantity, free_quantity, bonus_item_id, bonus_item_quantity, sort_id, image_id)
};

// The result of a purchase in the platform's store.
struct PurchaseState : DataBasis {
    enum class State {
        SuccessBuy = 1,
        AllreadyBought = 2,
        OutsideSales = 3,
        LimitBuy = 4,
        InvalidProductionID = 5,
        ReceiptOtherUser = 6
    };
    BOOST_DESCRIBE_NESTED_ENUM(State, SuccessBuy, AllreadyBought, OutsideSales, LimitBuy, InvalidProductionID,
                               ReceiptOtherUser)

    Text id = Empty;  // ID of the coin pack
    State state = {};

    RECORD(PurchaseState, id, state)
};

}  // namespace game
