/*
 * Checks what is derived from a player's footballers: power by position, equipment, stamina, daily
 * condition, and the filters and lookups in the roster. The fixture describes two cards, 10 for a
 * midfielder and 11 for a goalkeeper, and Midfielder and Keeper create footballers with simple
 * abilities on them, so the expected values can be worked out by hand. Functions that take a
 * UserTeam get nothing but IDs from it and find the footballers in the roster of
 * UserFootballerManager, which a test therefore has to fill first.
 */
#include "game/net/club/UserFootballer.h"

#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "engine/ui/Image.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerFilterFlags.h"
#include "game/masterdata/footballer/VitalDatabase.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/net/club/UserTeam.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;
using Position = FootballerGridPositionType;

namespace {

class UserFootballerTest : public testing::Test {
protected:
    UserFootballerTest() {
        // The factors are 1.1 for a footballer's best positions, 1.0 for good ones and 0.7 for the
        // rest. Items 71 and 70 are the default equipment.
        SetTable("m_config", R"([{Id: 1, ConfigKey: "BEST_POSITION_CORRECTION_VALUE", Value: "1.1"},
            {Id: 2, ConfigKey: "GOOD_POSITION_CORRECTION_VALUE", Value: "1.0"},
            {Id: 3, ConfigKey: "NORMAL_POSITION_CORRECTION_VALUE", Value: "0.7"},
            {Id: 4, ConfigKey: "EQUIPMENT_DEFAULT_GLOBE_ITEM_ID", Value: "71"},
            {Id: 5, ConfigKey: "EQUIPMENT_DEFAULT_SHOES_ITEM_ID", Value: "70"}])");
        // For card 10, CAM is a best position and RAM a good one; for card 11, GK is the best.
        SetTable("m_footballer_ability", R"([
            {Id: 1, BasePosition: 2, MainPosition1: "CAM", SubPosition1: "RAM"},
            {Id: 2, BasePosition: 4, MainPosition1: "GK"}])");
        // The highest level depends on the limit breaks: 20 without one and 70 after five.
        SetTable("m_footballer_rarity",
                 R"([{Id: 3, StarNum: 9, LimitBreak0Level: 20, LimitBreak5Level: 70}])");
        // Both cards have the same PersonId, so a midfielder and a goalkeeper can be the same
        // person.
        SetTable("m_footballer", R"([{Id: 10, PersonId: 1, AbilityId: 1, RarityId: 3, VitalType: 2},
                                     {Id: 11, PersonId: 1, AbilityId: 2, RarityId: 3, VitalType: 8}])");
        // Type 2, the one of card 10, is a cycle of three days with the conditions 1, 2 and 3.
        SetTable("m_footballer_vital", R"([
            {Id: 1, VitalType: 2, StepNum: 1, Value: 1}, {Id: 2, VitalType: 2, StepNum: 2, Value: 2},
            {Id: 3, VitalType: 2, StepNum: 3, Value: 3}])");
        SetTable("m_vital", "[{Id: 1, IconId: 1}, {Id: 2, IconId: 2}, {Id: 3, IconId: 3}]");
        // Value is an upper limit in percent, and the limit itself is included: up to 30 the gauge
        // with ID 3 is shown, and above that the one with ID 1.
        SetTable("m_footballer_stamina", "[{Id: 1, Value: 30, GaugeId: 3}, {Id: 2, Value: 100, GaugeId: 1}]");
        // ItemParam1 depends on the type of the item: for item 30 it is the stamina restored in
        // percent, for item 72 the row in m_equipment.
        SetTable("m_item", R"([{Id: 30, ItemType: 3, ItemParam1: 30}, {Id: 31, ItemType: 4},
                               {Id: 72, ItemType: 7, ItemParam1: 5}])");
        SetTable("m_equipment", "[{Id: 5, AdjustPas: 20}]");
    }
    ~UserFootballerTest() { engine::World::Clear(); }

    // Return a footballer whose outfield abilities are all `ability`. The five goalkeeping abilities are
    // twice as high.
    static std::shared_ptr<UserFootballer> Midfielder(int id, int ability) { return Make(id, 10, ability); }
    static std::shared_ptr<UserFootballer> Keeper(int id, int ability) { return Make(id, 11, ability); }

private:
    // The card decides which abilities count. Since the goalkeeping abilities are doubled, a
    // result shows which set was used: with 50, a goalkeeper has 100 before corrections and a
    // midfielder 50.
    static std::shared_ptr<UserFootballer> Make(int id, int card, int ability) {
        UserFootballer footballer{.id = id, .footballer_id = card};
        footballer.pas_base = footballer.dri_base = footballer.sho_base = footballer.cut_base =
            footballer.tkl_base = footballer.blk_base = footballer.vsn_base = footballer.men_base = ability;
        footballer.sav_base = footballer.rsh_base = footballer.sep_base = footballer.jdg_base =
            footballer.rea_base = 2 * ability;
        return Clone(footballer);
    }
};

TEST_F(UserFootballerTest, PowerDependsOnTheFootballersPosition) {
    auto midfielder = Midfielder(1, 50);
    // Points are added to the base value, which makes 57 for passing.
    midfielder->pas_point = 7;
    // The power is the average of eight abilities, here (57 + 7 * 50) / 8 = 50.875. It is multiplied by 1.1
    // in the footballer's best positions and by 0.7 in unsuitable positions, and then rounded down.
    EXPECT_EQ(midfielder->GetTotalPower(Position::None), 50);
    // 50.875 * 1.1 is 55.96 and 50.875 * 0.7 is 35.61; both lose their fraction.
    EXPECT_EQ(midfielder->GetTotalPower(Position::Cam), 55);
    EXPECT_EQ(midfielder->GetTotalPower(Position::Cb), 35);
    EXPECT_EQ(midfielder->GetAbilityCurrent(FootballerAbilityType::Pas, Position::Cb), 39);  // 57 * 0.7
    EXPECT_EQ(Keeper(2, 50)->GetTotalPower(Position::Gk), 110);                              // 2 * 50 * 1.1
}

TEST_F(UserFootballerTest, EquipmentImprovesSingleAbilities) {
    auto midfielder = Midfielder(1, 50);
    midfielder->equipment_id = 72;  // improves passing by 20%
    // RAM has the factor 1.0, so the number shows the effect of the equipment alone: 1.2 for
    // passing, and 1 for an ability that item 72 doesn't improve.
    EXPECT_FLOAT_EQ(midfielder->GetCorrectionNum(Position::Ram, FootballerAbilityType::Pas), 1.2f);
    EXPECT_FLOAT_EQ(midfielder->GetCorrectionNum(Position::Ram, FootballerAbilityType::Dri), 1);

    EXPECT_EQ(midfielder->GetEquipmentId(), 72);
    // Nothing is equipped here, so the item comes from m_config.
    EXPECT_EQ(Keeper(2, 50)->GetEquipmentId(), 71) << "goalkeepers wear default gloves";
}

TEST_F(UserFootballerTest, TheTeamsPowerDependsOnThePositionsOfTheStarters) {
    // The team below refers to these five by ID. Its other slots stay empty and add nothing.
    UserFootballerManager::Instance()->UserAllFootballerList = {
        Midfielder(1, 50), Midfielder(2, 60), Midfielder(3, 70), Keeper(4, 40), Midfielder(5, 90)};

    auto team = std::make_shared<UserTeam>();
    team->FootballerId(0) = 1;
    team->Cell(0) = 23;  // one of his best positions: power 55 instead of 50
    team->FootballerId(1) = 2;
    team->Cell(1) = 25;  // one of his good positions: power 60, unchanged
    team->FootballerId(2) = 3;
    team->Cell(2) = 53;                                   // an unsuitable position: power 49 instead of 70
    team->FootballerId(TeamMembers::KeeperSlot) = 4;      // the goalkeeper: power 88 instead of 80
    team->FootballerId(TeamMembers::StartSlotCount) = 5;  // substitutes don't add to the team's power

    auto teams = TeamManager::Instance();
    constexpr int power = 55 + 60 + 49 + 88;
    EXPECT_EQ(teams->GetTeamTotalPowerByTeam(*team), power);
    // The same sum has to result if the footballers and their cells are passed separately. 90 is
    // the goalkeeper's cell.
    EXPECT_EQ(TeamManager::GetTeamModifiedTotalPower(teams->GetAllUserFootballer(*team), {23, 25, 53, 90}),
              power);

    // GetMyTeamTotalPower takes no team. It works on MyTeamData, so both the squad and its
    // footballers have to be stored there.
    teams->MyTeamData = std::make_shared<MessageUserGetUserTeam::MessageReceiveData>();
    teams->MyTeamData->user_team = team;
    teams->MyTeamData->user_footballer_list = UserFootballerManager::Instance()->UserAllFootballerList;
    // The goalkeeper adds 2 * 40 = 80, without the factor 1.1 that made 88 of it above.
    EXPECT_EQ(teams->GetMyTeamTotalPower(), 50 + 60 + 70 + 80)
        << "without the effect of positions, and without the bench";
}

TEST_F(UserFootballerTest, MissingStaminaDeterminesTheNumberOfItems) {
    constexpr int staminaItem = 30;  // restores 30% of the maximum
    constexpr int otherItem = 31;
    auto footballer = Midfielder(1, 50);
    footballer->max_stamina = 100;
    footballer->stamina = 35;
    // 65 points are missing and an item restores 30, so two items leave a gap and the number is
    // rounded up to 3.
    EXPECT_EQ(footballer->GetMaxStaminaItemNum(staminaItem), 3);
    // Item 31 isn't of the stamina type and can't restore anything.
    EXPECT_EQ(footballer->GetMaxStaminaItemNum(otherItem), 0);

    auto exhausted = Midfielder(2, 50);
    // The difference between these limits doesn't fit into 32 bits, so it has to be computed in a
    // wider type. An item restores 30%, and 200 / 30 = 6.67 is rounded up to 7.
    exhausted->max_stamina = INT32_MAX;
    exhausted->stamina = INT32_MIN;
    EXPECT_EQ(exhausted->GetMaxStaminaItemNum(staminaItem), 7);  // 200% of the maximum is missing

    // The substitutes of a squad also need stamina.
    UserFootballerManager::Instance()->UserAllFootballerList = {footballer, exhausted};
    UserTeam team;
    // The other footballer in the roster isn't in the squad, so his 7 items must not be added.
    team.FootballerId(TeamMembers::SlotCount - 1) = footballer->id;
    EXPECT_EQ(TeamManager::Instance()->GetAllFootballerStaminaItemNum(team, staminaItem), 3);
    // One tired member is enough for the answer no, even on the bench.
    EXPECT_FALSE(TeamManager::Instance()->IsAllFootballerInTeamStaminaMax(team));
}

TEST_F(UserFootballerTest, StaminaDeterminesTheColourAndLengthOfTheGauge) {
    auto footballer = Midfielder(1, 50);
    footballer->max_stamina = 100;
    footballer->stamina = 35;
    // The order of the images follows the gauge IDs, so the gauge with ID 1 is gauge[0].
    std::vector<engine::Ptr<engine::Image>> gauge;  // one image for each colour
    for (int i = 0; i < 3; ++i)
        gauge.push_back(engine::SceneObject::NewRect("Gauge", {})->AddComponent<engine::Image>());
    // Returns one digit for each image, 1 if it is visible, and then the length of the gauge in percent.
    auto displayedGauge = [&](TeamType type) {
        footballer->SetCurrentStaminaGaugeUI(gauge, type);
        std::string text;
        for (const auto& image : gauge) text += image->IsEnabled() ? '1' : '0';
        // The length is read from the first image even when another one is visible, so it has to
        // be set on the hidden image as well. Rounding is needed because a float such as 0.35
        // isn't exact.
        return text + " " + std::to_string(std::lround(gauge[0]->GetFillAmount() * 100));
    };

    // 35% is above the limit of 30, so the first gauge is shown.
    EXPECT_EQ(displayedGauge(TeamType::Championship), "100 35");

    footballer->stamina = 30;
    // Exactly 30% still belongs to the lower range and gives the third gauge.
    EXPECT_EQ(displayedGauge(TeamType::None), "001 30");
    // In challenge matches, the gauge is full whatever the footballer's stamina is.
    EXPECT_EQ(displayedGauge(TeamType::Challenge), "100 100");

    // A maximum of 0 allows no division, and the gauge is shown as full.
    footballer->max_stamina = 0;
    EXPECT_EQ(displayedGauge(TeamType::None), "100 100");
}

TEST_F(UserFootballerTest, TheCycleOfConditionsStartsOnTheDayOfJoining) {
    auto footballer = Midfielder(1, 50);
    // Returns the icons of the footballer's condition from today on.
    auto icons = [&](std::optional<DateTime> boost) {
        std::string text;
        for (const VitalMaster& vital : footballer->GetVitalCurrents(boost))
            text += std::to_string(vital.IconId);
        return text;
    };

    // Four full days have passed, and 4 % 3 = 1 leads to the second step, so the icons are 2, 3, 1
    // and again 2, 3, 1. The half day keeps the result stable while the test runs.
    footballer->get_dt = DateTime::UtcNow().AddDays(-4.5).ToString("yyyy-MM-dd HH:mm:ss");
    EXPECT_EQ(icons({}), "231231");
    // A boost that ends in 1.1 days covers today and tomorrow, which show icon 5. The cycle goes
    // on underneath: the third day has the same icon as without the boost.
    EXPECT_EQ(icons(DateTime::Now().AddDays(1.1)), "551231");
    EXPECT_EQ(footballer->GetVitalCurrent({}).Id, 2);

    // If the device's clock is slow, the footballer's joining date can be in the future. The cycle of his
    // condition then starts today.
    footballer->get_dt = DateTime::UtcNow().AddDays(3).ToString("yyyy-MM-dd HH:mm:ss");
    EXPECT_EQ(icons({}), "123123");
}

TEST_F(UserFootballerTest, ListsAreFilteredAndSearchedByPosition) {
    const List<UserFootballer> list = {Midfielder(1, 40), Midfielder(2, 60), Keeper(3, 90),
                                       Midfielder(4, 60)};
    // The flags are passed as plain integers, positions first. The text lists the IDs in the order
    // of the result, so it also shows that the order of the list is kept.
    auto ids = [&](FootballerPositionTypeFlags positions, FootballerRarityFlags rarities) {
        std::string text;
        for (const auto& footballer : UserFootballerManager::GetUserFootballerByPickOut(
                 list, static_cast<int>(positions), static_cast<int>(rarities)))
            text += std::to_string(footballer->id);
        return text;
    };

    EXPECT_EQ(ids(FootballerPositionTypeFlags::All, FootballerRarityFlags::All), "1234");
    EXPECT_EQ(ids(FootballerPositionTypeFlags::Mf, FootballerRarityFlags::Star7), "124")
        << "the filter for seven stars also accepts cards with nine";
    EXPECT_EQ(ids(FootballerPositionTypeFlags::Ram, FootballerRarityFlags::All), "124")
        << "one of their good positions";
    // The filter for six stars isn't open upwards like the one for seven, so cards with nine stars
    // don't pass.
    EXPECT_EQ(ids(FootballerPositionTypeFlags::All, FootballerRarityFlags::Star6), "");

    // Footballers 2 and 4 are equally strong, and the first in the list wins. The goalkeeper has
    // higher abilities, but the position doesn't suit him.
    EXPECT_EQ(UserFootballerManager::GetBestFootballer(Position::Cam, list)->id, 2);
    // RAM is a good position of card 10 but not one of its best, so this search finds nobody and
    // returns null, while the next one succeeds.
    EXPECT_EQ(UserFootballerManager::GetBestFootballer(Position::Ram, list), nullptr);
    EXPECT_EQ(UserFootballerManager::GetGoodFootballer(Position::Ram, list)->id, 2);
}

TEST_F(UserFootballerTest, NewerRecordsReplaceOlderOnes) {
    auto manager = UserFootballerManager::Instance();
    auto old = Midfielder(2, 40);
    manager->UserAllFootballerList = {Midfielder(1, 40), old, Keeper(3, 40)};

    // Records are matched by ID: footballer 2 is replaced in his place, 9 is appended, and null is
    // skipped.
    manager->UpdateUserFootballers({Midfielder(2, 70), Midfielder(9, 40), nullptr});
    EXPECT_EQ(manager->UserAllFootballerList.size(), 4u);
    EXPECT_EQ(manager->UserAllFootballerList[1]->pas_base, 70);
    // The entry in the list is exchanged, not the record behind it. Whoever still holds the old
    // pointer keeps seeing the old values.
    EXPECT_EQ(old->pas_base, 40);

    // The ID is enough to remove a footballer, and the unknown ID 8 is ignored. The result tells
    // whether equipment was returned, and footballer 1 wore none.
    EXPECT_FALSE(manager->RemoveUserFootballers({Midfielder(1, 0), Midfielder(8, 0)}));
    EXPECT_EQ(manager->UserAllFootballerList[0]->id, 2);

    manager->UserAllFootballerList[0]->equipment_id = 30;
    EXPECT_TRUE(manager->RemoveUserFootballers({Midfielder(2, 0)})) << "his equipment returns to the items";
}

TEST_F(UserFootballerTest, FootballersAreLookedUpInTheRoster) {
    auto manager = UserFootballerManager::Instance();
    manager->UserAllFootballerList = {Midfielder(2, 70), Keeper(3, 40)};

    // The cards differ, but their PersonId is the same.
    EXPECT_TRUE(manager->IsSamePerson(2, 3));
    EXPECT_FALSE(manager->IsSamePerson(2, 1)) << "the player doesn't own footballer 1";

    manager->UserAllFootballerList[0]->level = 20;
    EXPECT_TRUE(manager->IsMaxLevel(2));

    // Five limit breaks raise the highest level from 20 to 70, so level 20 is no longer the
    // maximum. No further limit break is possible.
    manager->UserAllFootballerList[0]->limit_break_num = 5;
    EXPECT_FALSE(manager->IsMaxLevel(2));
    EXPECT_TRUE(manager->IsMaxLimitBreak(2));
}

TEST_F(UserFootballerTest, ATeamConsistsOfFootballersInTheRoster) {
    UserFootballerManager::Instance()->UserAllFootballerList = {Midfielder(2, 70), Midfielder(9, 40)};
    UserTeam team;
    team.FootballerId(0) = 9;
    // Footballer 1 isn't in the roster.
    team.FootballerId(UserTeam::SlotCount - 1) = 1;
    team.Cell(0) = 12;

    EXPECT_EQ(team.GetStartMemberUserFootballerList(true)[0]->id, 9);
    // A member who can't be found leaves a null pointer in his place, so the entries still
    // correspond to the slots. Callers have to expect null.
    EXPECT_EQ(team.GetBenchMemberUserFootballerList(true).back(), nullptr);

    auto cells = team.GetStartAndBenchUserFootballerGridPositionList();
    EXPECT_EQ(cells.front(), 12);
    // The goalkeeper and the substitutes have fixed cells.
    EXPECT_EQ(std::vector<int>(cells.begin() + 10, cells.end()),
              (std::vector<int>{90, 101, 102, 103, 104, 105, 106, 107}));
}

}  // namespace
