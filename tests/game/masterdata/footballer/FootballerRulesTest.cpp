/*
 * Checks the rules that combine the master tables of footballers: limit breaks, levels, abilities,
 * names, skills, stamina and condition. Each test loads small tables with SetTable and calls the
 * static lookups, which read them from the shared DatabaseManager. Many rows are out of order or
 * leave out columns on purpose, so that sorting and default values are tested too. The fixture
 * clears the world after each test, so the next one starts without these tables.
 */
#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerPrmupDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/footballer/FootballerStaminaDatabase.h"
#include "game/masterdata/footballer/FootballerVitalDatabase.h"
#include "game/net/club/UserFootballerManager.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;
using enum FootballerAbilityType;

namespace {

class FootballerRules : public testing::Test {
protected:
    ~FootballerRules() { engine::World::Clear(); }
};

TEST_F(FootballerRules, LimitBreaksDependOnTheTotalNumberOfPoints) {
    // The Star columns hold running totals, not the points between two limit breaks: the second
    // needs 30 points altogether, 20 more than the first.
    SetTable("m_footballer_rarity", R"([{Id: 3,
        LimitBreak0Level: 20, LimitBreak1Level: 30, LimitBreak2Level: 40, LimitBreak3Level: 50, LimitBreak4Level: 60,
        LimitBreak5Level: 70, LimitBreak1Star: 10, LimitBreak2Star: 30, LimitBreak3Star: 60, LimitBreak4Star: 100,
        LimitBreak5Star: 150, LimitBreak1Cost: 100, LimitBreak5Cost: 500}])");

    struct {
        int points, levelCap, pointsForNext, pointsForCurrent;
    } totals[] = {{-3, 20, 10, 0},     {0, 20, 10, 0},      {9, 20, 10, 0},
                  {10, 30, 30, 10},    {29, 30, 30, 10},    {30, 40, 60, 30},
                  {149, 60, 150, 100}, {150, 70, 150, 150}, {500, 70, 150, 150}};
    // With 29 points, the first limit break (10) is reached but not the second (30): the level cap
    // is 30, the next total 30 and the current one 10. From 150 points on, nothing is left to
    // reach, so the next total stays at 150.
    for (auto [points, levelCap, pointsForNext, pointsForCurrent] : totals) {
        EXPECT_EQ(FootballerRarityDatabase::GetLimitBreakLevel(3, points), levelCap) << points;
        EXPECT_EQ(FootballerRarityDatabase::GetLimitBreakNextPts(3, points), pointsForNext) << points;
        EXPECT_EQ(FootballerRarityDatabase::GetBeforeLimitBreakPts(3, points), pointsForCurrent) << points;
    }

    struct {
        int completed, levelCap, nextLevelCap, points, nextPoints, cost;
    } counts[] = {{-1, -1, -1, 0, -1, -1},
                  {0, 20, 30, 0, 10, 100},
                  {4, 60, 70, 100, 150, 500},
                  {5, 70, 70, 150, 150, -1},
                  {6, 70, -1, 150, -1, -1}};
    // These methods take the number of completed limit breaks instead of points. After four, the
    // cap is 60, the next 70, and the fifth costs 500. After five, the next cap and total repeat
    // the last ones, and just the cost is -1. A number outside 0 to 5 gives -1 for the next
    // values.
    for (auto [completed, levelCap, nextLevelCap, points, nextPoints, cost] : counts) {
        EXPECT_EQ(FootballerRarityDatabase::GetCurrentLimitBreakLevel(3, completed), levelCap) << completed;
        EXPECT_EQ(FootballerRarityDatabase::GetNextLimitBreakLevel(3, completed), nextLevelCap) << completed;
        EXPECT_EQ(FootballerRarityDatabase::GetCurrentLimitBreakPts(3, completed), points) << completed;
        EXPECT_EQ(FootballerRarityDatabase::GetLimitBreakPts(3, completed), nextPoints) << completed;
        EXPECT_EQ(FootballerRarityDatabase::GetLimitBreakCost(3, completed), cost) << completed;
    }
}

TEST_F(FootballerRules, LevelsAreSortedAndDetermineTheExperienceBar) {
    // The cap falls from 40 to 2 with the first limit break, so that the same level can be tested
    // below and at its cap.
    SetTable("m_footballer_rarity", "[{Id: 1, LevelGroupId: 3, LimitBreak0Level: 40, LimitBreak1Level: 2}]");
    SetTable("m_footballer_level", R"([
        {Id: 1, GroupId: 3, Level: 3, ExpRequire: 250}, {Id: 2, GroupId: 3, Level: 1},
        {Id: 3, GroupId: 3, Level: 2, ExpRequire: 100}, {Id: 4, GroupId: 3, Level: 4, ExpRequire: 250},
        {Id: 5, GroupId: 4, Level: 9}])");

    const auto levels = FootballerLevelDatabase::GetLevelDatas(3);
    ASSERT_EQ(levels.size(), 4u);
    // The row with Id 2 comes first, because the rows are sorted by level and not by Id. Level 9
    // belongs to group 4 and is left out.
    EXPECT_EQ(levels.front().Level, 1);
    EXPECT_EQ(FootballerLevelDatabase::GetMaxLevel(3), 4);
    // A group without rows has the maximum level 1, not 0.
    EXPECT_EQ(FootballerLevelDatabase::GetMaxLevel(5), 1);

    // The levels are found through the rarity: row 1 of m_footballer_rarity names level group 3.
    const auto infoOf = [](int level, int limitBreaks, int exp) {
        constexpr int rarity = 1;
        return FootballerLevelDatabase::GetLevelInfo(level, rarity, limitBreaks, exp);
    };
    const auto info = infoOf(2, 0, 160);
    EXPECT_EQ(info.exp, "60 / 150");  // 160 - 100 of 250 - 100
    EXPECT_FLOAT_EQ(info.fill, 0.4f);
    EXPECT_FALSE(info.isMax);
    EXPECT_EQ(infoOf(1, 0, 40).exp, "40 / 100");
    EXPECT_TRUE(infoOf(2, 1, 160).isMax) << "the first limit break has lowered the level cap to 2";

    // Levels 3 and 4 have no progress to display: both require the same experience, and there is no level 5.
    for (int level : {3, 4}) {
        // The cap without limit breaks is 40, so isMax stays false even at level 4, the last one
        // with a row.
        const auto fullInfo = infoOf(level, 0, 260);
        EXPECT_EQ(fullInfo.exp, "0/0") << level;
        EXPECT_EQ(fullInfo.fill, 1) << level;
        EXPECT_FALSE(fullInfo.isMax) << level;
    }
}

TEST_F(FootballerRules, AbilitiesGrowWithTheLevelAndDetermineThePower) {
    // The values of 999 belong to abilities that don't count for the position: Sav for the forward
    // and Pas for the goalkeeper. If one slipped into the mean, the power would be far too high.
    SetTable("m_footballer_ability", R"([
        {Id: 1, BasePosition: 1, Pas: 60, Dri: 70, Sho: 80, Cut: 50, Tkl: 40, Blk: 30, Vsn: 90, Men: 65, Sav: 999},
        {Id: 2, BasePosition: 4, Sav: 71, Rsh: 65, Sep: 60, Jdg: 55, Rea: 50, Pas: 999}, {Id: 3}])");
    // Growth is given in hundredths of a point per level above the first, so 150 means 1.5.
    SetTable("m_footballer_prmup", "[{Id: 1, Pas: 150, Dri: 50, Vns: 100, Sep: 70}, {Id: 2}]");
    FootballerMaster forward;
    forward.AbilityId = 1;
    forward.PrmUpId = 1;
    FootballerMaster keeper;
    keeper.AbilityId = 2;
    keeper.PrmUpId = 2;
    FootballerMaster nobody;
    nobody.AbilityId = 3;
    nobody.PrmUpId = 2;
    using Card = FootballerDatabaseExtension;

    EXPECT_EQ(Card::GetAbility(forward, 2, Pas), 61);   // 60 + 1.5, rounded down
    EXPECT_EQ(Card::GetAbility(forward, 10, Pas), 73);  // 60 + 9 * 1.5, rounded down
    // Level 0 is treated like level 1. Otherwise Dri would shrink by half a point and be rounded
    // down to 69.
    EXPECT_EQ(Card::GetAbility(forward, 0, Dri), 70);
    // The growth of Vsn is read from the column Vns: 100 hundredths for one level turn 90 into 91.
    EXPECT_EQ(Card::GetAbility(forward, 2, Vsn), 91);
    // Set has its base value in the column Sep.
    EXPECT_EQ(Card::GetAbility(keeper, 1, Set), 60);

    EXPECT_EQ(Card::GetBasePosition(forward), FootballerPositionType::Fw);
    EXPECT_EQ(Card::GetBasePosition(keeper), FootballerPositionType::Gk);

    // The power is the mean of the abilities: 485 / 8 for the forward, 301 / 5 for the goalkeeper.
    EXPECT_EQ(Card::GetTotalPower(forward, 1), 60);
    EXPECT_EQ(Card::GetTotalPower(forward, 1, 1.1f), 66);
    EXPECT_EQ(Card::GetTotalPower(forward, 1, 0.f), 0);
    EXPECT_EQ(Card::GetTotalPower(keeper, 1), 60);

    DebugLogCapture log;
    // Row 3 has no BasePosition, so there is no set of abilities to average. The power is 0 and
    // the log holds exactly one line.
    EXPECT_EQ(Card::GetTotalPower(nobody, 1), 0);
    EXPECT_EQ(log.Text(), "wrong position=None AbilityId=3\n");

    // The list has a fixed place for each of 13 parameters, with 0 for columns that the row leaves
    // out. Sep is the ninth and Vns the tenth.
    EXPECT_EQ(FootballerPrmupDatabase::GetParamList(1),
              (std::vector{150, 50, 0, 0, 0, 0, 0, 0, 70, 100, 0, 0, 0}));
}

TEST_F(FootballerRules, SkillsAndNamesOfACard) {
    // A skill is a captain skill if its ID has a row in this table, which is true of 205 but not
    // of 101.
    SetTable("m_skill_captain", "[{Id: 205}]");
    SetTable("m_footballer_person",
             R"([{Id: 7, NameTk: "LONG", NameShortTk: "SHORT", BackNameTk: "BACK"}, {Id: 8}])");
    TextManager::Instance().DicTexts = {{"LONG", "Mila Brask"}, {"SHORT", "Brask"}, {"BACK", "BRASK"}};
    FootballerMaster card;
    card.PersonId = 7;
    card.Version = "'26";
    card.SkillId1 = 101;
    card.SkillId3 = 205;
    card.AttributeType = 4;
    using Card = FootballerDatabaseExtension;

    // The version follows the name directly, without a space. The shoot name and the back name
    // leave it out.
    EXPECT_EQ(Card::GetVisibleName(card, true), "Mila Brask'26");
    EXPECT_EQ(Card::GetVisibleName(card, false), "Brask'26");
    EXPECT_EQ(Card::GetShootName(card), "Brask");
    EXPECT_EQ(Card::GetBackName(card), "BRASK");
    // SkillId2 is 0, which means no skill, so it is skipped and the others keep their order.
    EXPECT_EQ(Card::GetSkillList(card), (std::vector{101, 205}));
    EXPECT_EQ(Card::GetCaptainSkillID(card), 205);
    EXPECT_EQ(Card::GetAttributeType(card), FootballerAttributeType::TEC);

    // Person 8 has a row but no text keys, so just the version remains of the name. Without
    // SkillId3, the card is left with skill 101, which isn't a captain skill.
    card.PersonId = 8;
    card.SkillId3 = 0;
    EXPECT_EQ(Card::GetVisibleName(card, true), "'26");
    EXPECT_EQ(Card::GetCaptainSkillID(card), -1);

    TextManager::Instance().Initialize();
}

TEST_F(FootballerRules, RowsAreFoundForOwnedFootballers) {
    SetTable("m_footballer", "[{Id: 10, RarityId: 2}]");
    SetTable("m_footballer_rarity", "[{Id: 2, LevelGroupId: 5}]");
    SetTable("m_footballer_level", "[{Id: 1, GroupId: 5, Level: 7, ComposeGamePoint: 300}]");
    // The lookups below take the ID of the owned footballer, 99, and go from there to footballer
    // 10, rarity 2 and level group 5. The level, 7, comes from the owned footballer itself.
    UserFootballerManager::Instance()->UserAllFootballerList = {
        std::make_shared<UserFootballer>(UserFootballer{.id = 99, .footballer_id = 10, .level = 7})};

    EXPECT_EQ(FootballerRarityDatabase::GetRarityMaster(99).LevelGroupId, 5);
    EXPECT_EQ(FootballerLevelDatabase::GetLevelMaster(99).ComposeGamePoint, 300);

    // Nobody owns 98. The result is then an empty record with Id 0, not an error.
    EXPECT_EQ(FootballerRarityDatabase::GetRarityMaster(98).Id, 0);
    EXPECT_EQ(FootballerLevelDatabase::GetLevelMaster(98).Id, 0);
}

TEST_F(FootballerRules, StaminaBelongsToARange) {
    // Value is the upper end of a range in percent. Two rows share 60 and two share 100, so the
    // test also fixes which of them is chosen: the earlier one in the table.
    SetTable("m_footballer_stamina", R"([{Id: 1, Value: 100, GaugeId: 1}, {Id: 2, Value: 30, GaugeId: 3},
        {Id: 3, Value: 60, GaugeId: 2}, {Id: 4, Value: 60, GaugeId: 3}, {Id: 5, Value: 100, GaugeId: 2}])");

    struct {
        int stamina, maxStamina, rowID;
    } cases[] = {{0, 100, 2}, {30, 100, 2},  {31, 100, 3}, {45, 100, 3},
                 {2, 3, 1},   {-10, 100, 2}, {5, 0, 2},    {100, 100, 1}};
    DebugLogCapture log;
    // 30% still belongs to row 2, while 31% needs the next range, up to 60. 2 of 3 is over 60% and
    // gives row 1. Negative stamina and a maximum of 0 give the lowest range instead of failing.
    for (auto [stamina, maxStamina, rowID] : cases)
        EXPECT_EQ(FootballerStaminaDatabase::GetDataWithSituation(stamina, maxStamina).Id, rowID)
            << stamina << "/" << maxStamina;
    EXPECT_EQ(log.Text(), "");

    // 120% lies above the last range. Row 5 is returned nevertheless, and this time a message is
    // logged.
    EXPECT_EQ(FootballerStaminaDatabase::GetDataWithSituation(120, 100).Id, 5);
    EXPECT_EQ(log.Text(), "GetDataWithSituation not found. stamina=120/100 per=120\n");
}

TEST_F(FootballerRules, ConditionStepsAreSorted) {
    SetTable("m_footballer_vital", R"([{Id: 1, VitalType: 2, StepNum: 30}, {Id: 2, VitalType: 1, StepNum: 1},
        {Id: 3, VitalType: 2, StepNum: 10, Value: 5}, {Id: 4, VitalType: 2, StepNum: 10, Value: 6}])");

    const auto steps = FootballerVitalDatabase::GetVitalDatas(2);
    ASSERT_EQ(steps.size(), 3u);
    // Rows 3 and 4 have the same StepNum and keep their order in the table.
    EXPECT_EQ(steps[0].Id, 3);
    EXPECT_EQ(steps[1].Id, 4);
    EXPECT_EQ(steps[2].Id, 1);

    EXPECT_TRUE(FootballerVitalDatabase::GetVitalDatas(5).empty());
}

}  // namespace
