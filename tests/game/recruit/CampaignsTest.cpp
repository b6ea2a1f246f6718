#include "game/net/club/UserDataManager.h"
#include "game/recruit/DropRates.h"
#include "game/recruit/GachaHistroyDialog.h"
#include "tests/game/core/GameFixture.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

template <class T>
auto Row(T row) {
    return std::make_shared<T>(std::move(row));
}

class CampaignsTest : public GameFixture {
protected:
    CampaignsTest() {
        SetSampleTables();
        player->AllUserItemList = {Row(UserItem{.item_id = 4, .num = 25}),
                                   Row(UserItem{.item_id = 4002, .num = 5})};
    }

    // Creates a campaign with the ID 7. `prices` lists the alternative prices as pairs of an item ID and an
    // amount; the last one has the highest priority. If `secondDrawCount` isn't 0, the campaign has a second
    // button that draws this many footballers.
    GachaEventList Campaign(int type, std::vector<std::pair<int, int>> prices, int secondDrawCount = 0) {
        GachaEventList::Reply reply;
        auto campaign = Row(MessageGetGachaList::GachaCampaign{.id = 7, .gacha_type = type});
        reply.gacha_master_list = {Row(MessageGetGachaList::GachaMaster{
            .id = 7, .cost_group_id = 1, .lot_count = 1, .prob_3 = 97, .prob_5 = 3})};
        if (secondDrawCount) {
            campaign->gacha_id_special = 8;
            reply.gacha_master_list.push_back(Row(
                MessageGetGachaList::GachaMaster{.id = 8, .cost_group_id = 1, .lot_count = secondDrawCount}));
        }
        reply.gacha_campaign_list = {campaign};
        for (int i = static_cast<int>(prices.size()) - 1; i >= 0; --i)
            reply.gacha_cost_list.push_back(
                Row(MessageGetGachaList::GachaCostInfo{.cost_group_id = 1,
                                                       .priority = i,
                                                       .item_id = prices[i].first,
                                                       .item_num = prices[i].second}));
        return GachaEventList::CreateList(reply, 1, false).at(0);
    }

    engine::Ptr<UserDataManager> player = UserDataManager::Instance();
};

TEST_F(CampaignsTest, SelectsTheAffordablePriceWithTheHighestPriority) {
    struct {
        std::vector<std::pair<int, int>> prices;
        int expectedItem;
    } cases[] = {{{{4, 1}, {1, 50}}, 4}, {{{4, 1}, {4002, 1}}, 4002}, {{{4003, 1}, {4, 99}}, 4}, {{}, 0}};
    for (const auto& c : cases) EXPECT_EQ(Campaign(1, c.prices).Single.CostID, c.expectedItem);
}

TEST_F(CampaignsTest, SecondButtonDrawsAsOftenAsThePlayerCanPay) {
    const GachaEventList special = Campaign(1, {{4, 1}}, 12);
    EXPECT_EQ(special.Multi.GachaId, 8);
    EXPECT_EQ(special.Multi.DrawCount, 10);
    EXPECT_EQ(special.Multi.BonusCount, 2);
    EXPECT_EQ(special.Multi.PlayTimes, 1);
    EXPECT_EQ(Campaign(1, {{4, 1}}).Multi.GachaId, 0) << "there is no second button";

    struct {
        int item, price, times;
    } cases[] = {{4, 4, 6}, {4, 1, 10}, {4, 20, 2}, {4002, 1, 2}, {4, 0, 2}};
    for (const auto& c : cases) {
        const GachaEventList::Draw draw = Campaign(0, {{c.item, c.price}}).Multi;
        EXPECT_EQ(draw.PlayTimes, c.times) << c.price;
        EXPECT_EQ(draw.DrawCount, c.times);
        EXPECT_EQ(draw.Cost, c.times * c.price);
    }
}

TEST_F(CampaignsTest, DropRatesFollowFromTheWeights) {
    const auto rarities = DropRates::SearchWeight(Campaign(1, {}));
    ASSERT_EQ(rarities.size(), 2u);
    EXPECT_EQ(rarities[0].stars, 5);
    EXPECT_FLOAT_EQ(rarities[0].chance, 3);
    auto prize = [](int type, int id, int rarity, int weight) {
        return Row(MessageGetGachaDropInfo::GachaItemInfo{
            .rarity = rarity, .weight = weight, .obj_type = type, .obj_id = id});
    };
    const auto rows =
        DropRates::RowsOf(rarities, {prize(2, 10021, 3, 1), prize(2, 10061, 5, 1), prize(2, 10101, 5, 1),
                                     prize(2, 10201, 5, 2), prize(2, 10051, 2, 1), prize(1, 3001, 0, 1)});
    std::string listed;
    for (const auto& row : rows) listed += Format("{0} {1:f2}, ", row.FootballerID, row.Weight);
    EXPECT_EQ(listed, "10201 1.50, 10061 0.75, 10101 0.75, 10021 97.00, ");
}

TEST_F(CampaignsTest, HistoryStartsWithTheLatestDraw) {
    using History = MessageGetUserGachaHistory;
    auto drawn = [](int id, History::ObjectType type, const char* date) {
        return Row(History::UserGachaItemHistory{.gacha_id = 8,
                                                 .gacha_campaign_id = 7,
                                                 .rarity = 3,
                                                 .obj_type = type,
                                                 .obj_id = id,
                                                 .play_dt = date});
    };
    using enum History::ObjectType;
    History::MessageReceiveData reply;
    reply.user_gacha_history_list = {
        drawn(10021, Footballer, "2026-01-02 10:00:00"), drawn(3001, Item, "2026-01-03 10:00:00"),
        drawn(5, None, "2026-01-04 10:00:00"), drawn(10061, Footballer, "2026-01-03 10:00:00")};
    reply.gacha_list = {Row(History::GachaData{.id = 8, .lot_count = 11})};
    std::string listed;
    for (const auto& row : HistroyItemData::CreateList(reply))
        listed += std::to_string(row.Rarity) + row.PlayDate.substr(8, 2) + " ";
    EXPECT_EQ(listed, "-103 303 302 ");
}

}  // namespace
