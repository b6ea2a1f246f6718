/*
 * Checks how server replies about gacha campaigns become prices, draw buttons, drop rates and
 * history rows. Campaign builds a reply with a single campaign and passes it through
 * GachaEventList::CreateList, so the tests look at the finished Single and Multi buttons rather
 * than at the messages. The selected price and the number of draws depend on the items in
 * UserDataManager, which the fixture's constructor fills before a test calls Campaign. The history
 * test needs no campaign and feeds its own reply to HistroyItemData::CreateList.
 */
#include "game/core/TextManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/recruit/DropRates.h"
#include "game/recruit/GachaHistroyDialog.h"
#include "tests/game/core/GameFixture.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

constexpr int coins = 1, ticket = 4, specialTicket = 4002, otherSpecialTicket = 4003;  // item IDs
constexpr int freeType = 0, premiumType = 1;                                           // values of gacha_type

// The player has 25 tickets, 5 special tickets and no coins.
class CampaignsTest : public GameFixture {
protected:
    struct Price {
        int item, amount;
    };

    CampaignsTest() {
        SetSampleTables();
        // The list is replaced as a whole, so an item without an entry, such as coins, counts as
        // not owned.
        player->AllUserItemList = {Clone(UserItem{.item_id = ticket, .num = 25}),
                                   Clone(UserItem{.item_id = specialTicket, .num = 5})};
    }

    // Creates a campaign with the ID 7. `prices` lists the alternative prices; the last one has the highest
    // priority. If `secondDrawCount` isn't 0, the campaign has a second button that draws this many
    // footballers.
    static GachaEventList Campaign(int type, const std::vector<Price>& prices, int secondDrawCount = 0) {
        GachaEventList::Reply reply;
        auto campaign = Clone(MessageGetGachaList::GachaCampaign{.id = 7, .gacha_type = type});
        reply.gacha_campaign_list = {campaign};
        // Both buttons use the cost group 1, so one list of prices serves the single draw and the
        // second button.
        reply.gacha_master_list = {Clone(MessageGetGachaList::GachaMaster{
            .id = 7, .cost_group_id = 1, .lot_count = 1, .prob_3 = 97, .prob_5 = 3})};
        if (secondDrawCount) {
            campaign->gacha_id_special = 8;
            reply.gacha_master_list.push_back(Clone(
                MessageGetGachaList::GachaMaster{.id = 8, .cost_group_id = 1, .lot_count = secondDrawCount}));
        }

        // The costs are added from the highest priority to the lowest, so taking the last entry of
        // the reply would give the wrong price. The cast to int matters for an empty list: an
        // unsigned size() - 1 would wrap around instead of giving -1, which ends the loop at once.
        for (int i = static_cast<int>(prices.size()) - 1; i >= 0; --i)
            reply.gacha_cost_list.push_back(Clone(MessageGetGachaList::GachaCostInfo{
                .cost_group_id = 1, .priority = i, .item_id = prices[i].item, .item_num = prices[i].amount}));
        return GachaEventList::CreateList(reply, 1, false).at(0);
    }

    // Initialized before the constructor's body runs, which already fills the player's items
    // through it.
    engine::Ptr<UserDataManager> player = UserDataManager::Instance();
};

TEST_F(CampaignsTest, SelectsTheAffordablePriceWithTheHighestPriority) {
    // If no price is affordable, the one with the highest priority is still selected: the player
    // has none of otherSpecialTicket and only 25 of the 99 tickets, and the result is the ticket,
    // which is last in the list.
    struct {
        const char* what;
        std::vector<Price> prices;
        int expectedItem;
    } cases[] = {
        {"only the first is affordable", {{ticket, 1}, {coins, 50}}, ticket},
        {"both are affordable, the second exactly", {{ticket, 1}, {specialTicket, 5}}, specialTicket},
        {"none is affordable", {{otherSpecialTicket, 1}, {ticket, 99}}, ticket},
        {"there are no prices", {}, 0},
    };

    for (const auto& c : cases)
        EXPECT_EQ(Campaign(premiumType, c.prices).Single.CostID, c.expectedItem) << c.what;
}

TEST_F(CampaignsTest, SecondButtonOfAPremiumCampaignHasAFixedNumberOfDraws) {
    // The 12 footballers are sold as one bundle, so PlayTimes stays 1, whereas a campaign of the
    // type freeType counts each draw as a play.
    const GachaEventList campaign = Campaign(premiumType, {{ticket, 1}}, 12);
    EXPECT_EQ(campaign.Multi.GachaId, 8);
    EXPECT_EQ(campaign.Multi.DrawCount, 10);
    EXPECT_EQ(campaign.Multi.BonusCount, 2);  // the rest of the 12 footballers
    EXPECT_EQ(campaign.Multi.PlayTimes, 1);

    EXPECT_EQ(Campaign(premiumType, {{ticket, 1}}).Multi.GachaId, 0) << "there is no second button";
}

TEST_F(CampaignsTest, SecondButtonDrawsAsOftenAsThePlayerCanPay) {
    // The number of draws is the stock divided by the price, rounded down and kept between 2 and
    // 10. With 25 tickets, a price of 4 gives 6 draws, a price of 1 gives 25 and is cut to 10, and
    // a price of 20 gives 1 and is raised to 2. A price of 0 can't be divided by and gives the
    // minimum.
    struct {
        Price price;
        int times;
    } cases[] = {
        {.price = {ticket, 4}, .times = 6},
        {.price = {ticket, 1}, .times = 10},        // the maximum, although the player can pay for 25
        {.price = {ticket, 20}, .times = 2},        // the minimum, although the player can pay for only one
        {.price = {specialTicket, 1}, .times = 2},  // special tickets always pay for two
        {.price = {ticket, 0}, .times = 2},
    };

    for (const auto& [price, times] : cases) {
        SCOPED_TRACE(testing::Message() << price.amount << " of item " << price.item);
        const GachaEventList::Draw draw = Campaign(freeType, {price}).Multi;
        EXPECT_EQ(draw.PlayTimes, times);
        EXPECT_EQ(draw.DrawCount, times);
        // The cost covers all draws even if the player can't pay it: two draws at 20 tickets cost
        // 40, but only 25 are in stock.
        EXPECT_EQ(draw.Cost, times * price.amount);
    }
}

TEST_F(CampaignsTest, DropRatesFollowFromTheWeights) {
    // Campaign sets only prob_3 and prob_5, so two rarities are left, and the one with more stars
    // comes first.
    const auto rarities = DropRates::SearchWeight(Campaign(premiumType, {}));
    ASSERT_EQ(rarities.size(), 2u);
    EXPECT_EQ(rarities[0].stars, 5);
    EXPECT_FLOAT_EQ(rarities[0].chance, 3);

    using Prize = MessageGetGachaDropInfo::GachaItemInfo;
    constexpr int item = 1, footballer = 2;  // values of obj_type
    // A weight only counts within its own rarity. The weights with five stars add up to 4, so
    // 10201 gets 3 * 2 / 4 = 1.5, and the only footballer with three stars gets the whole 97. The
    // prizes begin with three stars to show that RowsOf sorts them.
    const auto rows = DropRates::RowsOf(
        rarities, {Clone(Prize{.rarity = 3, .weight = 1, .obj_type = footballer, .obj_id = 10021}),
                   Clone(Prize{.rarity = 5, .weight = 1, .obj_type = footballer, .obj_id = 10061}),
                   Clone(Prize{.rarity = 5, .weight = 1, .obj_type = footballer, .obj_id = 10101}),
                   Clone(Prize{.rarity = 5, .weight = 2, .obj_type = footballer, .obj_id = 10201}),
                   Clone(Prize{.rarity = 2, .weight = 1, .obj_type = footballer, .obj_id = 10051}),
                   Clone(Prize{.rarity = 0, .weight = 1, .obj_type = item, .obj_id = 3001})});

    std::string listed;
    for (const auto& row : rows) listed += Format("{0} {1:f2}, ", row.FootballerID, row.Weight);
    // The three footballers with five stars share 3% in the ratio 2:1:1. The campaign has no prizes with two
    // stars, and no items.
    EXPECT_EQ(listed, "10201 1.50, 10061 0.75, 10101 0.75, 10021 97.00, ");
}

TEST_F(CampaignsTest, HistoryStartsWithTheLatestDraw) {
    using History = MessageGetUserGachaHistory;
    using enum History::ObjectType;
    // The title of a row is put together from these templates: the second one yields "11 draws",
    // and the first one puts it behind a space.
    TextManager::Instance().DicTexts = {{"COMMON_SPACE_ONE_TWO", "{0} {1}"},
                                        {"GACHA_HISTORY_CAMPAIGN_DISPLAY", "{0} draws"}};
    auto drawn = [](int id, History::ObjectType type, const char* date) {
        return Clone(History::UserGachaItemHistory{.gacha_id = 8,
                                                   .gacha_campaign_id = 7,
                                                   .rarity = 3,
                                                   .obj_type = type,
                                                   .obj_id = id,
                                                   .obj_count = 2,
                                                   .play_dt = date});
    };
    History::MessageReceiveData reply;
    // The history entries refer to this entry by their gacha_id 8, which is how a row gets its 11
    // draws.
    reply.gacha_list = {Clone(History::GachaData{.id = 8, .lot_count = 11})};
    // The first date has slashes, which come after hyphens in a comparison of characters, so
    // sorting the dates as plain text would wrongly make it the latest. The entry of the type None
    // gets no row, and the two draws of the same time stay in the order of the reply.
    reply.user_gacha_history_list = {
        drawn(10021, Footballer, "2026/01/02 10:00:00"), drawn(3001, Item, "2026-01-03 10:00:00"),
        drawn(5, None, "2026-01-04 10:00:00"), drawn(10061, Footballer, "2026-01-03 10:00:00")};

    std::string listed;
    for (const auto& row : HistroyItemData::CreateList(reply)) {
        // The day is at the same position in both date formats.
        listed += Format("rarity {0} on day {1}, ", row.Rarity, row.PlayDate.substr(8, 2));
        EXPECT_EQ(row.Count, 2);
        EXPECT_TRUE(row.GachaEventString.ends_with(" 11 draws"));
    }
    EXPECT_EQ(listed, "rarity -1 on day 03, rarity 3 on day 03, rarity 3 on day 02, ")
        << "items have the rarity -1";
}

}  // namespace
