/*
 * Defines what is sent and received for each of these requests. A request struct passes itself to
 * the Request template and supplies a URL pattern, with records for the parameters and the reply
 * where it needs them; some requests reuse the records of another. The names in RECORD serve as
 * the JSON keys, so renaming a field changes what is sent or expected. In a reply, a missing
 * number becomes 0, while a missing text or list counts as an error.
 */
#pragma once
#include "game/net/ChampionshipRecords.h"
#include "game/net/GachaMessages.h"
#include "game/net/Message.h"
#include "game/net/PlayerRecords.h"
#include "game/net/club/UserFootballer.h"
#include "game/net/club/UserTeam.h"

// Requests for club profiles, the home screen, missions and web pages.
namespace game {

struct MessageUserGetUserProfile : Request<MessageUserGetUserProfile> {
    static constexpr const char* URL = "//{0}/{1}/user/get_user_profile";
    struct MessageSendData : DataBasis {
        // Written as null while it has no value, which keeps an unset ID distinct from 0.
        std::optional<int> user_id;
        RECORD(MessageSendData, user_id)
    };
    // The club's result in a recent championship season.
    struct honors : DataBasis {
        int championship_season_id = 0;
        // The competition that `ranking` refers to. 0: none, 1: group league, 2: tournament.
        int group_type = 0;
        int division_rank = 0, ranking = 0;
        RECORD(honors, championship_season_id, group_type, division_rank, ranking)
    };
    // A JSON null leaves user_team, the texts and the lists absent, so check user_team before
    // following it. Null entries in the footballer list are dropped, so it can be shorter than the
    // array in the reply.
    struct MessageReceiveData : DataBasis {
        int user_id = 0;
        int equip_emblem_id = 0, base_emblem_id = 0, equip_uniform_id = 0, base_uniform_id = 0;
        Text name;
        int level = 0;
        Text id_game;
        Text last_login_date;
        int division_rank = 0;
        Text message;
        int group_ranking = 0;
        int win = 0, lose = 0, draw = 0, goal = 0, goal_against = 0;
        List<honors> recent_honors;
        int total_footballer_count = 0;
        std::shared_ptr<UserTeam> user_team;
        List<UserFootballer> user_footballer_list;  // footballers of user_team
        int friend_state = 0;                       // a MessageGetFriends::StateType value
        RECORD(MessageReceiveData, user_id, equip_emblem_id, base_emblem_id, equip_uniform_id,
               base_uniform_id, name, level, id_game, last_login_date, division_rank, message, group_ranking,
               win, lose, draw, goal, goal_against, recent_honors, total_footballer_count, user_team,
               user_footballer_list, friend_state)
    };
};

struct MessageUserGetUserProfileList : Request<MessageUserGetUserProfileList> {
    static constexpr const char* URL = "//{0}/{1}/user/get_user_profile_list";
    struct MessageSendData : DataBasis {
        // Absent until it is assigned, and then written as null. An empty list is written as []
        // instead.
        List<int> user_ids;
        RECORD(MessageSendData, user_ids)
    };
    struct MessageReceiveData : DataBasis {
        List<UserProfile> user_profiles;
        RECORD(MessageReceiveData, user_profiles)
    };
};

struct MessageGetChampionshipProfileList : Request<MessageGetChampionshipProfileList> {
    static constexpr const char* URL = "//{0}/{1}/user/get_championship_profile_list";
    struct MessageSendData : DataBasis {
        int user_id = 0;
        RECORD(MessageSendData, user_id)
    };
    struct MessageReceiveData : DataBasis {
        List<ChampionshipProfile> championship_profiles;
        RECORD(MessageReceiveData, championship_profiles)
    };
};

struct MessageChangeUserEmblem : Request<MessageChangeUserEmblem> {
    static constexpr const char* URL = "//{0}/{1}/user/change_user_emblem";
    struct MessageSendData : DataBasis {
        int equip_item_id = 0;
        RECORD(MessageSendData, equip_item_id)
    };
    struct MessageReceiveData : DataBasis {
        // Null if the reply contains null here. If the key is missing, the fields of UserData are
        // looked up in the reply object itself.
        std::shared_ptr<UserData> user;
        RECORD(MessageReceiveData, user)
    };
};

// Shares both records with MessageChangeUserEmblem, so a field added there is also sent and
// expected here. In this request, equip_item_id refers to a uniform.
struct MessageChangeUserUniform : Request<MessageChangeUserUniform> {
    static constexpr const char* URL = "//{0}/{1}/user/change_user_uniform";
    using MessageSendData = MessageChangeUserEmblem::MessageSendData;
    using MessageReceiveData = MessageChangeUserEmblem::MessageReceiveData;
};

struct MessageChangeUserMessage : Request<MessageChangeUserMessage> {
    static constexpr const char* URL = "//{0}/{1}/user/set_user_profile_message";
    struct MessageSendData : DataBasis {
        // Starts as Empty rather than absent, so a message that is never set is sent as an empty
        // string and not as null.
        Text message = Empty;
        RECORD(MessageSendData, message)
    };

    bool IsNgWord = false;

protected:
    // Ties the result code for a refused text to IsNgWord, so the caller can tell this case from
    // other errors. Another expected code needs its own pair of code and flag in this list.
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        return AcceptExpectedCodes(success, code, {{MessageResultCode::USER_SET_MESSAGE_NG_WORD, &IsNgWord}});
    }
};

struct MessageGetHomeInfo : Request<MessageGetHomeInfo> {
    static constexpr const char* URL = "//{0}/{1}/home/get_home_info";
    struct MessageSendData : DataBasis {
        int language_id = 0;
        RECORD(MessageSendData, language_id)
    };
    struct HomeBannerInfo : DataBasis {
        int id = 0, disp_order = 0;
        int type = 0, param_int = 0;  // action performed when the banner is tapped, and its parameter
        Text web_url;
        Text banner_path;
        Text start_dt, end_dt;
        RECORD(HomeBannerInfo, id, disp_order, type, param_int, web_url, banner_path, start_dt, end_dt)
    };
    struct UserInfoList : DataBasis {
        // The server has to send null for this, not leave out the key. Without the key, the match
        // is read from the enclosing object, which gives a record whose numbers are 0 instead of a
        // null pointer.
        std::shared_ptr<UserChallengeMatch> next_challenge_match;  // absent if the player has no next match
        int opponent_ovr = 0;
        RECORD(UserInfoList, next_challenge_match, opponent_ovr)
    };
    struct HomeMarqueeInfo : DataBasis {
        int info_type = 0, language_id = 0;
        Text marquee_text = Empty, start_dt = Empty, end_dt = Empty;
        int disp_order = 0;
        RECORD(HomeMarqueeInfo, info_type, language_id, marquee_text, start_dt, end_dt, disp_order)
    };
    struct MessageReceiveData : DataBasis {
        // Keeps the order of the reply. Reading doesn't sort by disp_order.
        List<HomeBannerInfo> home_banners;
        std::shared_ptr<UserInfoList> user_info_list;
        // The element type belongs to MessageGetGachaMarquee, so changing that record also changes
        // what is expected here.
        List<MessageGetGachaMarquee::GachaMarqueeInfo> marquee_list;
        RECORD(MessageReceiveData, home_banners, user_info_list, marquee_list)
    };
};

// The lists belong together by mission ID: mission_data has the definitions, and the other two
// have the player's progress. For example, a conditional_count of 3 with an achieved_count of 5
// means that the mission is still in progress.
struct MessageGetUserMissions : Request<MessageGetUserMissions> {
    static constexpr const char* URL = "//{0}/{1}/mission/get_user_missions";
    struct MessageReceiveData : DataBasis {
        List<MissionData> mission_data;
        List<UserMission> user_mission;
        List<UserDailyMission> user_daily_mission;
        RECORD(MessageReceiveData, mission_data, user_mission, user_daily_mission)
    };
};

// Takes several missions at once. The reply has the same type as that of MessageGetUserMissions,
// so the same code can process both.
struct MessageReceiveMissionReward : Request<MessageReceiveMissionReward> {
    static constexpr const char* URL = "//{0}/{1}/mission/receive_mission_rewards";
    struct MessageSendData : DataBasis {
        List<int> user_mission_ids;
        RECORD(MessageSendData, user_mission_ids)
    };
    using MessageReceiveData = MessageGetUserMissions::MessageReceiveData;
};

struct MessageGetWebviewLink : Request<MessageGetWebviewLink> {
    static constexpr const char* URL = "//{0}/{1}/webview/get_webview_link";
    struct MessageSendData : DataBasis {
        int page_type = 0;
        RECORD(MessageSendData, page_type)
    };
    struct MessageReceiveData : DataBasis {
        // Reading doesn't check that LinkType defines this number, so code that converts it must
        // expect unknown values.
        int link_type = 0;  // a WebviewDialog::LinkType value
        Text link;
        RECORD(MessageReceiveData, link_type, link)
    };
};

}  // namespace game
