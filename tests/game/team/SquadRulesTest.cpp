#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "game/cards/lists/FootballerFilter.h"
#include "game/cards/lists/FootballerSortType.h"
#include "game/cards/lists/SortExtensions.h"
#include "game/net/club/UserFootballer.h"
#include "game/team/squad/BestSquad.h"
#include "game/team/squad/FormationRules.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

// Returns a team with the members 1 to 18 in the order of their slots: ten outfield players in two rows,
// goalkeeper 11, and a bench with goalkeeper 12 and outfield players.
TeamMembers Squad() {
    TeamMembers team;
    for (int slot = 0; slot < TeamMembers::SlotCount; ++slot) team.FootballerId(slot) = slot + 1;
    for (int slot = 0; slot < TeamMembers::FieldSlotCount; ++slot)
        team.Cell(slot) = (slot < 5 ? 11 : 46) + slot;
    team.user_footballer_captain_id = 1;
    return team;
}
bool IsKeeper(int id) { return id == 11 || id == 12; }

TEST(FormationRules, DecidesWhereFootballersCanMove) {
    struct {
        int slot, cell;
        bool isAllowed;
        const char* rule;
    } cases[] = {
        {0, 31, true, "a starter can move to an empty cell"},
        {0, 12, true, "a starter can swap cells with another starter"},
        {0, 90, false, "an outfield player can't play in goal"},
        {0, 101, false, "an outfield player can't be replaced by a goalkeeper"},
        {0, 102, true, "an outfield player can be replaced by an outfield player on the bench"},
        {12, 31, false, "a substitute can't move to an empty cell"},
        {12, 11, true, "a substitute can replace a starter"},
        {12, 101, true, "on the bench, an outfield player can swap with a goalkeeper"},
        {10, 90, true, "the goalkeeper can return to his own cell"},
        {10, 11, false, "the goalkeeper can't play outfield"},
        {10, 101, true, "the goalkeeper can be replaced by the goalkeeper on the bench"},
        {10, 102, false, "the goalkeeper can't be replaced by an outfield player"},
        {11, 90, true, "the goalkeeper on the bench can replace the first goalkeeper"},
        {11, 103, true, "the goalkeeper on the bench can swap with another substitute"},
        {11, 31, false, "the goalkeeper on the bench can't play outfield"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(FormationRules::CanMoveTo(Squad(), c.slot, c.cell, IsKeeper), c.isAllowed) << c.rule;
    auto isNeverKeeper = [](int) { return false; };
    EXPECT_FALSE(FormationRules::CanMoveTo(Squad(), 10, 31, isNeverKeeper))
        << "the footballer in goal can't play outfield, even if he is missing from the master table";
}

TEST(FormationRules, MovesUpdateSlotsCellsAndCaptain) {
    TeamMembers team = Squad();
    FormationRules::MoveTo(team, 0, 31);  // moves the captain to another cell
    EXPECT_EQ(std::as_const(team).Cell(0), 31);
    EXPECT_EQ(team.user_footballer_captain_id, 1);

    FormationRules::MoveTo(team, 0, 102);  // swaps the captain with a substitute
    EXPECT_EQ(std::as_const(team).FootballerId(0), 13);
    EXPECT_EQ(std::as_const(team).FootballerId(12), 1);
    EXPECT_EQ(team.user_footballer_captain_id, 13) << "the captain must be a starter";

    FormationRules::MoveTo(team, 13, 12);  // swaps a substitute with a starter who isn't the captain
    EXPECT_EQ(std::as_const(team).FootballerId(1), 14);
    EXPECT_EQ(team.user_footballer_captain_id, 13);

    FormationRules::Replace(team, 0, 40);
    EXPECT_EQ(team.user_footballer_captain_id, 40);
}

class SquadListsTest : public testing::Test {
protected:
    SquadListsTest() {
        SetTable("m_config", R"([{Id: 1, ConfigKey: "BEST_POSITION_CORRECTION_VALUE", Value: "1.1"},
            {Id: 2, ConfigKey: "GOOD_POSITION_CORRECTION_VALUE", Value: "1.0"},
            {Id: 3, ConfigKey: "NORMAL_POSITION_CORRECTION_VALUE", Value: "0.7"}])");
        SetTable(
            "m_footballer_ability",
            R"([{Id: 1, BasePosition: 1, MainPosition1: "ST", MainPosition2: "LWF", MainPosition3: "RWF"},
            {Id: 2, BasePosition: 3, MainPosition1: "CB", MainPosition2: "LSB", MainPosition3: "RSB"}, {Id: 4, BasePosition: 4, MainPosition1: "GK"}])");
        SetTable("m_footballer_rarity", "[{Id: 1, StarNum: 1}, {Id: 2, StarNum: 5}]");
        std::string cards = "[";
        for (int person = 1; person <= 30; ++person)
            for (int ability : {1, 2, 4})
                cards += "{Id: " + std::to_string(person * 10 + ability) +
                         ", PersonId: " + std::to_string(person) + ", AbilityId: " + std::to_string(ability) +
                         ", RarityId: " + std::to_string(1 + person % 2) +
                         ", SkillId1: " + std::to_string(person) + "},";
        cards.back() = ']';
        SetTable("m_footballer", cards);
    }
    ~SquadListsTest() { engine::World::Clear(); }

    static std::shared_ptr<UserFootballer> Make(int person, int ability, int power) {
        UserFootballer footballer{.id = person * 10 + ability, .footballer_id = person * 10 + ability};
        UserFootballer& f = footballer;
        f.pas_base = f.dri_base = f.sho_base = f.cut_base = f.tkl_base = f.blk_base = f.vsn_base =
            f.men_base = f.sav_base = f.rsh_base = f.sep_base = f.jdg_base = f.rea_base = power;
        return Clone(footballer);
    }
};

TEST_F(SquadListsTest, BestSquadMatchesTheFormation) {
    TeamMembers formation = Squad();  // five forwards, five defenders
    List<UserFootballer> owned = Empty;
    for (int person = 1; person <= 10; ++person) owned.push_back(Make(person, 1, 50 + person));
    for (int person = 11; person <= 20; ++person) owned.push_back(Make(person, 2, 40 + person));
    for (int person : {21, 22, 23}) owned.push_back(Make(person, 4, 30 + person));
    // Person 20 is both the strongest forward and the strongest defender, but only one of his two cards may
    // be selected.
    owned.push_back(Make(20, 1, 99));
    auto traded = Make(24, 1, 200);
    traded->trade_stat = UserFootballer::TradeFlag::Trading;
    owned.push_back(traded);
    const std::vector<BestSquad::Footballer> bench = {Make(1, 4, 1), Make(1, 1, 1), Make(1, 2, 1),
                                                      Make(1, 2, 1), Make(1, 2, 1), Make(1, 1, 1),
                                                      Make(1, 1, 1)};
    auto squad = BestSquad::Find(owned, formation, bench);
    ASSERT_TRUE(squad);
    std::vector<int> ids;
    for (const auto& member : squad->Members) ids.push_back(member->id);
    // The squad doesn't contain footballer 202, because he is the same person as footballer 201.
    EXPECT_EQ(ids, (std::vector<int>{201, 101, 91, 81, 71,     // IDs of the forwards
                                     192, 182, 172, 162, 152,  // IDs of the defenders
                                     234,                      // ID of the goalkeeper
                                     224, 61, 142, 132, 122, 51, 41}));
    EXPECT_EQ(squad->CaptainID, 201);
    SetTable("m_skill_captain", "[{Id: 9}]");
    EXPECT_EQ(BestSquad::Find(owned, formation, bench)->CaptainID, 91)
        << "footballers with a captain's skill are preferred";

    owned.resize(12);
    EXPECT_FALSE(BestSquad::Find(owned, formation, bench)) << "there aren't enough footballers";
}

TEST_F(SquadListsTest, ListsAreSortedInBothDirections) {
    SortExtensions::Entries entries;
    for (auto footballer : {Make(1, 1, 70), Make(2, 2, 60), Make(3, 1, 50), Make(4, 4, 80)}) {
        footballer->get_dt = "2026-12-0" + std::to_string(footballer->id / 10) + " 12:00:00";
        entries.push_back(std::make_shared<GridListNodeData>());
        entries.back()->InitializeForUserFootballer(footballer, nullptr, FootballerGridPositionType::None);
    }
    auto order = [&](FootballerSortType type, bool isAscending) {
        std::string ids;
        for (const auto& entry : SortExtensions::GetSortedNodeList(entries, type, isAscending))
            ids += std::to_string(entry->UserFootballer->id / 10);
        return ids;
    };
    using Sort = FootballerSortType;
    EXPECT_EQ(order(Sort::Total, true), "3214");
    EXPECT_EQ(order(Sort::Total, false), "4123");
    EXPECT_EQ(order(Sort::Non, false), "3214");
    EXPECT_EQ(order(Sort::Position, true), "3124") << "within a position, the weaker footballer is first";
    EXPECT_EQ(order(Sort::Rarity, false), "3124");
    EXPECT_EQ(order(Sort::Get, true), "1234");
    EXPECT_EQ(order(Sort::Get, false), "4321");
}

TEST(FootballerFilter, AllIsASeparateState) {
    constexpr int all = 65535, lwf = 1, st = 2, rwf = 4, fw = 7;
    struct {
        int mask, flag;
        bool isOn;
        int expected;
    } taps[] = {{all, lwf, true, lwf},      {lwf, fw, true, fw},
                {fw, st, false, lwf | rwf}, {lwf | rwf, fw, false, lwf | rwf},
                {lwf, lwf, false, all},     {all, lwf, false, all},
                {fw, all, true, all},       {all, all, false, all}};
    for (const auto& tap : taps)
        EXPECT_EQ(FootballerFilter::MaskAfterTap(tap.mask, tap.flag, tap.isOn, all), tap.expected)
            << tap.mask << " " << tap.flag << " " << tap.isOn;
    EXPECT_FALSE(FootballerFilter::IsOn(all, lwf, all));
    EXPECT_TRUE(FootballerFilter::IsOn(lwf | st | rwf, fw, all));
}

}  // namespace
