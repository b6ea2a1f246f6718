#include <algorithm>
#include <map>

#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/masterdata/item/MasterHomeBannerDatabase.h"
#include "game/net/ProfileMessages.h"
#include "sample/server/Challenge.h"
#include "sample/server/Championship.h"
#include "sample/server/Friends.h"
#include "sample/server/Missions.h"
#include "sample/server/Recruit.h"
#include "sample/server/RequestRouter.h"
#include "sample/server/Words.h"

// Request handlers for club profiles, the home screen, missions and web pages.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

// Adds a club's cup results to its profile, because SeasonsOf() only returns league results.
void AddCupResults(const Club& club, MessageUserGetUserProfile::MessageReceiveData& record) {
    for (const auto& campaign : club.campaigns)
        for (const auto& match : campaign->cup) {
            if (!campaign->IsOwn(*match) || !match->match_result) continue;
            const bool isHome = match->championship_user_id_home == campaign->Self().id;
            const int scored = isHome ? match->home_score : match->away_score;
            const int conceded = isHome ? match->away_score : match->home_score;
            record.win += scored > conceded;
            record.lose += scored < conceded;
            record.goal += scored;
            record.goal_against += conceded;
        }
}

MessageUserGetUserProfile::MessageReceiveData GetProfile(
    Caller& caller, const MessageUserGetUserProfile::MessageSendData& request) {
    auto club = caller.world.Find(request.user_id.value_or(caller.club->Id()));
    if (!club) throw Refusal(USER_PROFILE_DATA_IS_NOT_FOUND);
    const UserData& user = *club->user;
    MessageUserGetUserProfile::MessageReceiveData reply;
    reply.user_id = user.id;
    reply.equip_emblem_id = user.equip_emblem_id;
    reply.base_emblem_id = user.base_emblem_id;
    reply.equip_uniform_id = user.equip_uniform_id;
    reply.base_uniform_id = user.base_uniform_id;
    reply.name = user.name;
    reply.level = user.level;
    reply.id_game = user.id_game;
    reply.last_login_date = user.last_login_dt;
    const int currentSeason = caller.world.Calendar(caller.now).Season();
    reply.division_rank = caller.DivisionOf(*club);
    reply.group_ranking = RankOf(*club, currentSeason, *caller.club);
    reply.message = club->message;
    reply.win = club->single_win;
    reply.draw = club->single_draw;
    reply.lose = club->single_lose;
    reply.goal = club->single_goal;
    reply.goal_against = club->single_goal_against;
    reply.total_footballer_count = static_cast<int>(club->footballers.size());
    reply.user_team = club->CurrentTeam(TeamType::Profile);
    // Sends all of the club's footballers. The profile only displays one squad, but the club can play its
    // matches with others.
    reply.user_footballer_list = club->footballers;
    reply.friend_state = FriendState(caller.world, caller.club->Id(), user.id);
    const auto seasons = SeasonsOf(*club, currentSeason, *caller.club);
    for (const auto& season : seasons) {
        reply.win += season->win_num;
        reply.draw += season->draw_num;
        reply.lose += season->lose_num;
        reply.goal += season->goal_num;
        reply.goal_against += season->goal_num - season->goal_difference;
    }
    AddCupResults(*club, reply);
    // Adds the made-up results that the sample club starts with, unless `seasons` already contains made-up
    // seasons.
    if (club->campaigns.empty() || !club->campaigns.front()->division) {
        reply.win += club->win;
        reply.draw += club->draw;
        reply.lose += club->lose;
        reply.goal += club->goal;
        reply.goal_against += club->goal_against;
    }
    // Adds an honour for each of the last three seasons in which the club has a league rank. It shows the cup
    // rank if the club won the league and reached the semi-finals of the cup, otherwise the league rank.
    // Seasons in the beginners' division are skipped.
    for (auto season = seasons.rbegin(); season != seasons.rend() && reply.recent_honors.size() < 3;
         ++season) {
        if (!(*season)->division_rank || !(*season)->group_ranking) continue;
        auto honor = std::make_shared<MessageUserGetUserProfile::honors>();
        honor->championship_season_id = (*season)->championship_season_id;
        honor->division_rank = (*season)->division_rank;
        const int league = *(*season)->group_ranking, cup = (*season)->tournament_ranking.value_or(0);
        const bool isOfCup = league == 1 && cup > 0 && cup <= 4;
        honor->group_type = isOfCup ? 2 : 1;
        honor->ranking = isOfCup ? cup : league;
        reply.recent_honors.push_back(honor);
    }
    return reply;
}

MessageChangeUserEmblem::MessageReceiveData ChangeEquippedItem(Caller& caller, int itemId, ItemType type,
                                                               int UserData::*field) {
    if (TypeOf(itemId) != type || caller.club->OwnedCount(itemId) < 1)
        throw Refusal(INVALID_ARGUMENT, "the club doesn't own this item");
    caller.club->user = Clone(*caller.club->user);
    (*caller.club->user).*field = itemId;
    return {{}, caller.club->user};
}

MessageGetHomeInfo::MessageReceiveData GetHomeInfo(Caller& caller,
                                                   const MessageGetHomeInfo::MessageSendData& request) {
    MessageGetHomeInfo::MessageReceiveData reply;
    for (const auto& row : MasterHomeBannerDatabase::GetAll()) {
        auto banner = std::make_shared<MessageGetHomeInfo::HomeBannerInfo>();
        banner->id = row.Id;
        banner->disp_order = row.DispOrder;
        banner->type = row.Type;
        banner->param_int = row.ParamInt;
        banner->web_url = row.WebUrl;
        banner->banner_path = row.BannerPath;
        banner->start_dt = row.StartDt;
        banner->end_dt = row.EndDt;
        reply.home_banners.push_back(banner);
    }
    reply.user_info_list = std::make_shared<MessageGetHomeInfo::UserInfoList>();
    reply.user_info_list->next_challenge_match = NextChallengeMatch(*caller.club);
    if (auto next = reply.user_info_list->next_challenge_match)
        reply.user_info_list->opponent_ovr = OpponentPower(next->challenge_match_id);
    reply.marquee_list = RecentDraws(caller, request.language_id);
    return reply;
}

}  // namespace

void AddClubRequests(RequestRouter& requests) {
    requests.On<MessageUserGetUserProfile>(GetProfile);
    requests.On<MessageUserGetUserProfileList>(
        [](Caller& caller, const MessageUserGetUserProfileList::MessageSendData& request) {
            MessageUserGetUserProfileList::MessageReceiveData reply;
            for (int id : request.user_ids)
                if (auto club = caller.world.Find(id))
                    reply.user_profiles.push_back(
                        std::make_shared<UserProfile>(club->Profile(caller.DivisionOf(*club))));
            return reply;
        });
    requests.On<MessageChangeUserEmblem>(
        [](Caller& caller, const MessageChangeUserEmblem::MessageSendData& request) {
            return ChangeEquippedItem(caller, request.equip_item_id, ItemType::Emblem,
                                      &UserData::equip_emblem_id);
        });
    requests.On<MessageChangeUserUniform>(
        [](Caller& caller, const MessageChangeUserUniform::MessageSendData& request) {
            return ChangeEquippedItem(caller, request.equip_item_id, ItemType::Uniform,
                                      &UserData::equip_uniform_id);
        });
    requests.On<MessageChangeUserMessage>(
        [](Caller& caller, const MessageChangeUserMessage::MessageSendData& request) {
            if (HasForbiddenWord(request.message)) throw Refusal(USER_SET_MESSAGE_NG_WORD);
            caller.club->message = request.message;
        });
    requests.On<MessageGetHomeInfo>(GetHomeInfo);
    requests.On<MessageGetUserMissions>([](Caller& caller) { return MissionsOf(*caller.club, caller.now); });
    requests.On<MessageReceiveMissionReward>(
        [](Caller& caller, const MessageReceiveMissionReward::MessageSendData& request) {
            ReceiveRewards(*caller.club, request.user_mission_ids, caller.now);
            return MissionsOf(*caller.club, caller.now);
        });
    // Returns the path of a web page and its host: the game server for the news, the asset host for all
    // others.
    requests.On<MessageGetWebviewLink>(
        [](Caller&, const MessageGetWebviewLink::MessageSendData& request) {
            static constexpr int assetHost = 2, gameServer = 3;
            static const std::map<int, std::string> pages = {
                {200, "/championship.html"}, {300, "/help.html"},  {401, "/terms.html"},
                {501, "/legal.html"},        {601, "/coins.html"}, {602, "/buying.html"}};
            MessageGetWebviewLink::MessageReceiveData reply;
            if (auto page = pages.find(request.page_type); page != pages.end()) {
                reply.link_type = assetHost;
                reply.link = page->second;
            }
            if (request.page_type == 100) {
                reply.link_type = gameServer;
                reply.link = "/webview/news.html";
            }
            return reply;
        },
        RequestRouter::Session::NotNeeded);
}

}  // namespace sample
