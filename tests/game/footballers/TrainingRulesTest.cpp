/*
 * Checks the rules around a footballer's growth: what materials are worth, how gauges rise, what
 * training costs, which footballers a list offers, which warnings appear, and how ability points
 * and equipment are proposed. The fixture fills small master tables, and Make turns a short State
 * into a UserFootballer, so the expected numbers can be worked out from the rows given here. The
 * request test uses the fixture GameServer instead and looks at the body that was sent. The
 * equipment test sets its own tables.
 */
#include "game/footballers/training/TrainingRules.h"

#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "game/core/TextManager.h"
#include "game/footballers/UserFootballerRequests.h"
#include "game/footballers/WarningConfirmDialog.h"
#include "game/footballers/detail/EquipmentOrder.h"
#include "game/footballers/detail/PointAllocation.h"
#include "game/footballers/roster/SellFootballerDialogs.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/net/GameServer.h"

using namespace game;

namespace {

// Provides the master tables and builds footballers from them. Compared with card 10, the usual
// base, card 13 has the same position and attribute, card 11 only the same attribute, and card 12
// neither. Cards 12 and 13 have the higher rarity.
class TrainingRulesTest : public testing::Test {
protected:
    TrainingRulesTest() {
        // Both bonuses are percentages that are added up before they are applied: a material with
        // the same position and attribute counts 100 + 20 + 30 = 150 %.
        SetTable("m_config", R"([{Id: 1, ConfigKey: "REINFORCE_RATIO_SAME_POSITION", Value: "20"},
                                 {Id: 2, ConfigKey: "REINFORCE_RATIO_SAME_ATTRIBUTE", Value: "30"}])");
        SetTable("m_footballer_ability", "[{Id: 1, BasePosition: 1}, {Id: 3, BasePosition: 3}]");
        // For rarity 3, the level cap is 3 at first, 4 after one limit break and 5 after two. The
        // star values are totals and not steps: the second limit break is reached at 30 stars, 20
        // after the first.
        SetTable("m_footballer_rarity", R"([
            {Id: 3, LevelGroupId: 1, StarNum: 3, BaseSellingPrice: 100,
             LimitBreak0Level: 3, LimitBreak1Level: 4, LimitBreak2Level: 5, LimitBreak5Level: 5,
             LimitBreak1Star: 10, LimitBreak2Star: 30, LimitBreak3Star: 60, LimitBreak4Star: 100,
             LimitBreak5Star: 150, LimitBreak1Cost: 500, LimitBreak2Cost: 800},
            {Id: 5, LevelGroupId: 1, StarNum: 5, BaseSellingPrice: 900}])");
        // ExpRequire is the total experience at which a level begins. ExpRatio is the bonus in
        // percent for a material of that level, and ComposeGamePoint the price of training a
        // footballer of that level.
        SetTable("m_footballer_level", R"([
            {Id: 1, GroupId: 1, Level: 1, ExpRequire: 0, ExpRatio: 0, ComposeGamePoint: 40},
            {Id: 2, GroupId: 1, Level: 2, ExpRequire: 100, ExpRatio: 50, ComposeGamePoint: 60},
            {Id: 3, GroupId: 1, Level: 3, ExpRequire: 250, ExpRatio: 75, ComposeGamePoint: 90},
            {Id: 4, GroupId: 1, Level: 4, ExpRequire: 450, ExpRatio: 100, ComposeGamePoint: 130},
            {Id: 5, GroupId: 1, Level: 5, ExpRequire: 700, ExpRatio: 125, ComposeGamePoint: 180}])");
        SetTable("m_footballer", R"([
            {Id: 10, AbilityId: 1, RarityId: 3, AttributeType: 1, BaseExp: 100},
            {Id: 11, PersonId: 2, AbilityId: 3, RarityId: 3, AttributeType: 1, BaseExp: 100},
            {Id: 12, PersonId: 3, AbilityId: 3, RarityId: 5, AttributeType: 2, BaseExp: 33},
            {Id: 13, AbilityId: 1, RarityId: 5, AttributeType: 1, BaseExp: 0}])");
    }
    ~TrainingRulesTest() { engine::World::Clear(); }

    // The defaults describe a new footballer with card 10, so the cases below name only what
    // differs from it.
    struct State {
        int card = 10, level = 1, exp = 0, breaks = 0, stars = 0;
    };
    static std::shared_ptr<UserFootballer> Make(State state) {
        UserFootballer footballer{.footballer_id = state.card, .level = state.level, .exp = state.exp};
        footballer.limit_break_num = state.breaks;
        footballer.star_num = state.stars;
        return Clone(footballer);
    }
};

TEST_F(TrainingRulesTest, ExperiencePointsAndPriceOfAMaterial) {
    // The points are those of the card's rarity plus half of its stars. The price is that of the rarity plus
    // 10 for each level.
    struct {
        State material;
        float experience;
        int points, price;
        const char* why;
    } cases[] = {
        {.material = {.card = 10, .level = 2, .stars = 7},
         .experience = 225,
         .points = 6,
         .price = 120,
         .why = "100 + 50 % for the level, then 150 % for the same position and attribute"},
        {.material = {.card = 11, .level = 3, .stars = 0},
         .experience = 227,
         .points = 3,
         .price = 130,
         .why = "100 + 75 % for the level, then 130 % for the same attribute: 227.5, rounded down"},
        {.material = {.card = 12, .level = 2, .stars = 1},
         .experience = 49,
         .points = 5,
         .price = 920,
         .why = "33 + 50 % for the level; no bonus, because position and attribute differ"},
        {.material = {.card = 13, .level = 5, .stars = 9},
         .experience = 0,
         .points = 9,
         .price = 950,
         .why = "a card with a BaseExp of 0 gives no experience"},
    };
    const auto base = Make({.card = 10});
    TrainingRules::Footballers all;
    // Checks the materials one by one and collects them, because the sums below depend on where
    // the rounding happens.
    for (const auto& c : cases) {
        const auto material = Make(c.material);
        all.push_back(material);
        EXPECT_EQ(TrainingRules::GetAcquisitionEXPValue(*base, {material}), c.experience) << c.why;
        EXPECT_EQ(TrainingRules::GetAcquisitionPtsValue({material}), c.points) << c.why;
        EXPECT_EQ(SellFootballerInformation::GetSellPrice(*material), c.price) << c.why;
    }

    // Experience is rounded down for each footballer too: 225 + 227.5 + 49.5 would be 502.
    EXPECT_EQ(TrainingRules::GetAcquisitionEXPValue(*base, all), 501);  // 225 + 227 + 49
    // The rarities give 3 + 3 + 5 + 5 = 16 points and the stars 3 + 0 + 0 + 4 = 7. Half of all 17
    // stars together would give 8, and so 24 points.
    EXPECT_EQ(TrainingRules::GetAcquisitionPtsValue(all), 23)
        << "half a star is rounded down for each footballer, not for the sum";
}

// Returns the fields of a gauge for comparison.
auto FieldsOf(const TrainingRules::Gauge& gauge) {
    return std::tuple(gauge.level, gauge.low, gauge.high, gauge.gainStart, gauge.value,
                      gauge.hasLevelIncreased);
}

TEST_F(TrainingRulesTest, GaugesRiseUpToTheCap) {
    struct Case {
        State base;
        int gained;
        // The bar reaches from low to high, and the newly gained part from gainStart to value. If
        // a higher level is reached, the bar is that of the new level and the gain starts at its
        // low end, because the older part belongs to the previous bar. At the last limit break
        // there is no next bar, so the gain still starts at the old value.
        TrainingRules::Gauge gauge;  // level, low, high, gainStart, value, hasLevelIncreased
        const char* why;
    };
    // 40 + 60 reaches the 100 of level 2, so the bar changes to 100 to 250. With 9999, the value
    // stops at the 250 of level 3. No higher level is allowed there, so the bar that leads up to
    // the cap is shown full. A footballer who is already at the cap gets a bar without any width:
    // both ends are 250.
    const Case trainings[] = {
        {{.exp = 40}, 59, {1, 0, 100, 40, 99, false}, "one point is missing for the next level"},
        {{.exp = 40}, 60, {2, 100, 250, 100, 100, true}, "exactly enough for the next level"},
        {{.exp = 40}, 9999, {3, 100, 250, 100, 250, true}, "stops at the level cap"},
        {{.level = 3, .exp = 250}, 100, {3, 250, 250, 250, 250, false}, "already at the level cap"},
        // The first limit break has raised the level cap.
        {{.level = 3, .exp = 300, .breaks = 1}, 100, {3, 250, 450, 300, 400, false}, "below the new cap"},
    };
    for (const Case& c : trainings) {
        const auto gauge = TrainingRules::EnhancementGauge(*Make(c.base), static_cast<float>(c.gained));
        EXPECT_EQ(FieldsOf(gauge), FieldsOf(c.gauge)) << c.why;
    }

    // The level in these gauges is the level cap that the limit breaks allow, not the level of the
    // footballer. 4 + 6 stars complete the first limit break, which raises the cap from 3 to 4,
    // and the bar then leads from 10 to 30. 120 + 99 stars are cut to the 150 of the fifth.
    const Case limitBreaks[] = {
        {{.stars = 4}, 5, {3, 0, 10, 4, 9, false}, "one point is missing for the first limit break"},
        {{.stars = 4}, 6, {4, 10, 30, 10, 10, true}, "exactly enough for the first limit break"},
        {{.breaks = 1, .stars = 12}, 20, {5, 30, 60, 30, 32, true}, "enough for the second limit break"},
        {{.breaks = 4, .stars = 120}, 99, {5, 100, 150, 120, 150, true}, "stops at the last limit break"},
    };
    for (const Case& c : limitBreaks) {
        const auto gauge = TrainingRules::LimitBreakGauge(*Make(c.base), c.gained);
        EXPECT_EQ(FieldsOf(gauge), FieldsOf(c.gauge)) << c.why;
    }
}

// The price depends only on the state of the base, not on the materials. Enhancement takes it from
// the row of the current level, so a footballer at the cap still has a price of 90. A limit break
// takes the cost of the next one, and after the fifth both price and remainder are 0. The
// remainder is counted from the points already collected: 250 - 130 = 120 and 30 - 12 = 18.
TEST_F(TrainingRulesTest, CostAndRemainingExperience) {
    struct {
        State base;
        bool isEnhancement;
        int price, remaining;
    } cases[] = {
        // Level 3 requires 250 experience and is the level cap.
        {.base = {.level = 2, .exp = 130}, .isEnhancement = true, .price = 60, .remaining = 120},
        {.base = {.level = 3, .exp = 250}, .isEnhancement = true, .price = 90, .remaining = 0},
        // The first limit break requires 10 points, the second 30. The fifth is the last.
        {.base = {.stars = 4}, .isEnhancement = false, .price = 500, .remaining = 6},
        {.base = {.breaks = 1, .stars = 12}, .isEnhancement = false, .price = 800, .remaining = 18},
        {.base = {.breaks = 5, .stars = 150}, .isEnhancement = false, .price = 0, .remaining = 0},
    };
    for (const auto& c : cases) {
        // The prices differ in all cases, so they can name the case that failed.
        SCOPED_TRACE("price " + std::to_string(c.price));
        const auto base = Make(c.base);
        EXPECT_EQ(TrainingRules::GetPrice(*base, c.isEnhancement), c.price);
        EXPECT_EQ(TrainingRules::GetRemaining(*base, c.isEnhancement), c.remaining);
    }
}

// Footballer 6 is being traded and appears in no list. The base (1), the locked footballer (2) and
// the squad member (3) can't be used as materials, but may be bases. Number 4 stays in both
// material lists although it is already selected. Number 5 is another person, so it can serve for
// enhancement but not for limit breaks. Number 8 has had all five limit breaks and is no longer a
// base for another one.
TEST_F(TrainingRulesTest, EachListOffersOnlySuitableFootballers) {
    constexpr int otherPerson = 12;
    const State states[] = {{}, {}, {}, {}, {.card = otherPerson}, {}, {.level = 3}, {.breaks = 5}};
    List<UserFootballer> owned;
    for (const State& state : states) {
        owned.push_back(Make(state));
        // Ids start at 1, so the footballer with id 2 is owned[1].
        owned.back()->id = static_cast<int>(owned.size());
    }
    owned[1]->lock_flag = UserFootballer::LockFlag::On;
    owned[5]->trade_stat = UserFootballer::TradeFlag::Trading;
    // The materials and squad members are given as ids and not as positions in the list.
    const TrainingRules::Selection selection{.base = owned[0], .materials = {4}, .squadMembers = {3}};

    using enum ListSetBase::ListNodeType;
    for (auto [list, expected] : {std::pair(TrainingEnhancementBase, "12348"),  // 7 is at the level cap
                                  {TrainingEnhancementMaterial, "4578"},
                                  {TrainingLimitBreakBase, "1237"},
                                  {TrainingLimitBreakMaterial, "478"}}) {
        std::string ids;
        for (const auto& footballer : TrainingRules::ExtractionList(list, owned, selection))
            ids += std::to_string(footballer->id);
        EXPECT_EQ(ids, expected) << "list " << static_cast<int>(list);
    }
}

TEST_F(TrainingRulesTest, ValuableFootballersCauseWarnings) {
    TextManager::Instance().AddLocalTexts("KEY,text");  // keys that have no text are returned unchanged
    // 2 is the PersonId of card 11, so that card counts as the same footballer. One limit break is
    // enough for a warning.
    constexpr int minLimitBreaks = 1, person = 2;
    struct {
        State footballer;
        const char* textKey;
    } cases[] = {
        {.footballer = {}, .textKey = ""},
        {.footballer = {.card = 13}, .textKey = "TRAINING_WARNING_HIGHT_RARITY_FOOTBALLER"},
        {.footballer = {.level = 2}, .textKey = "TRAINING_WARNING_ENHANCED_FOOTBALLER"},
        {.footballer = {.breaks = 1}, .textKey = "TRAINING_WARNING_LIMIT_BREAK_FOOTBALLER"},
        {.footballer = {.card = 11}, .textKey = "TRAINING_WARNING_SAME_FOOTBALLER"},
    };
    for (const auto& c : cases) {
        // The first material is a new footballer that causes no warning, so the text must come
        // from the second. This also shows that the check doesn't stop at the first material.
        const std::string warnings = WarningConfirmDialog::CheckMaterialWarning(
            {Make({}), Make(c.footballer)}, minLimitBreaks, person);
        // A warning ends with a line break, but without any warnings the text is completely empty.
        EXPECT_EQ(warnings, *c.textKey ? TextOf(c.textKey) + "\n" : "");
    }
}

using UserFootballerRequestsTest = GameServer;

TEST_F(UserFootballerRequestsTest, PointsAreSentUnderTheNamesOfTheirAbilities) {
    Answer(Reply(0, R"(,"user_footballer":null)"));

    // The values 1 to 13 show which position ends up under which name.
    Finish(UserFootballerRequests::RequestAssignAbilityPointsAPI(
        7, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13}));

    // fed_point isn't among the thirteen values and is sent as 0. It stands between the eighth and
    // the ninth value, so a mistake there would shift the names of those that follow.
    EXPECT_EQ(requests.back().body,
              R"({"user_footballer_id":7,"assign_parameters":{"pas_point":1,"dri_point":2,"sho_point":3,)"
              R"("cut_point":4,"tkl_point":5,"blk_point":6,"sav_point":7,"rsh_point":8,"fed_point":0,)"
              R"("sep_point":9,"vsn_point":10,"men_point":11,"jdg_point":12,"rea_point":13}})");
}

TEST_F(TrainingRulesTest, RecommendedPointsFollowTheGrowthOfTheAbilities) {
    // The first argument of Recommend selects a goalkeeper. Such a player gets points only at the
    // positions 6, 7, 8, 11 and 12, even though the other abilities grow faster here. Their rates
    // 5, 1, 1, 1 and 1 would give 5.6 and four times 1.1 of ten points. In whole numbers this
    // becomes 6 and 1, which uses up exactly 10.
    const std::vector<int> growth{9, 9, 9, 9, 9, 9, 5, 1, 1, 9, 9, 1, 1};
    const PointAllocation::Values tenPoints{0, 0, 0, 0, 0, 0, 6, 1, 1, 0, 0, 1, 1};
    EXPECT_EQ(PointAllocation::Recommend(true, growth, {}, {}, 10), tenPoints);

    // The ability "saving" has the highest growth rate, but is almost at its maximum of 999. The goalkeeper's
    // other abilities must receive the remaining points.
    const PointAllocation::Values before{0, 0, 0, 0, 0, 0, 990};
    // The result holds the new values and not the added points: saving takes 9 points from 990 to
    // 999, and the remaining 36 are shared equally by the four others.
    const PointAllocation::Values after{0, 0, 0, 0, 0, 0, 999, 9, 9, 0, 0, 9, 9};  // 5 * 9 = 45 points
    EXPECT_EQ(PointAllocation::Recommend(true, growth, {}, before, 45), after);
}

// Items 1 to 3 have the same total bonus for outfield players. Item 4 is a pair of gloves.
TEST(EquipmentOrder, TheMostSuitableEquipmentFollowsTheDefault) {
    // Item 5 is the default pair of shoes. It has no bonus, but still comes first for all four
    // positions. Item 6, the default pair of gloves, isn't among the sorted items.
    SetTable("m_config", R"([{Id: 1, ConfigKey: "EQUIPMENT_DEFAULT_SHOES_ITEM_ID", Value: "5"},
                             {Id: 2, ConfigKey: "EQUIPMENT_DEFAULT_GLOBE_ITEM_ID", Value: "6"}])");
    SetTable("m_item", R"([{Id: 1, ItemParam1: 1}, {Id: 2, ItemParam1: 2}, {Id: 3, ItemParam1: 3},
                           {Id: 4, ItemParam1: 4}, {Id: 5, ItemParam1: 5}])");
    SetTable("m_equipment", R"([{Id: 1, AdjustSho: 6, AdjustPas: 2, AdjustCut: 1},
                                {Id: 2, AdjustSho: 1, AdjustPas: 6, AdjustCut: 2},
                                {Id: 3, AdjustSho: 2, AdjustPas: 1, AdjustCut: 6},
                                {Id: 4, AdjustSav: 3}, {Id: 5}])");
    EquipmentOrder::Items items;
    for (int id : {1, 2, 3, 4, 5}) items.push_back(Clone(UserItem{.item_id = id}));

    using enum FootballerPositionType;
    // The order after the default follows the bonus that matters for the position. For Fw it is
    // AdjustSho with 6, 2 and 1 for the items 1, 3 and 2; for Mf it is AdjustPas and for Df
    // AdjustCut. The gloves have none of these and come last. For Gk they come directly after the
    // default, and the items 1 to 3, which don't help a goalkeeper, keep their order.
    for (auto [position, expected] : {std::pair(Fw, "51324"), {Mf, "52134"}, {Df, "53214"}, {Gk, "54123"}}) {
        std::string ids;
        for (const auto& item : EquipmentOrder::SortListContents(items, position))
            ids += std::to_string(item->item_id);
        EXPECT_EQ(ids, expected) << EnumName(position);
    }
}

}  // namespace
