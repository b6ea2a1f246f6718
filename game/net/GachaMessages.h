#pragma once
#include "game/core/GameDefinition.h"
#include "game/net/Message.h"
#include "game/net/PlayerRecords.h"
#include "game/net/ShopRecords.h"
#include "game/net/club/UserFootballer.h"

// Requests for the recruitment screen: the available gacha draws with their costs and drop rates, the draw
// itself, and the history of draws.
namespace game {

struct MessageGetGachaList : Request<MessageGetGachaList> {
    static constexpr const char* URL = "//{0}/{1}/user/get_gacha_list";
    struct GachaCampaign : DataBasis {
        int id = 0;  // ID of the campaign and of the gacha draw behind its first button
        int gacha_info_id = 0;
        int gacha_type = 0;  // a GachaType value
        int is_step = 0, reset_type = 0, max_times = 0;
        // ID of the gacha draw behind the campaign's special button; 0 if there is no such button.
        int gacha_id_special = 0;
        Text start_dt, end_dt;
        RECORD(GachaCampaign, id, gacha_info_id, gacha_type, is_step, reset_type, max_times, gacha_id_special,
               start_dt, end_dt)
    };
    // A gacha draw that the player can buy.
    struct GachaMaster : DataBasis {
        int id = 0, gacha_campaign_id = 0, step = 0, gacha_info_id = 0, cost_group_id = 0;
        int lot_count = 0;  // number of footballers per gacha draw
        // Relative drop rates: prob_item for items, prob_N for footballers with N stars.
        int prob_item = 0;
        int prob_1 = 0, prob_2 = 0, prob_3 = 0, prob_4 = 0, prob_5 = 0, prob_6 = 0, prob_7 = 0, prob_8 = 0,
            prob_9 = 0, prob_s = 0;
        int item_group_id_1 = 0, item_group_id_2 = 0, item_group_id_3 = 0, item_group_id_4 = 0;
        int bonus_group_id = 0;
        RECORD(GachaMaster, id, gacha_campaign_id, step, gacha_info_id, cost_group_id, lot_count, prob_item,
               prob_1, prob_2, prob_3, prob_4, prob_5, prob_6, prob_7, prob_8, prob_9, prob_s,
               item_group_id_1, item_group_id_2, item_group_id_3, item_group_id_4, bonus_group_id)
    };
    // Text and images for a gacha draw or a recruitment campaign.
    struct GachaListInfo : DataBasis {
        int id = 0;
        Text name_tk, description_tk;
        Text banner_path, banner_url;  // paths of the lower and the upper banner image
        // Type (a GachaEventList::PickUpType value) and ID of the featured footballer or item.
        int pickup_type_1 = 0, pickup_1 = 0;
        RECORD(GachaListInfo, id, name_tk, description_tk, banner_path, banner_url, pickup_type_1, pickup_1)
    };
    struct GachaCostInfo : DataBasis {
        int id = 0, cost_group_id = 0, priority = 0, item_id = 0, item_num = 0;
        RECORD(GachaCostInfo, id, cost_group_id, priority, item_id, item_num)
    };
    struct MessageReceiveData : DataBasis {
        List<GachaCampaign> gacha_campaign_list;
        List<GachaMaster> gacha_master_list;
        List<GachaListInfo> gacha_info_list;
        List<GachaCostInfo> gacha_cost_list;
        RECORD(MessageReceiveData, gacha_campaign_list, gacha_master_list, gacha_info_list, gacha_cost_list)
    };
};

struct MessageGetGachaDropInfo : Request<MessageGetGachaDropInfo> {
    static constexpr const char* URL = "//{0}/{1}/user/get_gacha_drop_info";
    struct MessageSendData : DataBasis {
        int gacha_id = 0;
        RECORD(MessageSendData, gacha_id)
    };
    struct GachaMaster : DataBasis {
        int id = 0, gacha_campaign_id = 0, step = 0, gacha_info_id = 0, cost_group_id = 0, lot_count = 0;
        int prob_1 = 0, prob_2 = 0, prob_3 = 0, prob_4 = 0, prob_5 = 0, prob_6 = 0, prob_7 = 0, prob_8 = 0,
            prob_9 = 0, prob_s = 0;
        int item_group_id_1 = 0, item_group_id_2 = 0, item_group_id_3 = 0, item_group_id_4 = 0;
        int bonus_group_id = 0;
        RECORD(GachaMaster, id, gacha_campaign_id, step, gacha_info_id, cost_group_id, lot_count, prob_1,
               prob_2, prob_3, prob_4, prob_5, prob_6, prob_7, prob_8, prob_9, prob_s, item_group_id_1,
               item_group_id_2, item_group_id_3, item_group_id_4, bonus_group_id)
    };
    struct GachaItemInfo : DataBasis {
        int id = 0, item_group_id = 0, rarity = 0;
        int weight = 0;  // drop rate relative to the other objects with the same item_group_id
        int obj_type = 0, obj_id = 0, obj_num = 0;
        RECORD(GachaItemInfo, id, item_group_id, rarity, weight, obj_type, obj_id, obj_num)
    };
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<GachaMaster> gacha_master;
        List<GachaItemInfo> gacha_item_list;
        RECORD(MessageReceiveData, gacha_master, gacha_item_list)
    };
};

// Fetches footballers that players have recently recruited, for the news ticker.
struct MessageGetGachaMarquee : Request<MessageGetGachaMarquee> {
    static constexpr const char* URL = "//{0}/{1}/user/get_gacha_marquee";
    struct GachaMarqueeInfo : DataBasis {
        Text user_name;  // name of the club
        int star_num = 0, footballer_id = 0;
        Text footballer_name;
        Text get_dt;
        RECORD(GachaMarqueeInfo, user_name, star_num, footballer_id, footballer_name, get_dt)
    };
    struct MessageReceiveData : DataBasis {
        List<GachaMarqueeInfo> marquee_list;
        RECORD(MessageReceiveData, marquee_list)
    };
};

struct MessageGetUserGachaHistory : Request<MessageGetUserGachaHistory> {
    static constexpr const char* URL = "//{0}/{1}/user/get_user_gacha_history";
    using GachaType = GameDefinition::Specification::GachaType;
    enum class ObjectType { None = -1, Item = 1, Footballer = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(ObjectType, None, Item, Footballer)

    struct UserGachaItemHistory : DataBasis {
        int id = 0, gacha_id = 0, gacha_campaign_id = 0;
        GachaType gacha_type = GachaType::None;
        int rarity = 0;
        ObjectType obj_type = ObjectType::None;
        int obj_id = 0, obj_count = 0;
        Text play_dt = Empty;
        RECORD(UserGachaItemHistory, id, gacha_id, gacha_campaign_id, gacha_type, rarity, obj_type, obj_id,
               obj_count, play_dt)
    };
    struct GachaData : DataBasis {
        int id = 0, step = 0, lot_count = 0;
        RECORD(GachaData, id, step, lot_count)
    };
    struct GachaCampaignInfo : DataBasis {
        int id = 0, gacha_info_id = 0, is_step = 0;
        RECORD(GachaCampaignInfo, id, gacha_info_id, is_step)
    };
    struct GachaInfo : DataBasis {
        int id = 0;
        Text name_tk = Empty;
        RECORD(GachaInfo, id, name_tk)
    };
    struct MessageReceiveData : DataBasis {
        List<UserGachaItemHistory> user_gacha_history_list;
        List<GachaData> gacha_list;
        List<GachaCampaignInfo> gacha_campaign_list;
        List<GachaInfo> gacha_info_list;
        RECORD(MessageReceiveData, user_gacha_history_list, gacha_list, gacha_campaign_list, gacha_info_list)
    };
};

struct MessagePlayGacha : Request<MessagePlayGacha> {
    MessagePlayGacha() { IsRetryWithConnectionError = false; }
    static constexpr const char* URL = "//{0}/{1}/user/play_gacha";
    struct MessageSendData : DataBasis {
        int gacha_id = 0;
        int consume_item_id = 0;  // the item to pay with
        int play_times = 0;
        int gacha_campaign_id = 0;
        RECORD(MessageSendData, gacha_id, consume_item_id, play_times, gacha_campaign_id)
    };
    // A footballer or item that the player has received in this recruitment.
    using PlayGachaItemList = MessageGetGachaDropInfo::GachaItemInfo;
    struct PlayGachaBonusList : DataBasis {
        int id = 0, bonus_group_id = 0, obj_type = 0, obj_id = 0, obj_num = 0;
        RECORD(PlayGachaBonusList, id, bonus_group_id, obj_type, obj_id, obj_num)
    };
    struct MessageReceiveData : DataBasis {
        List<PlayGachaItemList> gacha_result_list;
        List<PlayGachaBonusList> gacha_bonus_list;
        List<UserFootballer> user_footballer;  // footballers added to the club
        std::shared_ptr<UserPoint> user_point;
        List<UserItem> user_items;
        List<ItemUserPresentList> items_user_presents;  // items that were sent to the present box
        List<FootballerUserPresentList> footballers_user_presents;
        RECORD(MessageReceiveData, gacha_result_list, gacha_bonus_list, user_footballer, user_point,
               user_items, items_user_presents, footballers_user_presents)
    };

    bool IsCampaignOver = false;

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        return AcceptExpectedCodes(success, code,
                                   {{MessageResultCode::OUT_OF_SALES_PERIOD, &IsCampaignOver}});
    }
};

}  // namespace game
