#include "game/recruit/GachaEventList.h"

#include <algorithm>
#include <numeric>

#include "game/cards/CostIcon.h"
#include "game/core/TextManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/MenuUtility.h"

namespace game {
namespace {

using Campaign = MessageGetGachaList::GachaCampaign;
using Master = MessageGetGachaList::GachaMaster;

constexpr int standardTicketID = 4;

template <class Row>
std::shared_ptr<Row> Find(const List<Row>& rows, int id) {
    auto found = std::ranges::find(rows, id, [](const auto& row) { return row->id; });
    return id == 0 || found == rows.end() ? nullptr : *found;
}

// Selects the price with the highest `priority` among those that the player can afford, or among all prices
// if they can't afford any.
void SetGachaCostInfo(const GachaEventList::Reply& reply, int group, GachaEventList::Draw& draw) {
    std::vector<std::shared_ptr<MessageGetGachaList::GachaCostInfo>> prices;
    std::ranges::copy_if(reply.gacha_cost_list, std::back_inserter(prices),
                         [group](const auto& price) { return price->cost_group_id == group; });
    if (prices.empty()) return;
    std::ranges::stable_sort(prices, {}, [](const auto& price) { return price->priority; });

    auto chosen = prices.back();
    for (const auto& price : prices) {
        const int owned = UserDataManager::Instance()->GetItemNumByMasterItemID(price->item_id);
        if (owned >= price->item_num) chosen = price;
    }
    draw.CostID = chosen->item_id;
    draw.Cost = chosen->item_num;
}

GachaEventList::Draw MakeDraw(const GachaEventList::Reply& reply, const Master& master) {
    GachaEventList::Draw draw{.GachaId = master.id, .DrawCount = master.lot_count};
    SetGachaCostInfo(reply, master.cost_group_id, draw);
    return draw;
}

// Combines several draws into one: as many as the player can afford, but at least 2 and at most 10. If they
// cost special tickets, always combines 2.
GachaEventList::Draw MakeMultiDraw(GachaEventList::Draw draw) {
    constexpr int minCount = 2;
    const bool isCommonCurrency =
        draw.CostID == CostIcon::Coins || draw.CostID == CostIcon::Cash || draw.CostID == standardTicketID;
    int count = minCount;
    if (isCommonCurrency && draw.Cost > 0) {
        const int affordableCount = GachaEventList::GetOwnedAmount(draw.CostID) / draw.Cost;
        count = std::clamp(affordableCount, minCount, GachaEventList::MaxMultiDrawCount);
    }
    draw.PlayTimes = count;
    draw.DrawCount = count;
    draw.Cost *= count;
    return draw;
}

// Converts the relative drop rates to percentages, and determines which kinds of prizes there are.
void ReadWeights(const Master& master, GachaEventList& event) {
    const int rates[] = {master.prob_item, master.prob_1, master.prob_2, master.prob_3, master.prob_4,
                         master.prob_5,    master.prob_6, master.prob_7, master.prob_8, master.prob_9};
    const auto sum = static_cast<float>(std::accumulate(std::begin(rates), std::end(rates), 0));
    for (std::size_t i = 0; i < event.Weights.size(); ++i)
        event.Weights[i] = rates[i] ? static_cast<float>(rates[i]) / sum * 100 : 0;

    using enum GachaEventList::DescriptionType;
    const bool hasItems = master.prob_item != 0;
    const bool hasFootballers =
        std::any_of(std::begin(rates) + 1, std::end(rates), [](int rate) { return rate != 0; });
    if (hasItems) event.Description = hasFootballers ? Mix : Item;
}

// Sets the buttons of a campaign: one for a single draw, and one for several draws. `master` is null if the
// campaign has no single draw.
void SetDraws(const GachaEventList::Reply& reply, const Campaign& campaign,
              const std::shared_ptr<Master>& master, GachaEventList& event) {
    constexpr int maxCount = GachaEventList::MaxMultiDrawCount;
    if (master) event.Single = MakeDraw(reply, *master);
    if (auto special = Find(reply.gacha_master_list, campaign.gacha_id_special)) {
        event.Dozen = MakeDraw(reply, *special);
        event.Dozen.DrawCount = maxCount;
        event.Dozen.BonusCount = special->lot_count - maxCount;  // the player gets the rest as a bonus
    } else if (!event.IsToll) {
        event.Dozen = MakeMultiDraw(event.Single);
    }
}

void SetTextsAndImages(const MessageGetGachaList::GachaListInfo& info, GachaEventList& event) {
    event.EventName = TextOf(info.name_tk);
    event.TopBanner = info.banner_url;
    event.UnderBanner = info.banner_path;
    event.PickUp = static_cast<GachaEventList::PickUpType>(info.pickup_type_1);
    event.PickUpID = info.pickup_1;
}

void SetPeriod(const Campaign& campaign, GachaEventList& event) {
    const auto start = MenuUtility::ConvertServerTimeToClientTime(campaign.start_dt);
    if (!start) return;
    const std::string format = TextOf("COMMON_DATETIME_MDHM");
    event.EventDate = start->ToString(format) + " ~ ";
    event.EventEndDate = MenuUtility::ConvertServerTimeToClientTime(campaign.end_dt);
    if (event.EventEndDate) event.EventDate += event.EventEndDate->ToString(format);
}

GachaEventList Make(const GachaEventList::Reply& reply, const Campaign& campaign) {
    GachaEventList event{.GachaId = campaign.id, .IsToll = campaign.gacha_type != 0};
    const auto master = Find(reply.gacha_master_list, campaign.id);
    if (master) ReadWeights(*master, event);
    SetDraws(reply, campaign, master, event);

    // The texts of a gacha draw take precedence over those of its campaign.
    const int infoID = master && master->gacha_info_id ? master->gacha_info_id : campaign.gacha_info_id;
    if (auto info = Find(reply.gacha_info_list, infoID)) SetTextsAndImages(*info, event);
    SetPeriod(campaign, event);
    return event;
}

}  // namespace

std::vector<GachaEventList> GachaEventList::CreateList(const Reply& reply, int tutorialID, bool isTutorial) {
    std::vector<GachaEventList> events;
    for (const auto& campaign : reply.gacha_campaign_list)
        if ((campaign->id == tutorialID) == isTutorial) events.push_back(Make(reply, *campaign));
    if (isTutorial)
        for (GachaEventList& event : events) event.Single = {};  // hides the button for a single draw
    return events;
}

bool GachaEventList::IsOver() const {
    return EventEndDate && !MenuUtility::IsRemainingTime(*EventEndDate, MenuUtility::CurrentTime());
}

int GachaEventList::GetOwnedAmount(int costID) {
    auto player = UserDataManager::Instance();
    if (costID == CostIcon::Coins) return player->GetCoinNum();
    if (costID == CostIcon::Cash) return player->GetCashNum();
    return player->GetItemNumByMasterItemID(costID);
}

}  // namespace game
