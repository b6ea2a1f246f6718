#include <algorithm>
#include <array>
#include <functional>
#include <numeric>
#include <set>
#include <span>

#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerPersonDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/net/club/UserFootballerManager.h"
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

struct Price {
    int itemId, count;
};

// The draw that a button of a recruitment campaign starts. If there are several `prices`, the client charges
// the last one that the player can afford.
struct Draw {
    int id;
    int prizes;  // number of footballers and items per draw
    std::vector<Price> prices;
    bool hasBonus = false;  // the last prize is a bonus, together with a recruit ticket
};

constexpr int highestRarity = 7;  // stars of the best footballers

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
    int probabilities[highestRarity + 1];
    Draw single, special;  // `single` has the same id as the campaign

    int MaxRepetitions() const { return type == 0 ? 10 : 1; }
};

constexpr int tutorialCampaign = 1;

// clang-format off
const RecruitCampaign recruitCampaigns[] = {
    {tutorialCampaign, 1, "season", ObjectType::Footballer, 10101, {  0,  0, 55, 30, 12,  3, 0, 0}, {1, 1, {{ItemId::Ticket, 0}}}, {101, 10, {{ItemId::Ticket, 0}}}},
    {2, 1, "1",     ObjectType::Footballer, 10061, {  0,  0,  0, 55, 30, 11, 4, 0}, {2, 1, {{ItemId::Coins,  50}}}, {102, 11, {{ItemId::Coins, 500}}, true}},
    {3, 0, "5",     ObjectType::Footballer, 10091, {  0,  0,  0, 75, 20,  5, 0, 0}, {3, 1, {{ItemId::Ticket,  1}}}},
    {4, 1, "camp",  ObjectType::Footballer, 10181, { 25, 30, 35, 10,  0,  0, 0, 0}, {4, 1, {{ItemId::Cash, 2000}}}, {104, 10, {{ItemId::Cash, 20000}}}},
    {5, 1, "4",     ObjectType::Footballer, 10101, {  0,  0,  0,  0, 75, 19, 4, 2}, {5, 1, {{ItemId::GoldenTicket, 1}, {ItemId::Coins, 100}}}},
    {6, 1, "night", ObjectType::Footballer, 10201, {  0,  0,  0, 65, 25,  8, 2, 0}, {6, 1, {{ItemId::NightTicket, 1}}}, {106, 11, {{ItemId::Coins, 300}}, true}},
    {7, 1, "3",     ObjectType::Item, ItemId::NightBoots, {100,  0,  0,  0,  0,  0, 0, 0}, {7, 1, {{ItemId::Cash, 1000}}}, {107, 10, {{ItemId::Cash, 9000}}}},
};
// The items that players can draw. Those with a higher weight are more likely. None of them restores
// vitality: these draws cost cash, and vitality earns cash, so players could go on without ever waiting.
constexpr struct { int id, weight; } prizeItems[] = {
    {ItemId::Drink, 40}, {ItemId::PhysioKit, 18}, {ItemId::TeamTalk, 15}, {ItemId::Ticket, 4},
    {ItemId::NightBoots, 8}, {ItemId::LamplighterBoots, 7}, {ItemId::GripGloves, 8}};
// clang-format on

bool AreCampaignsOver(const World& world, std::int64_t now) {
    return world.hidesRecruitCampaigns || (world.recruitCampaignsEnd && now >= world.recruitCampaignsEnd);
}

const RecruitCampaign* FindCampaign(int id) {
    auto found = std::ranges::find(recruitCampaigns, id, &RecruitCampaign::id);
    return found == std::end(recruitCampaigns) ? nullptr : found;
}

int StarsOf(const FootballerMaster& card) { return FootballerRarityDatabase::Get(card.RarityId).StarNum; }

using Prize = MessageGetGachaDropInfo::GachaItemInfo;

// Creates the description of a gacha draw. Its type, `Record`, depends on the reply that contains it.
template <class Record>
std::shared_ptr<Record> MakeDrawRecord(const RecruitCampaign& campaign, const Draw& draw) {
    auto record = std::make_shared<Record>();
    record->id = draw.id;
    record->gacha_campaign_id = campaign.id;
    record->step = 1;
    record->gacha_info_id = campaign.id;
    record->cost_group_id = draw.id;
    record->lot_count = draw.prizes;
    const auto& probabilities = campaign.probabilities;
    if constexpr (requires { record->prob_item; }) record->prob_item = probabilities[0];
    record->prob_1 = probabilities[1];
    record->prob_2 = probabilities[2];
    record->prob_3 = probabilities[3];
    record->prob_4 = probabilities[4];
    record->prob_5 = probabilities[5];
    record->prob_6 = probabilities[6];
    record->prob_7 = probabilities[7];
    record->item_group_id_1 = 1;
    record->bonus_group_id = draw.hasBonus ? 1 : 0;
    return record;
}

std::shared_ptr<MessageGetGachaList::GachaCampaign> MakeCampaignRecord(const RecruitCampaign& campaign,
                                                                       const Caller& caller) {
    auto record = std::make_shared<MessageGetGachaList::GachaCampaign>();
    record->id = record->gacha_info_id = campaign.id;
    record->gacha_type = campaign.type;
    record->gacha_id_special = campaign.special.id;
    // The campaigns start again every Monday, like the Night Cup.
    record->start_dt = FormatDate(StartOfWeek(caller.now));
    const std::int64_t overriddenEnd = caller.world.recruitCampaignsEnd;
    record->end_dt = FormatDate(overriddenEnd ? overriddenEnd : EndOfWeek(caller.now));
    return record;
}

std::shared_ptr<MessageGetGachaList::GachaListInfo> MakeCampaignDescription(const RecruitCampaign& campaign) {
    const std::string id = std::to_string(campaign.id);
    auto description = std::make_shared<MessageGetGachaList::GachaListInfo>();
    description->id = campaign.id;
    description->name_tk = "RECRUIT_NAME_" + id;
    description->description_tk = "RECRUIT_DESCRIPTION_" + id;
    description->banner_url = std::string("/campaign-") + campaign.banner + ".png";
    description->banner_path = std::string("/campaign-large-") + campaign.banner + ".png";
    description->pickup_type_1 = campaign.featuredType;
    description->pickup_1 = campaign.featuredId;
    return description;
}

void AddDrawPrices(const Draw& draw, List<MessageGetGachaList::GachaCostInfo>& costs) {
    int priority = 0;
    for (const Price& price : draw.prices) {
        priority++;
        auto cost = std::make_shared<MessageGetGachaList::GachaCostInfo>();
        cost->id = static_cast<int>(costs.size()) + 1;
        cost->cost_group_id = draw.id;
        cost->priority = priority;
        cost->item_id = price.itemId;
        cost->item_num = price.count;
        costs.push_back(cost);
    }
}

MessageGetGachaList::MessageReceiveData GetRecruitCampaigns(Caller& caller) {
    MessageGetGachaList::MessageReceiveData reply;
    if (caller.world.hidesRecruitCampaigns) return reply;

    for (const RecruitCampaign& campaign : recruitCampaigns) {
        reply.gacha_campaign_list.push_back(MakeCampaignRecord(campaign, caller));
        reply.gacha_info_list.push_back(MakeCampaignDescription(campaign));
        for (const Draw* draw : {&campaign.single, &campaign.special}) {
            if (!draw->id) continue;  // not every campaign has a special draw
            reply.gacha_master_list.push_back(
                MakeDrawRecord<MessageGetGachaList::GachaMaster>(campaign, *draw));
            AddDrawPrices(*draw, reply.gacha_cost_list);
        }
    }
    return reply;
}

std::shared_ptr<Prize> MakePrize(int type, int id, int weight = 1) {
    auto prize = std::make_shared<Prize>();
    prize->id = prize->obj_id = id;
    prize->item_group_id = 1;
    prize->rarity = type == ObjectType::Footballer ? StarsOf(FootballerDatabase::Get(id)) : 0;
    prize->weight = weight;
    prize->obj_type = type;
    prize->obj_num = 1;
    return prize;
}

// Returns all prizes of a rarity: 1 to 7 is the number of a footballer's stars, and 0 means items. All
// footballers of the same rarity are equally likely.
List<Prize> PrizesOf(int rarity) {
    List<Prize> prizes;
    if (rarity == 0) {
        for (auto [id, weight] : prizeItems) prizes.push_back(MakePrize(ObjectType::Item, id, weight));
        return prizes;
    }
    for (const auto& card : FootballerDatabase::GetAll())
        if (StarsOf(card) == rarity) prizes.push_back(MakePrize(ObjectType::Footballer, card.Id));
    return prizes;
}

MessageGetGachaDropInfo::MessageReceiveData GetDropInfo(
    Caller&, const MessageGetGachaDropInfo::MessageSendData& request) {
    const RecruitCampaign* campaign = FindCampaign(request.gacha_id);
    if (!campaign) throw Refusal(INVALID_ARGUMENT, "there is no such campaign");

    MessageGetGachaDropInfo::MessageReceiveData reply;
    reply.gacha_master = MakeDrawRecord<MessageGetGachaDropInfo::GachaMaster>(*campaign, campaign->single);
    for (int rarity = highestRarity; rarity >= 0; rarity--) {
        if (!campaign->probabilities[rarity]) continue;
        for (const auto& prize : PrizesOf(rarity)) reply.gacha_item_list.push_back(prize);
    }
    return reply;
}

// Returns a random index into `weights`, with a probability proportional to the weight at this index.
std::size_t ChooseIndex(World& world, std::span<const int> weights) {
    int remainingWeight = world.Random(1, std::accumulate(weights.begin(), weights.end(), 0));
    std::size_t index = 0;
    while (remainingWeight > weights[index]) {
        remainingWeight -= weights[index];
        index++;
    }
    return index;
}

// Returns the next prize that a developer command has chosen, and removes it from World::nextDraws.
std::shared_ptr<Prize> TakePredeterminedPrize(World& world) {
    constexpr int lowestCardId = 10000;  // all items have lower ids
    const int id = world.nextDraws.front();
    world.nextDraws.erase(world.nextDraws.begin());
    return MakePrize(id >= lowestCardId ? ObjectType::Footballer : ObjectType::Item, id);
}

// Draws a random prize of a campaign. `isWanted` can exclude prizes, but not all of them.
std::shared_ptr<Prize> DrawPrize(
    World& world, const RecruitCampaign& campaign,
    const std::function<bool(const Prize&)>& isWanted = [](const Prize&) { return true; }) {
    if (!world.nextDraws.empty()) return TakePredeterminedPrize(world);

    auto probabilities = std::to_array(campaign.probabilities);
    std::array<List<Prize>, highestRarity + 1> prizes;
    for (int rarity = 0; rarity <= highestRarity; rarity++) {
        if (!probabilities[rarity]) continue;
        prizes[rarity] = PrizesOf(rarity);
        std::erase_if(prizes[rarity], [&](const auto& prize) { return !isWanted(*prize); });
        if (prizes[rarity].empty()) probabilities[rarity] = 0;
    }

    const List<Prize>& candidates = prizes[ChooseIndex(world, probabilities)];
    std::vector<int> weights;
    for (const auto& prize : candidates) weights.push_back(prize->weight);
    return candidates[ChooseIndex(world, weights)];
}

// Draws one of a new club's first signings: somebody whom the club doesn't have yet, and at most one
// goalkeeper. If none of `previousSignings` has four stars, the last one does.
std::shared_ptr<Prize> DrawFirstSigning(const Caller& caller, const RecruitCampaign& campaign,
                                        const List<Prize>& previousSignings, bool isLast) {
    auto personOf = [](int card) { return FootballerDatabase::Get(card).PersonId; };
    std::set<int> people;
    for (const auto& footballer : caller.club->footballers)
        people.insert(personOf(footballer->footballer_id));

    constexpr int guaranteedStars = 4;
    bool hasStar = false, hasGoalkeeper = false;
    for (const auto& signing : previousSignings) {
        hasStar |= signing->rarity >= guaranteedStars;
        hasGoalkeeper |= UserFootballerManager::IsGoalKeeper(signing->obj_id);
    }
    const int minStars = isLast && !hasStar ? guaranteedStars : 1;
    return DrawPrize(caller.world, campaign, [&](const Prize& prize) {
        const bool isSecondGoalkeeper = hasGoalkeeper && UserFootballerManager::IsGoalKeeper(prize.obj_id);
        return prize.rarity >= minStars && !people.contains(personOf(prize.obj_id)) && !isSecondGoalkeeper;
    });
}

// Adds a present to the reply. The lists for footballers and items have different record types.
template <class Record>
void AddPresentRecord(const UserPresent& present, List<Record>& records) {
    auto record = std::make_shared<Record>();
    record->id = present.id;
    record->user_id = present.user_id;
    record->obj_type = static_cast<int>(present.obj_type);
    record->obj_id = present.obj_id;
    record->obj_count = present.obj_count;
    record->state = static_cast<int>(present.state);
    record->expire_date_state = static_cast<int>(present.expire_date_state);
    record->reason_tk = present.reason_tk;
    records.push_back(record);
}

// Gives the club a recruited footballer or an item. Puts it into the present box if the club can't hold any
// more.
void DeliverPrize(Caller& caller, int type, int id, MessagePlayGacha::MessageReceiveData& reply) {
    Club& club = *caller.club;
    const bool isFootballer = type == ObjectType::Footballer;
    const auto present = club.Deliver(type, id, 1, "PRESENT_REASON_RECRUIT", caller.now);
    if (present && isFootballer)
        AddPresentRecord(*present, reply.footballers_user_presents);
    else if (present)
        AddPresentRecord(*present, reply.items_user_presents);
    else if (isFootballer)
        reply.user_footballer.push_back(club.footballers.back());
}

// Removes the oldest entries if the history has become too long. The signings from the tutorial stay, because
// they show that the club has already used its free draw.
void LimitRecruitHistory(Club& club) {
    constexpr int maxEntries = 300;
    auto& drawn = club.drawn;
    if (std::ssize(drawn) <= maxEntries) return;

    const auto firstRecent = drawn.end() - maxEntries;
    const auto endOfTutorial = std::remove_if(drawn.begin(), firstRecent, [](const auto& entry) {
        return entry->gacha_campaign_id != tutorialCampaign;
    });
    drawn.erase(endOfTutorial, firstRecent);
}

void AddToHistory(Club& club, const RecruitCampaign& campaign, const Draw& draw, const Prize& prize,
                  const Text& date) {
    auto entry = std::make_shared<MessageGetUserGachaHistory::UserGachaItemHistory>();
    entry->id = club.NewId();
    entry->gacha_id = draw.id;
    entry->gacha_campaign_id = campaign.id;
    entry->gacha_type = static_cast<MessageGetUserGachaHistory::GachaType>(campaign.type);
    entry->rarity = prize.rarity;
    entry->obj_type = static_cast<MessageGetUserGachaHistory::ObjectType>(prize.obj_type);
    entry->obj_id = prize.obj_id;
    entry->obj_count = 1;
    entry->play_dt = date;
    club.drawn.push_back(entry);
    LimitRecruitHistory(club);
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

// Returns a copy of a squad with another formation and the club's best footballers, or null if the club
// doesn't have enough footballers.
std::shared_ptr<UserTeam> MakeBestTeam(const Club& club, const UserTeam& team, std::span<const int> cells,
                                       const std::vector<BestSquad::Footballer>& bench) {
    auto bestTeam = Clone(team);
    for (int slot = 0; slot < UserTeam::FieldSlotCount; ++slot) bestTeam->Cell(slot) = cells[slot];
    const auto best = BestSquad::Find(club.footballers, *bestTeam, bench);
    if (!best) return nullptr;

    for (int slot = 0; slot < UserTeam::SlotCount; ++slot)
        bestTeam->FootballerId(slot) = best->Members[static_cast<std::size_t>(slot)]->id;
    bestTeam->user_footballer_captain_id = best->CaptainID;
    return bestTeam;
}

bool HasStarter(const Club& club, const UserTeam& team, int person) {
    for (int slot = 0; slot < UserTeam::StartSlotCount; ++slot)
        if (club.Footballer(team.FootballerId(slot))->GetPersonId() == person) return true;
    return false;
}

// Fills the squads of a new club with its best footballers after the player has recruited some in the
// tutorial. Chooses a formation that includes the strongest recruit, because the tutorial presents him.
void SelectBestSquads(Club& club, const List<UserFootballer>& recruits) {
    if (recruits.empty()) return;
    const auto strongestRecruit = *std::ranges::max_element(recruits, {}, [](const auto& recruit) {
        return FootballerDatabaseExtension::GetTotalPower(recruit->GetFootballerMaster(), 1);
    });

    for (auto& team : club.teams) {
        std::vector<BestSquad::Footballer> bench;
        for (int slot = UserTeam::StartSlotCount; slot < UserTeam::SlotCount; ++slot)
            bench.push_back(club.Footballer(team->FootballerId(slot)));

        for (const auto& cells : firstFormations) {
            const auto bestTeam = MakeBestTeam(club, *team, cells, bench);
            if (!bestTeam) break;
            team = bestTeam;
            if (HasStarter(club, *team, strongestRecruit->GetPersonId())) break;
        }
    }
}

// Returns null if the campaign has no draw with this id.
const Draw* FindDraw(const RecruitCampaign& campaign, int drawId) {
    if (!drawId) return nullptr;
    if (campaign.single.id == drawId) return &campaign.single;
    return campaign.special.id == drawId ? &campaign.special : nullptr;
}

bool HasUsedTutorialDraw(const Club& club) {
    return std::ranges::any_of(
        club.drawn, [](const auto& entry) { return entry->gacha_campaign_id == tutorialCampaign; });
}

// Lists a prize as a bonus instead of as a result of the draw.
void AddBonus(MessagePlayGacha::MessageReceiveData& reply, int type, int id) {
    auto bonus = std::make_shared<MessagePlayGacha::PlayGachaBonusList>();
    bonus->id = id;
    bonus->bonus_group_id = 1;
    bonus->obj_type = type;
    bonus->obj_id = id;
    bonus->obj_num = 1;
    reply.gacha_bonus_list.push_back(bonus);
}

// Charges the club with the item that the request names. Rejects the request if this isn't possible.
void PayForDraw(Club& club, const Draw& draw, const MessagePlayGacha::MessageSendData& request) {
    const auto price = std::ranges::find(draw.prices, request.consume_item_id, &Price::itemId);
    if (price == draw.prices.end()) throw Refusal(INVALID_ARGUMENT, "this item can't pay for the draw");
    const int cost = price->count * request.play_times;
    if (cost && !club.Pay(price->itemId, cost)) throw Refusal(NOT_ENOUGH_POINT);
}

MessagePlayGacha::MessageReceiveData Recruit(Caller& caller,
                                             const MessagePlayGacha::MessageSendData& request) {
    Club& club = *caller.club;
    const RecruitCampaign* campaign = FindCampaign(request.gacha_campaign_id);
    const Draw* draw = campaign ? FindDraw(*campaign, request.gacha_id) : nullptr;
    if (!draw || request.play_times < 1 || request.play_times > campaign->MaxRepetitions())
        throw Refusal(INVALID_ARGUMENT, "there is no such draw, or the number of draws is invalid");

    const bool isTutorial = campaign->id == tutorialCampaign;
    if (isTutorial && HasUsedTutorialDraw(club)) return RepeatTutorialDraw(club);
    if (!isTutorial && AreCampaignsOver(caller.world, caller.now)) throw Refusal(OUT_OF_SALES_PERIOD);
    PayForDraw(club, *draw, request);

    MessagePlayGacha::MessageReceiveData reply;
    if (draw->hasBonus) {
        AddBonus(reply, ObjectType::Item, ItemId::Ticket);
        DeliverPrize(caller, ObjectType::Item, ItemId::Ticket, reply);
    }
    const int prizeCount = draw->prizes * request.play_times;
    for (int i = 0; i < prizeCount; i++) {
        const bool isLast = i + 1 == prizeCount;
        const auto prize = isTutorial ? DrawFirstSigning(caller, *campaign, reply.gacha_result_list, isLast)
                                      : DrawPrize(caller.world, *campaign);
        const bool isBonus = draw->hasBonus && isLast;
        if (isBonus)
            AddBonus(reply, prize->obj_type, prize->obj_id);
        else
            reply.gacha_result_list.push_back(prize);
        DeliverPrize(caller, prize->obj_type, prize->obj_id, reply);
        AddToHistory(club, *campaign, *draw, *prize, FormatDate(caller.now));
    }
    if (isTutorial && club.user->level == 1) SelectBestSquads(club, reply.user_footballer);
    AddMissionProgress(club, MissionEvent::Recruit, caller.now, prizeCount);

    reply.user_point = club.point;
    reply.user_items = club.items;
    return reply;
}

// Returns all prizes that the club has drawn, and the campaigns to which they refer.
MessageGetUserGachaHistory::MessageReceiveData GetRecruitHistory(Caller& caller) {
    MessageGetUserGachaHistory::MessageReceiveData reply;
    reply.user_gacha_history_list = caller.club->drawn;
    for (const RecruitCampaign& campaign : recruitCampaigns) {
        auto campaignRecord = std::make_shared<MessageGetUserGachaHistory::GachaCampaignInfo>();
        campaignRecord->id = campaignRecord->gacha_info_id = campaign.id;
        reply.gacha_campaign_list.push_back(campaignRecord);

        auto description = std::make_shared<MessageGetUserGachaHistory::GachaInfo>();
        description->id = campaign.id;
        description->name_tk = "RECRUIT_NAME_" + std::to_string(campaign.id);
        reply.gacha_info_list.push_back(description);

        for (const Draw* draw : {&campaign.single, &campaign.special}) {
            if (!draw->id) continue;
            auto drawRecord = std::make_shared<MessageGetUserGachaHistory::GachaData>();
            drawRecord->id = draw->id;
            drawRecord->step = 1;
            drawRecord->lot_count = draw->prizes;
            reply.gacha_list.push_back(drawRecord);
        }
    }
    return reply;
}

}  // namespace

void AddToRecruitHistory(Club& club, int campaignId, const UserFootballer& footballer) {
    const RecruitCampaign& campaign = *FindCampaign(campaignId);
    const auto prize = MakePrize(ObjectType::Footballer, footballer.footballer_id);
    AddToHistory(club, campaign, campaign.single, *prize, footballer.get_dt);
}

int FeaturedFootballerOf(int campaignId) {
    const RecruitCampaign* campaign = FindCampaign(campaignId);
    return campaign ? campaign->featuredId : 0;
}

// Simulates another club drawing a five-star footballer every 13 minutes. All players see the same draws.
List<MessageGetGachaMarquee::GachaMarqueeInfo> RecentDraws(Caller& caller, int languageId) {
    constexpr std::int64_t drawInterval = 13 * 60;
    constexpr std::size_t shownDraws = 3;
    const List<Prize> fiveStarFootballers = PrizesOf(5);

    List<MessageGetGachaMarquee::GachaMarqueeInfo> draws = Empty;
    for (std::int64_t number = caller.now / drawInterval; draws.size() < shownDraws; number--) {
        std::mt19937 random(static_cast<unsigned>(number));
        const auto& prize = fiveStarFootballers[random() % fiveStarFootballers.size()];
        const FootballerMaster footballer = FootballerDatabase::Get(prize->obj_id);

        // The first clubs in the world are simulated.
        const Club& club = *caller.world.Clubs()[random() % SimulatedClubs::clubsPerDivision];

        auto draw = std::make_shared<MessageGetGachaMarquee::GachaMarqueeInfo>();
        draw->user_name = club.user->name;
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
    requests.On<MessageGetGachaList>(GetRecruitCampaigns);
    requests.On<MessageGetGachaDropInfo>(GetDropInfo);
    requests.On<MessageGetGachaMarquee>([](Caller& caller) {
        return MessageGetGachaMarquee::MessageReceiveData{.marquee_list =
                                                              RecentDraws(caller, caller.club->language_id)};
    });
    requests.On<MessageGetUserGachaHistory>(GetRecruitHistory);
    requests.On<MessagePlayGacha>(Recruit);
}

}  // namespace sample
