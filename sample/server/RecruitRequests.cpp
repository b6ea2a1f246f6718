#include <algorithm>
#include <array>
#include <numeric>
#include <span>

#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerPersonDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/team/squad/BestSquad.h"
#include "sample/server/Missions.h"
#include "sample/server/Recruit.h"
#include "sample/server/SimulatedClubs.h"
#include "sample/server/Texts.h"

// Request handlers for recruitment campaigns, where players draw random footballers and items.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

struct Cost {
    int item, count;
};

// The draw that a button of a recruitment campaign starts. If there are several `prices`, the client charges
// the last one that the player can afford.
struct Draw {
    int id;
    int prizes;  // number of footballers and items per draw
    std::vector<Cost> prices;
    bool hasBonus = false;
};

// A recruitment campaign. `probabilities` contains the chance of drawing an item, followed by the chances of
// drawing a footballer with one to seven stars, in percent. At most four of them can be greater than 0,
// because the client can't display more.
struct RecruitCampaign {
    // Each campaign has two buttons. The first one starts the draw `single`. If `type` is 1, the second one
    // starts the draw `special`. If `type` is 0, it repeats `single` as often as the player can afford, but
    // at least 2 and at most 10 times.
    int id, type;
    const char* banner;
    int featuredType, featuredId;
    int probabilities[8];
    Draw single, special;  // `single` has the same id as the campaign
};

constexpr int tutorialCampaign = 1, footballer = ObjectType::Footballer, item = ObjectType::Item;
constexpr int goldenTicket = 4002, nightTicket = 4003;

// clang-format off
const RecruitCampaign recruitCampaigns[] = {
    {tutorialCampaign, 1, "season", footballer, 10101, {  0,  0, 55, 30, 12,  3, 0, 0}, {1, 1, {{ItemId::Ticket, 0}}}, {101, 10, {{ItemId::Ticket, 0}}}},
    {2, 1, "1",     footballer, 10061, {  0,  0,  0, 65, 25,  8, 2, 0}, {2, 1, {{ItemId::Coins,  50}}}, {102, 11, {{ItemId::Coins, 500}}, true}},
    {3, 0, "5",     footballer, 10091, {  0,  0, 65, 26,  7,  2, 0, 0}, {3, 1, {{ItemId::Ticket,  1}}}},
    {4, 1, "camp",  footballer, 10181, { 25, 30, 35, 10,  0,  0, 0, 0}, {4, 1, {{ItemId::Cash, 2000}}}, {104, 10, {{ItemId::Cash, 20000}}}},
    {5, 1, "4",     footballer, 10101, {  0,  0,  0,  0, 75, 19, 4, 2}, {5, 1, {{goldenTicket, 1}, {ItemId::Coins, 100}}}},
    {6, 1, "night", footballer, 10201, {  0,  0,  0, 55, 30, 11, 4, 0}, {6, 1, {{nightTicket,  1}}}, {106, 11, {{ItemId::Coins, 300}}, true}},
    {7, 1, "3",     item,        7021, {100,  0,  0,  0,  0,  0, 0, 0}, {7, 1, {{ItemId::Cash, 1000}}}, {107, 10, {{ItemId::Cash, 9000}}}},
};
constexpr struct { int id, weight; } items[] = {
    {3001, 40}, {3002, 18}, {8001, 15}, {9001, 15}, {ItemId::Ticket, 4}, {7021, 3}, {7022, 2}, {7121, 3}};
// clang-format on

bool IsOver(const World& world, std::int64_t now) {
    return world.hidesRecruitCampaigns || (world.recruitCampaignsEnd && now >= world.recruitCampaignsEnd);
}

const RecruitCampaign* FindCampaign(int id) {
    auto found = std::ranges::find(recruitCampaigns, id, &RecruitCampaign::id);
    return found == std::end(recruitCampaigns) ? nullptr : found;
}

int StarsOf(const FootballerMaster& card) { return FootballerRarityDatabase::Get(card.RarityId).StarNum; }

}  // namespace

int FeaturedFootballerOf(int campaign) {
    const RecruitCampaign* found = FindCampaign(campaign);
    return found ? found->featuredId : 0;
}

namespace {

using Prize = MessageGetGachaDropInfo::GachaItemInfo;

// Creates the description of a gacha draw. Its type, `Master`, depends on the reply that contains it.
template <class Master>
std::shared_ptr<Master> MakeDrawRecord(const RecruitCampaign& campaign, const Draw& draw) {
    auto master = std::make_shared<Master>();
    master->id = draw.id;
    master->gacha_campaign_id = campaign.id;
    master->step = 1;
    master->gacha_info_id = campaign.id;
    master->cost_group_id = draw.id;
    master->lot_count = draw.prizes;
    const auto& probabilities = campaign.probabilities;
    if constexpr (requires { master->prob_item; }) master->prob_item = probabilities[0];
    master->prob_1 = probabilities[1];
    master->prob_2 = probabilities[2];
    master->prob_3 = probabilities[3];
    master->prob_4 = probabilities[4];
    master->prob_5 = probabilities[5];
    master->prob_6 = probabilities[6];
    master->prob_7 = probabilities[7];
    master->item_group_id_1 = 1;
    master->bonus_group_id = draw.hasBonus ? 1 : 0;
    return master;
}

MessageGetGachaList::MessageReceiveData GetCampaigns(Caller& caller) {
    MessageGetGachaList::MessageReceiveData reply;
    if (caller.world.hidesRecruitCampaigns) return reply;
    for (const RecruitCampaign& campaign : recruitCampaigns) {
        auto head = std::make_shared<MessageGetGachaList::GachaCampaign>();
        head->id = head->gacha_info_id = campaign.id;
        head->gacha_type = campaign.type;
        head->gacha_id_special = campaign.special.id;
        head->start_dt = "2020-01-01 00:00:00";
        head->end_dt = "2036-12-31 23:59:59";
        if (caller.world.recruitCampaignsEnd) head->end_dt = FormatDate(caller.world.recruitCampaignsEnd);
        reply.gacha_campaign_list.push_back(head);

        auto info = std::make_shared<MessageGetGachaList::GachaListInfo>();
        info->id = campaign.id;
        info->name_tk = "RECRUIT_NAME_" + std::to_string(campaign.id);
        info->description_tk = "RECRUIT_DESCRIPTION_" + std::to_string(campaign.id);
        info->banner_url = std::string("/campaign-") + campaign.banner + ".png";
        info->banner_path = std::string("/campaign-large-") + campaign.banner + ".png";
        info->pickup_type_1 = campaign.featuredType;
        info->pickup_1 = campaign.featuredId;
        reply.gacha_info_list.push_back(info);

        for (const Draw* draw : {&campaign.single, &campaign.special}) {
            if (!draw->id) continue;
            reply.gacha_master_list.push_back(
                MakeDrawRecord<MessageGetGachaList::GachaMaster>(campaign, *draw));
            for (const Cost& price : draw->prices) {
                auto cost = std::make_shared<MessageGetGachaList::GachaCostInfo>();
                cost->id = static_cast<int>(reply.gacha_cost_list.size()) + 1;
                cost->cost_group_id = draw->id;
                cost->priority = static_cast<int>(&price - draw->prices.data()) + 1;
                cost->item_id = price.item;
                cost->item_num = price.count;
                reply.gacha_cost_list.push_back(cost);
            }
        }
    }
    return reply;
}

std::shared_ptr<Prize> MakePrize(int type, int id, int weight = 1) {
    auto prize = std::make_shared<Prize>();
    prize->id = prize->obj_id = id;
    prize->item_group_id = 1;
    prize->rarity = type == footballer ? StarsOf(FootballerDatabase::Get(id)) : 0;
    prize->weight = weight;
    prize->obj_type = type;
    prize->obj_num = 1;
    return prize;
}

// Returns all prizes of a rarity: 1 to 7 is the number of a footballer's stars, and 0 means items. All
// footballers of the same rarity are equally likely.
List<Prize> PrizesOf(int rarity) {
    List<Prize> prizes;
    if (rarity == 0)
        for (auto [id, weight] : items) prizes.push_back(MakePrize(item, id, weight));
    else
        for (const auto& card : FootballerDatabase::GetAll())
            if (StarsOf(card) == rarity) prizes.push_back(MakePrize(footballer, card.Id));
    return prizes;
}

MessageGetGachaDropInfo::MessageReceiveData GetDropInfo(
    Caller&, const MessageGetGachaDropInfo::MessageSendData& request) {
    const RecruitCampaign* campaign = FindCampaign(request.gacha_id);
    if (!campaign) throw Refusal(INVALID_ARGUMENT, "there is no such campaign");
    MessageGetGachaDropInfo::MessageReceiveData reply;
    reply.gacha_master = MakeDrawRecord<MessageGetGachaDropInfo::GachaMaster>(*campaign, campaign->single);
    for (int rarity = 7; rarity >= 0; rarity--)
        if (campaign->probabilities[rarity])
            for (const auto& prize : PrizesOf(rarity)) reply.gacha_item_list.push_back(prize);
    return reply;
}

std::shared_ptr<Prize> DrawPrize(World& world, const RecruitCampaign& campaign) {
    if (!world.nextDraws.empty()) {
        const int id = world.nextDraws.front();
        world.nextDraws.erase(world.nextDraws.begin());
        return MakePrize(id >= 10000 ? footballer : item, id);
    }
    // Returns a random index into `weights`, with a probability proportional to the weight at this index.
    auto choose = [&world](const auto& weights) {
        std::size_t chosen = 0;
        for (int remaining = world.Random(1, std::accumulate(weights.begin(), weights.end(), 0));
             remaining > 0; chosen++)
            remaining -= weights[chosen];
        return chosen - 1;
    };
    const List<Prize> prizes = PrizesOf(static_cast<int>(choose(std::to_array(campaign.probabilities))));
    std::vector<int> weights;
    for (const auto& prize : prizes) weights.push_back(prize->weight);
    return prizes[choose(weights)];
}

// Gives the club a recruited footballer or an item. Puts it into the present box if the club can't hold any
// more.
void Deliver(Caller& caller, int type, int id, MessagePlayGacha::MessageReceiveData& reply) {
    Club& club = *caller.club;
    if (const auto present = club.Deliver(type, id, 1, "PRESENT_REASON_RECRUIT", caller.now)) {
        auto addPresent = [&]<class Present>(List<Present>& presents) {
            auto entry = std::make_shared<Present>();
            entry->id = present->id;
            entry->user_id = club.Id();
            entry->obj_type = type;
            entry->obj_id = id;
            entry->obj_count = 1;
            entry->state = entry->expire_date_state = 1;
            entry->reason_tk = present->reason_tk;
            presents.push_back(entry);
        };
        type == footballer ? addPresent(reply.footballers_user_presents)
                           : addPresent(reply.items_user_presents);
    } else if (type == footballer) {
        reply.user_footballer.push_back(club.footballers.back());
    }
}

void AddToHistory(Caller& caller, const RecruitCampaign& campaign, const Draw& draw, const Prize& prize) {
    auto entry = std::make_shared<MessageGetUserGachaHistory::UserGachaItemHistory>();
    entry->id = caller.club->NewId();
    entry->gacha_id = draw.id;
    entry->gacha_campaign_id = campaign.id;
    entry->gacha_type = static_cast<MessageGetUserGachaHistory::GachaType>(campaign.type);
    entry->rarity = prize.rarity;
    entry->obj_type = static_cast<MessageGetUserGachaHistory::ObjectType>(prize.obj_type);
    entry->obj_id = prize.obj_id;
    entry->obj_count = 1;
    entry->play_dt = FormatDate(caller.now);
    caller.club->drawn.push_back(entry);
}

// Returns the footballers and items from the free draw in the tutorial again, in case the first reply was
// lost.
MessagePlayGacha::MessageReceiveData RepeatTutorialDraw(const Club& club) {
    MessagePlayGacha::MessageReceiveData reply;
    for (const auto& entry : club.drawn)
        if (entry->gacha_campaign_id == tutorialCampaign)
            reply.gacha_result_list.push_back(MakePrize(static_cast<int>(entry->obj_type), entry->obj_id));
    reply.user_footballer = club.footballers;
    reply.user_point = club.point;
    reply.user_items = club.items;
    return reply;
}

// Possible formations for a new club: the grid cells of the ten outfield players. The club gets the first
// formation that has a position for its strongest footballer.
constexpr int firstFormations[][UserTeam::FieldSlotCount] = {{12, 14, 31, 32, 34, 35, 51, 52, 54, 55},
                                                             {11, 13, 15, 32, 33, 34, 51, 52, 54, 55},
                                                             {12, 14, 23, 31, 35, 43, 51, 52, 54, 55}};

// Fills the squads of a new club with its best footballers after the player has recruited some in the
// tutorial. Chooses a formation that includes the strongest recruit, because the tutorial presents him.
void SelectBestSquads(Club& club, const List<UserFootballer>& signings) {
    if (signings.empty()) return;
    const auto star = *std::ranges::max_element(signings, {}, [](const auto& signing) {
        return FootballerDatabaseExtension::GetTotalPower(signing->GetFootballerMaster(), 1);
    });
    for (auto& team : club.teams) {
        std::vector<BestSquad::Footballer> bench;
        for (int slot = UserTeam::StartSlotCount; slot < UserTeam::SlotCount; ++slot)
            bench.push_back(club.Footballer(team->Footballer(slot)));
        for (const auto& cells : firstFormations) {
            auto changed = Clone(*team);
            for (int slot = 0; slot < UserTeam::FieldSlotCount; ++slot) changed->Position(slot) = cells[slot];
            const auto best = BestSquad::Find(club.footballers, *changed, bench);
            if (!best) break;
            for (int slot = 0; slot < UserTeam::SlotCount; ++slot)
                changed->Footballer(slot) = best->Members[static_cast<std::size_t>(slot)]->id;
            changed->user_footballer_captain_id = best->CaptainID;
            team = changed;
            const auto starters = std::span(best->Members).first(UserTeam::StartSlotCount);
            if (std::ranges::find(starters, star->GetPersonId(), &UserFootballer::GetPersonId) !=
                starters.end())
                break;
        }
    }
}

MessagePlayGacha::MessageReceiveData Recruit(Caller& caller,
                                             const MessagePlayGacha::MessageSendData& request) {
    Club& club = *caller.club;
    const RecruitCampaign* campaign = FindCampaign(request.gacha_campaign_id);
    const Draw* draw = !campaign || !request.gacha_id             ? nullptr
                       : campaign->single.id == request.gacha_id  ? &campaign->single
                       : campaign->special.id == request.gacha_id ? &campaign->special
                                                                  : nullptr;
    if (!draw || request.play_times < 1 || request.play_times > (campaign->type == 0 ? 10 : 1))
        throw Refusal(INVALID_ARGUMENT, "there is no such draw, or the number of draws is invalid");
    if (campaign->id == tutorialCampaign && std::ranges::any_of(club.drawn, [](const auto& entry) {
            return entry->gacha_campaign_id == tutorialCampaign;
        }))
        return RepeatTutorialDraw(club);
    if (campaign->id != tutorialCampaign && IsOver(caller.world, caller.now))
        throw Refusal(OUT_OF_SALES_PERIOD);
    auto price = std::ranges::find(draw->prices, request.consume_item_id, &Cost::item);
    if (price == draw->prices.end()) throw Refusal(INVALID_ARGUMENT, "this item can't pay for the draw");
    const int cost = price->count * request.play_times;
    if (cost && !club.Pay(price->item, cost)) throw Refusal(NOT_ENOUGH_POINT);

    MessagePlayGacha::MessageReceiveData reply;
    for (int i = 0; i < draw->prizes * request.play_times; i++) {
        auto prize = DrawPrize(caller.world, *campaign);
        reply.gacha_result_list.push_back(prize);
        Deliver(caller, prize->obj_type, prize->obj_id, reply);
        AddToHistory(caller, *campaign, *draw, *prize);
    }
    if (campaign->id == tutorialCampaign && club.user->level == 1)
        SelectBestSquads(club, reply.user_footballer);
    if (draw->hasBonus) {
        const List<Prize> threeStarFootballers = PrizesOf(3);
        const int last = static_cast<int>(threeStarFootballers.size()) - 1,
                  card = threeStarFootballers[static_cast<std::size_t>(caller.world.Random(0, last))]->obj_id;
        for (auto [type, id] : {std::pair(item, ItemId::Ticket), std::pair(footballer, card)}) {
            auto bonus = std::make_shared<MessagePlayGacha::PlayGachaBonusList>();
            bonus->id = id;
            bonus->bonus_group_id = 1;
            bonus->obj_type = type;
            bonus->obj_id = id;
            bonus->obj_num = 1;
            reply.gacha_bonus_list.push_back(bonus);
            Deliver(caller, type, id, reply);
        }
    }
    reply.user_point = club.point;
    reply.user_items = club.items;
    CountMissionEvent(club, MissionEvent::Recruit, caller.now);
    return reply;
}

MessageGetUserGachaHistory::MessageReceiveData GetHistory(Caller& caller) {
    MessageGetUserGachaHistory::MessageReceiveData reply;
    reply.user_gacha_history_list = caller.club->drawn;
    for (const RecruitCampaign& campaign : recruitCampaigns) {
        for (const Draw* draw : {&campaign.single, &campaign.special}) {
            if (!draw->id) continue;
            auto data = std::make_shared<MessageGetUserGachaHistory::GachaData>();
            data->id = draw->id;
            data->step = 1;
            data->lot_count = draw->prizes;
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

// Simulates another club drawing a five-star footballer every 13 minutes. All players see the same draws.
List<MessageGetGachaMarquee::GachaMarqueeInfo> RecentDraws(Caller& caller, int languageId) {
    constexpr std::int64_t drawInterval = 780;
    const List<Prize> stars = PrizesOf(5);
    List<MessageGetGachaMarquee::GachaMarqueeInfo> draws = Empty;
    for (std::int64_t number = caller.now / drawInterval; draws.size() < 3; number--) {
        std::mt19937 random(static_cast<unsigned>(number));
        const FootballerMaster footballer = FootballerDatabase::Get(stars[random() % stars.size()]->obj_id);
        auto draw = std::make_shared<MessageGetGachaMarquee::GachaMarqueeInfo>();
        draw->user_name = caller.world.Clubs()[random() % SimulatedClubs::clubsPerDivision]->user->name;
        draw->star_num = StarsOf(footballer);
        draw->footballer_id = footballer.Id;
        draw->footballer_name =
            Translate(languageId, FootballerPersonDatabase::Get(footballer.PersonId).NameShortTk);
        draw->get_dt = FormatDate(number * drawInterval);
        draws.push_back(draw);
    }
    return draws;
}

void AddRecruitRequests(RequestRouter& requests) {
    requests.On<MessageGetGachaList>(GetCampaigns);
    requests.On<MessageGetGachaDropInfo>(GetDropInfo);
    requests.On<MessageGetGachaMarquee>([](Caller& caller) {
        return MessageGetGachaMarquee::MessageReceiveData{{}, RecentDraws(caller, caller.club->language_id)};
    });
    requests.On<MessageGetUserGachaHistory>(GetHistory);
    requests.On<MessagePlayGacha>(Recruit);
}

}  // namespace sample
