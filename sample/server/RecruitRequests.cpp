#include <algorithm>

#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerPersonDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/text/TextDatabase.h"
#include "sample/server/Missions.h"
#include "sample/server/Recruit.h"

// The recruit screen: what can be drawn, and the draw itself.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

// One button's draw. Weights are those of footballers with one to seven stars, in percent.
struct Draw {
    int id;
    int costItem, cost;
    int lots;  // footballers a play
    int weights[7];
};

// A campaign has the number of its first draw; the second one is behind its special button.
struct RecruitCampaign {
    int id, type;  // 0: as many plays at once as can be paid, 1: a single one and the special button
    const char* banner;
    int pickUp;  // a footballer to show
    Draw single, special;
};

// clang-format off
constexpr RecruitCampaign recruits[] = {
    {1, 1, "/home_recruit.png",      10101, {1, ItemId::Ticket,  1,  1, { 0, 55, 30, 12,  3, 0, 0}}, {101, ItemId::Ticket,  1, 10, { 0, 55, 30, 12, 3, 0, 0}}},  // the tutorial's
    {2, 1, "/home_recruit.png",      10201, {2, ItemId::Coins,  30,  1, { 0,  0, 68, 24,  5, 2, 1}}, {102, ItemId::Coins, 300, 11, { 0,  0, 63, 27, 7, 2, 1}}},
    {3, 0, "/home_challenge.png",    10061, {3, ItemId::Ticket,  1,  1, {20, 50, 21,  7,  1, 1, 0}}, {}},
    {4, 0, "/home_shop.png",         10181, {4, ItemId::Cash, 2000,  1, {50, 40, 10,  0,  0, 0, 0}}, {}},
    {5, 1, "/home_championship.png", 10541, {5, 4002,            1,  1, { 0,  0,  0, 75, 19, 4, 2}}, {}},
    {6, 0, "/challenge_night.png",   10651, {6, 4003,            1,  1, { 0,  0, 55, 30, 11, 3, 1}}, {}},  // the Night Cup's
};
// clang-format on

const RecruitCampaign* FindCampaign(int id) {
    auto found = std::ranges::find(recruits, id, &RecruitCampaign::id);
    return found == std::end(recruits) ? nullptr : found;
}

const Draw* FindDraw(int id) {
    for (const RecruitCampaign& campaign : recruits)
        for (const Draw* draw : {&campaign.single, &campaign.special})
            if (id && draw->id == id) return draw;
    return nullptr;
}

int StarsOf(const FootballerMaster& card) { return FootballerRarityDatabase::Get(card.RarityId).StarNum; }

// The cards of a rarity; all of them can be drawn alike.
std::vector<int> CardsWith(int stars) {
    std::vector<int> cards;
    for (const auto& card : FootballerDatabase::GetAll())
        if (StarsOf(card) == stars) cards.push_back(card.Id);
    return cards;
}

// A text of the tables in a language of theirs.
std::string TextIn(int languageId, const std::string& key) {
    using T = TextMaster;
    static constexpr MasterText T::*columns[] = {&T::TextJpn, &T::TextHkg, &T::TextEng,
                                                 &T::TextTch, &T::TextSch, &T::TextGer,
                                                 &T::TextFra, &T::TextIta, &T::TextSpa};
    T text = TextDatabase::Get(key);
    return text.*columns[languageId >= 0 && languageId < 9 ? languageId : 2];
}

}  // namespace

List<MessageGetGachaMarquee::GachaMarqueeInfo> RecentDraws(Caller& caller, int languageId) {
    List<MessageGetGachaMarquee::GachaMarqueeInfo> draws = Empty;
    static constexpr int cards[] = {10101, 10061, 10201};
    for (int card : cards) {
        const auto& clubs = caller.world.Clubs();
        if (draws.size() + 1 >= clubs.size()) break;
        auto draw = std::make_shared<MessageGetGachaMarquee::GachaMarqueeInfo>();
        FootballerMaster footballer = FootballerDatabase::Get(card);
        draw->user_name = clubs[draws.size() + 1]->user->name;
        draw->star_num = FootballerRarityDatabase::Get(footballer.RarityId).StarNum;
        draw->footballer_id = card;
        draw->footballer_name =
            TextIn(languageId, FootballerPersonDatabase::Get(footballer.PersonId).NameShortTk);
        draw->get_dt = DateText(caller.now - 780 * static_cast<int>(draws.size() + 1));
        draws.push_back(draw);
    }
    return draws;
}

namespace {

// Both replies about a draw have these fields.
template <class Master>
std::shared_ptr<Master> MakeMaster(const RecruitCampaign& campaign, const Draw& draw) {
    auto master = std::make_shared<Master>();
    master->id = draw.id, master->gacha_campaign_id = campaign.id;
    master->step = 1;
    master->gacha_info_id = campaign.id;
    master->cost_group_id = draw.id;
    master->lot_count = draw.lots;
    master->prob_1 = draw.weights[0], master->prob_2 = draw.weights[1], master->prob_3 = draw.weights[2];
    master->prob_4 = draw.weights[3], master->prob_5 = draw.weights[4], master->prob_6 = draw.weights[5];
    master->prob_7 = draw.weights[6];
    master->item_group_id_1 = 1;
    return master;
}

MessageGetGachaList::MessageReceiveData GetRecruits(Caller&) {
    MessageGetGachaList::MessageReceiveData reply;
    for (const RecruitCampaign& campaign : recruits) {
        auto head = std::make_shared<MessageGetGachaList::GachaCampaign>();
        head->id = head->gacha_info_id = campaign.id;
        head->gacha_type = campaign.type;
        head->gacha_id_special = campaign.special.id;
        head->start_dt = "2020-01-01 00:00:00", head->end_dt = "2036-12-31 23:59:59";
        reply.gacha_campaign_list.push_back(head);

        auto info = std::make_shared<MessageGetGachaList::GachaListInfo>();
        info->id = campaign.id;
        info->name_tk = "RECRUIT_NAME_" + std::to_string(campaign.id);
        info->description_tk = "RECRUIT_DESCRIPTION_" + std::to_string(campaign.id);
        info->banner_path = info->banner_url = campaign.banner;
        info->pickup_type_1 = ObjectType::Footballer, info->pickup_1 = campaign.pickUp;
        reply.gacha_info_list.push_back(info);

        for (const Draw* draw : {&campaign.single, &campaign.special}) {
            if (!draw->id) continue;
            reply.gacha_master_list.push_back(MakeMaster<MessageGetGachaList::GachaMaster>(campaign, *draw));
            auto cost = std::make_shared<MessageGetGachaList::GachaCostInfo>();
            cost->id = cost->cost_group_id = draw->id;
            cost->priority = 1;
            cost->item_id = draw->costItem, cost->item_num = draw->cost;
            reply.gacha_cost_list.push_back(cost);
        }
    }
    return reply;
}

std::shared_ptr<MessageGetGachaDropInfo::GachaItemInfo> MakeLot(int card, int stars) {
    auto lot = std::make_shared<MessageGetGachaDropInfo::GachaItemInfo>();
    lot->id = lot->obj_id = card;
    lot->item_group_id = 1;
    lot->rarity = stars, lot->weight = 1;
    lot->obj_type = ObjectType::Footballer, lot->obj_num = 1;
    return lot;
}

MessageGetGachaDropInfo::MessageReceiveData GetDropInfo(
    Caller&, const MessageGetGachaDropInfo::MessageSendData& sent) {
    const RecruitCampaign* campaign = FindCampaign(sent.gacha_id);
    if (!campaign) throw Refusal(INVALID_ARGUMENT, "there is no such recruit");
    MessageGetGachaDropInfo::MessageReceiveData reply;
    reply.gacha_master = MakeMaster<MessageGetGachaDropInfo::GachaMaster>(*campaign, campaign->single);
    for (int stars = 7; stars > 0; stars--)
        if (campaign->single.weights[stars - 1])
            for (int card : CardsWith(stars)) reply.gacha_item_list.push_back(MakeLot(card, stars));
    return reply;
}

int DrawStars(World& world, const Draw& draw) {
    int all = 0, stars = 0;
    for (int weight : draw.weights) all += weight;
    for (int luck = world.Random(1, all); luck > 0; stars++) luck -= draw.weights[stars];
    return stars;
}

// Whoever finds no room in the club waits in the present box.
MessagePlayGacha::MessageReceiveData Recruit(Caller& caller, const MessagePlayGacha::MessageSendData& sent) {
    Club& club = *caller.club;
    const Draw* draw = FindDraw(sent.gacha_id);
    if (!draw || sent.consume_item_id != draw->costItem || sent.play_times < 1 || sent.play_times > 10)
        throw Refusal(INVALID_ARGUMENT, "this can't be drawn so");
    if (!club.Pay(draw->costItem, draw->cost * sent.play_times)) throw Refusal(NOT_ENOUGH_POINT);

    MessagePlayGacha::MessageReceiveData reply;
    for (int i = 0; i < draw->lots * sent.play_times; i++) {
        int stars = DrawStars(caller.world, *draw);
        std::vector<int> cards = CardsWith(stars);
        int card = cards[caller.world.Random(0, static_cast<int>(cards.size()) - 1)];
        reply.gacha_result_list.push_back(MakeLot(card, stars));
        if (static_cast<int>(club.footballers.size()) < club.user->max_footballer_count) {
            reply.user_footballer.push_back(club.AddFootballer(card));
        } else {
            auto present =
                club.AddPresent(ObjectType::Footballer, card, 1, "PRESENT_REASON_RECRUIT", caller.now);
            auto entry = std::make_shared<FootballerUserPresentList>();
            entry->id = present->id, entry->user_id = club.Id();
            entry->obj_type = ObjectType::Footballer, entry->obj_id = card, entry->obj_count = 1;
            entry->state = entry->expire_date_state = 1;
            entry->reason_tk = present->reason_tk;
            reply.footballers_user_presents.push_back(entry);
        }
        auto drawn = std::make_shared<MessageGetUserGachaHistory::UserGachaItemHistory>();
        drawn->id = club.NewId();
        drawn->gacha_id = draw->id, drawn->gacha_campaign_id = sent.gacha_campaign_id;
        if (const RecruitCampaign* campaign = FindCampaign(sent.gacha_campaign_id))
            drawn->gacha_type = static_cast<MessageGetUserGachaHistory::GachaType>(campaign->type);
        drawn->rarity = stars;
        drawn->obj_type = MessageGetUserGachaHistory::ObjectType::Footballer;
        drawn->obj_id = card, drawn->obj_count = 1;
        drawn->play_dt = DateText(caller.now);
        club.drawn.push_back(drawn);
    }
    reply.user_point = club.point;
    reply.user_items = club.items;
    CountDeed(club, Deed::Recruit, caller.now);
    return reply;
}

MessageGetUserGachaHistory::MessageReceiveData GetHistory(Caller& caller) {
    MessageGetUserGachaHistory::MessageReceiveData reply;
    reply.user_gacha_history_list = caller.club->drawn;
    for (const RecruitCampaign& campaign : recruits) {
        for (const Draw* draw : {&campaign.single, &campaign.special}) {
            if (!draw->id) continue;
            auto data = std::make_shared<MessageGetUserGachaHistory::GachaData>();
            data->id = draw->id, data->step = 1, data->lot_count = draw->lots;
            reply.gacha_list.push_back(data);
        }
        auto head = std::make_shared<MessageGetUserGachaHistory::GachaCampaignInfo>();
        head->id = head->gacha_info_id = campaign.id;
        reply.gacha_campaign_list.push_back(head);
        auto info = std::make_shared<MessageGetUserGachaHistory::GachaInfo>();
        info->id = campaign.id;
        info->name_tk = "RECRUIT_NAME_" + std::to_string(campaign.id);
        reply.gacha_info_list.push_back(info);
    }
    return reply;
}

}  // namespace

void AddRecruitRequests(Requests& requests) {
    requests.On<MessageGetGachaList>(GetRecruits);
    requests.On<MessageGetGachaDropInfo>(GetDropInfo);
    requests.On<MessageGetGachaMarquee>([](Caller& caller) {
        return MessageGetGachaMarquee::MessageReceiveData{{}, RecentDraws(caller, caller.club->language_id)};
    });
    requests.On<MessageGetUserGachaHistory>(GetHistory);
    requests.On<MessagePlayGacha>(Recruit);
}

}  // namespace sample
