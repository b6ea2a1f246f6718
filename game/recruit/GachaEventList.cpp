#include "game/recruit/GachaEventList.h"

#include <algorithm>
#include <numeric>

#include "game/cards/CostIcon.h"
#include "game/core/TextManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/MenuUtility.h"

namespace game {
namespace {

using CampaignRecord = MessageGetGachaList::GachaCampaign;
using Master = MessageGetGachaList::GachaMaster;
using GachaType = GameDefinition::Specification::GachaType;

constexpr int standardTicketID = 4;

// Returns null if there is no row with this ID.
template <class Row>
std::shared_ptr<Row> Find(const List<Row>& rows, int id) {
    auto found = std::ranges::find(rows, id, [](const auto& row) { return row->id; });
    return id == 0 || found == rows.end() ? nullptr : *found;
}

// Selects the price with the highest `priority` among those that the player can afford, or among all prices
// if they can't afford any.
void SetGachaCostInfo(const GachaEventList::Reply& reply, int costGroupID, GachaEventList::Draw& draw) {
    std::vector<std::shared_ptr<MessageGetGachaList::GachaCostInfo>> prices;
    std::ranges::copy_if(reply.gacha_cost_list, std::back_inserter(prices),
                         [costGroupID](const auto& price) { return price->cost_group_id == costGroupID; });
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

// Converts the relative drop rates to percentages.
GachaEventList::Rates PercentagesOf(const Master& master) {
    const int dropRates[] = {master.prob_item, master.prob_1, master.prob_2, master.prob_3, master.prob_4,
                             master.prob_5,    master.prob_6, master.prob_7, master.prob_8, master.prob_9};
    const auto sum = static_cast<float>(std::accumulate(std::begin(dropRates), std::end(dropRates), 0));
    GachaEventList::Rates percentages{};
    for (std::size_t i = 0; i < percentages.size(); ++i)
        percentages[i] = dropRates[i] ? static_cast<float>(dropRates[i]) / sum * 100 : 0;
    return percentages;
}

// Returns which kinds of prizes there are. The first of the `rates` is for items.
GachaEventList::DescriptionType DescriptionFor(const GachaEventList::Rates& rates) {
    using enum GachaEventList::DescriptionType;
    const bool hasItems = rates.front() != 0;
    const bool hasFootballers =
        std::any_of(rates.begin() + 1, rates.end(), [](float rate) { return rate != 0; });
    if (!hasItems) return Footballer;
    return hasFootballers ? Mix : Item;
}

// Sets the buttons of a campaign: one for a single draw, and one for several draws. `master` is null if the
// campaign has no single draw.
void SetDraws(const GachaEventList::Reply& reply, const CampaignRecord& record,
              const std::shared_ptr<Master>& master, GachaEventList& campaign) {
    constexpr int maxCount = GachaEventList::MaxMultiDrawCount;
    if (master) campaign.Single = MakeDraw(reply, *master);
    if (auto special = Find(reply.gacha_master_list, record.gacha_id_special)) {
        campaign.Multi = MakeDraw(reply, *special);
        campaign.Multi.DrawCount = maxCount;
        campaign.Multi.BonusCount = special->lot_count - maxCount;  // the player gets the rest as a bonus
    } else if (!campaign.IsPremium) {
        campaign.Multi = MakeMultiDraw(campaign.Single);
    }
}

void SetTextsAndImages(const MessageGetGachaList::GachaListInfo& info, GachaEventList& campaign) {
    campaign.EventName = TextOf(info.name_tk);
    campaign.TopBanner = info.banner_url;
    campaign.UnderBanner = info.banner_path;
    campaign.PickUp = static_cast<GachaEventList::PickUpType>(info.pickup_type_1);
    campaign.PickUpID = info.pickup_1;
}

void SetPeriod(const CampaignRecord& record, GachaEventList& campaign) {
    const auto start = MenuUtility::ConvertServerTimeToClientTime(record.start_dt);
    if (!start) return;
    const std::string format = TextOf("COMMON_DATETIME_MDHM");
    campaign.EventDate = start->ToString(format) + " ~ ";
    campaign.EventEndDate = MenuUtility::ConvertServerTimeToClientTime(record.end_dt);
    if (campaign.EventEndDate) campaign.EventDate += campaign.EventEndDate->ToString(format);
}

GachaEventList MakeCampaign(const GachaEventList::Reply& reply, const CampaignRecord& record) {
    GachaEventList campaign{.GachaId = record.id,
                            .IsPremium = record.gacha_type != static_cast<int>(GachaType::Free)};
    const auto master = Find(reply.gacha_master_list, record.id);
    if (master) {
        campaign.Weights = PercentagesOf(*master);
        campaign.Description = DescriptionFor(campaign.Weights);
    }
    SetDraws(reply, record, master, campaign);

    // The texts of a gacha draw take precedence over those of its campaign.
    const int infoID = master && master->gacha_info_id ? master->gacha_info_id : record.gacha_info_id;
    if (auto info = Find(reply.gacha_info_list, infoID)) SetTextsAndImages(*info, campaign);
    SetPeriod(record, campaign);
    return campaign;
}

}  // namespace

std::vector<GachaEventList> GachaEventList::CreateList(const Reply& reply, int tutorialID, bool isTutorial) {
    std::vector<GachaEventList> campaigns;
    for (const auto& record : reply.gacha_campaign_list) {
        const bool isForTutorial = record->id == tutorialID;
        if (isForTutorial == isTutorial) campaigns.push_back(MakeCampaign(reply, *record));
    }
    if (isTutorial)
        for (GachaEventList& campaign : campaigns)
            campaign.Single = {};  // hides the button for a single draw
    return campaigns;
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
