/*
 * Checks the rules for squads and footballer lists on small, hand-made data. The formation tests
 * work on the team from Squad() alone: one asks whether a move is allowed, the other carries moves
 * out and follows the captain. The tests built on SquadListsTest first fill master tables in the
 * fixture's constructor, then make footballers that refer to those rows and pass them to the squad
 * search, the team list or the sorting. The last test needs no data, since the filter works on
 * plain bit masks. Expected values follow from how IDs, powers and attributes are computed from a
 * person's number, so a change to the fixture changes many of them.
 */
#include <gtest/gtest.h>

#include <array>

#include "engine/core/World.h"
#include "game/cards/lists/FootballerFilter.h"
#include "game/cards/lists/FootballerSortType.h"
#include "game/cards/lists/SortExtensions.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserFootballer.h"
#include "game/net/club/UserTeam.h"
#include "game/team/sets/SquadSelectionListItem.h"
#include "game/team/squad/BestSquad.h"
#include "game/team/squad/FormationRules.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

// Returns a team with the members 1 to 18 in the order of their slots: ten outfield players in two rows,
// goalkeeper 11, and a bench with goalkeeper 12 and outfield players.
TeamMembers Squad() {
    // IDs are one higher than slots, so slot 0 holds footballer 1 and slot 12 holds footballer 13.
    // The tests below rely on this offset, which also makes it visible when a slot is confused
    // with an ID.
    TeamMembers team;
    for (int slot = 0; slot < TeamMembers::SlotCount; ++slot) team.FootballerId(slot) = slot + 1;
    // The two offsets give slots 0 to 4 the cells 11 to 15 and slots 5 to 9 the cells 51 to 55.
    // For example, slot 5 gets 46 + 5 = 51.
    for (int slot = 0; slot < TeamMembers::FieldSlotCount; ++slot)
        team.Cell(slot) = (slot < 5 ? 11 : 46) + slot;
    // Footballer 1 is in slot 0, so the captain begins as a starter.
    team.user_footballer_captain_id = 1;
    return team;
}
// Takes a footballer's ID, not a slot. The rules receive it as a callback, so the formation tests
// need no master tables.
bool IsKeeper(int id) { return id == 11 || id == 12; }

// Slots and cells in the squad above.
constexpr int starter = 0, keeper = 10, benchKeeper = 11, substitute = 12;
// Cell 31 belongs to no slot of the squad. The cells on the bench are 90 higher than the slots:
// slot 11 is in cell 101, slot 12 in 102 and slot 13 in 103.
constexpr int starterCell = 11, otherStarterCell = 12, emptyCell = 31, keeperCell = 90, benchKeeperCell = 101,
              substituteCell = 102, otherSubstituteCell = 103;

// Each case asks whether the footballer in a slot may go to a cell. An occupied cell means a swap,
// so the rule has to hold for both footballers: the starter can't go to cell 101, because
// goalkeeper 12 would then have to play outfield.
TEST(FormationRules, DecidesWhereFootballersCanMove) {
    struct {
        int slot, cell;
        bool isAllowed;
        const char* rule;
    } cases[] = {
        // slot, cell, isAllowed, rule
        {starter, emptyCell, true, "a starter can move to an empty cell"},
        {starter, otherStarterCell, true, "a starter can swap cells with another starter"},
        {starter, keeperCell, false, "an outfield player can't play in goal"},
        {starter, benchKeeperCell, false, "an outfield player can't be replaced by a goalkeeper"},
        {starter, substituteCell, true,
         "an outfield player can be replaced by an outfield player on the bench"},
        {substitute, emptyCell, false, "a substitute can't move to an empty cell"},
        {substitute, starterCell, true, "a substitute can replace a starter"},
        {substitute, benchKeeperCell, true, "on the bench, an outfield player can swap with a goalkeeper"},
        {keeper, keeperCell, true, "the goalkeeper can return to his own cell"},
        {keeper, starterCell, false, "the goalkeeper can't play outfield"},
        {keeper, benchKeeperCell, true, "the goalkeeper can be replaced by the goalkeeper on the bench"},
        {keeper, substituteCell, false, "the goalkeeper can't be replaced by an outfield player"},
        {benchKeeper, keeperCell, true, "the goalkeeper on the bench can replace the first goalkeeper"},
        {benchKeeper, otherSubstituteCell, true,
         "the goalkeeper on the bench can swap with another substitute"},
        {benchKeeper, emptyCell, false, "the goalkeeper on the bench can't play outfield"},
    };

    // Every case gets a new squad, so the order of the cases doesn't matter. The rule is printed
    // when a case fails.
    for (const auto& c : cases)
        EXPECT_EQ(FormationRules::CanMoveTo(Squad(), c.slot, c.cell, IsKeeper), c.isAllowed) << c.rule;

    // With this callback nobody counts as a goalkeeper, so the refusal must come from the slot for
    // the goal and not from the footballer's position.
    auto isNeverKeeper = [](int) { return false; };
    EXPECT_FALSE(FormationRules::CanMoveTo(Squad(), keeper, emptyCell, isNeverKeeper))
        << "the footballer in goal can't play outfield, even if he is missing from the master table";
}

// The steps share one team and build on each other, so each expected value depends on the moves
// before it. Inserting or reordering a step changes the values that follow.
TEST(FormationRules, MovesUpdateSlotsCellsAndCaptain) {
    TeamMembers team = Squad();
    // A read-only view of the same team. It shows the effect of each move, while the checks can't
    // modify the team by accident.
    const TeamMembers& result = team;

    // A move to an empty cell changes the cell but not the slot, so the captain stays a starter
    // and keeps his role.
    FormationRules::MoveTo(team, starter, emptyCell);  // moves the captain to another cell
    EXPECT_EQ(result.Cell(starter), emptyCell);
    EXPECT_EQ(result.user_footballer_captain_id, 1);

    // Footballer 1 goes to slot 12 on the bench and footballer 13 takes slot 0. The captaincy
    // passes to the footballer who comes in, because it can't stay with a substitute.
    FormationRules::MoveTo(team, starter, substituteCell);  // swaps the captain with a substitute
    EXPECT_EQ(result.FootballerId(starter), 13);
    EXPECT_EQ(result.FootballerId(substitute), 1);
    EXPECT_EQ(result.user_footballer_captain_id, 13) << "the captain must be a starter";

    // Here the move starts on the bench: slot 13 holds footballer 14, and cell 12 belongs to slot
    // 1. Footballer 2 leaves the field, but the captain is 13 by now, so the captaincy isn't
    // affected.
    FormationRules::MoveTo(team, 13,
                           otherStarterCell);  // swaps a substitute with a starter other than the captain
    EXPECT_EQ(result.FootballerId(1), 14);
    EXPECT_EQ(result.user_footballer_captain_id, 13);

    // Footballer 40 isn't in the squad yet. He takes slot 0 from captain 13 and inherits the
    // captaincy, just as in a swap with the bench.
    FormationRules::Replace(team, starter, 40);  // replaces the captain
    EXPECT_EQ(result.user_footballer_captain_id, 40);
}

// Provides master tables with 30 people, each of whom has three cards, and functions that make
// owned footballers for these cards. The tables must be set before a test uses footballers, which
// is why the constructor does it.
class SquadListsTest : public testing::Test {
protected:
    SquadListsTest() {
        // The factors for a footballer's positions. The lowest, 0.7, matters for the test in which
        // strong defenders compete with forwards.
        SetTable("m_config", R"([{Id: 1, ConfigKey: "BEST_POSITION_CORRECTION_VALUE", Value: "1.1"},
            {Id: 2, ConfigKey: "GOOD_POSITION_CORRECTION_VALUE", Value: "1.0"},
            {Id: 3, ConfigKey: "NORMAL_POSITION_CORRECTION_VALUE", Value: "0.7"}])");
        // The IDs 1, 2 and 4 are also the last digits of the card IDs. BasePosition increases from
        // forward (1) to defender (3) to goalkeeper (4), and the order when sorting by position
        // depends on it.
        SetTable(
            "m_footballer_ability",
            R"([{Id: 1, BasePosition: 1, MainPosition1: "ST", MainPosition2: "LWF", MainPosition3: "RWF"},
            {Id: 2, BasePosition: 3, MainPosition1: "CB", MainPosition2: "LSB", MainPosition3: "RSB"}, {Id: 4, BasePosition: 4, MainPosition1: "GK"}])");
        SetTable("m_footballer_rarity", "[{Id: 1, StarNum: 1}, {Id: 2, StarNum: 5}]");
        std::string cards = "[";
        // A card's ID is ten times the person plus the ability, so person 20 has the cards 201,
        // 202 and 204. An even number gives rarity 1 and an odd one rarity 2. Attribute types go
        // round from 1 to 4: person 3 has type 4 and person 4 has type 1. The skill has the
        // person's own number, so a test can pick out one person by a skill.
        for (int person = 1; person <= 30; ++person)
            for (int ability : {1, 2, 4})
                cards += "{Id: " + std::to_string(person * 10 + ability) +
                         ", PersonId: " + std::to_string(person) + ", AbilityId: " + std::to_string(ability) +
                         ", RarityId: " + std::to_string(1 + person % 2) +
                         ", AttributeType: " + std::to_string(1 + person % 4) +
                         ", SkillId1: " + std::to_string(person) + "},";
        // Replaces the comma after the last card with the bracket that closes the array.
        cards.back() = ']';
        SetTable("m_footballer", cards);
    }
    // GoogleTest creates a new fixture for each test, so this runs after every one of them.
    ~SquadListsTest() { engine::World::Clear(); }

    // Return a footballer whose abilities are all `power`. His ID is the number of the person, followed by 1
    // for a forward, 2 for a defender or 4 for a goalkeeper. People with an odd number have five stars, the
    // others one.
    static std::shared_ptr<UserFootballer> Forward(int person, int power) { return Make(person, 1, power); }
    static std::shared_ptr<UserFootballer> Defender(int person, int power) { return Make(person, 2, power); }
    static std::shared_ptr<UserFootballer> Keeper(int person, int power) { return Make(person, 4, power); }

private:
    static std::shared_ptr<UserFootballer> Make(int person, int ability, int power) {
        // The ID of the owned footballer equals that of his card, so a test can read position and
        // person directly from a result such as 192: person 19, a defender.
        UserFootballer footballer{.id = person * 10 + ability, .footballer_id = person * 10 + ability};
        UserFootballer& f = footballer;
        // With equal abilities, the order of two footballers in the same position follows from
        // `power` alone, whatever weight each ability has.
        f.pas_base = f.dri_base = f.sho_base = f.cut_base = f.tkl_base = f.blk_base = f.vsn_base =
            f.men_base = f.sav_base = f.rsh_base = f.sep_base = f.jdg_base = f.rea_base = power;
        return Clone(footballer);
    }
};

// Covers the choice of starters, goalkeeper, substitutes and captain, then changes the data step
// by step to test single rules. The later checks use the same list of owned footballers, so their
// order matters.
TEST_F(SquadListsTest, BestSquadMatchesTheFormation) {
    const TeamMembers formation = Squad();  // five forwards, five defenders
    List<UserFootballer> owned = Empty;
    // Forwards 1 to 10 and defenders 11 to 20 both have powers from 51 to 60, and the goalkeepers
    // 51 to 53. Within each position, a higher number means a stronger footballer, so the expected
    // IDs descend.
    for (int person = 1; person <= 10; ++person) owned.push_back(Forward(person, 50 + person));
    for (int person = 11; person <= 20; ++person) owned.push_back(Defender(person, 40 + person));
    for (int person : {21, 22, 23}) owned.push_back(Keeper(person, 30 + person));
    // Person 20 is both the strongest forward and the strongest defender, but only one of his two cards may
    // be selected.
    owned.push_back(Forward(20, 99));

    // The strongest footballer can't be selected, because he is on the transfer list.
    auto traded = Forward(24, 200);
    traded->trade_stat = UserFootballer::TradeFlag::Trading;
    owned.push_back(traded);

    // The new substitutes must have the same positions as the current ones.
    const std::vector<BestSquad::Footballer> bench = {Keeper(1, 1),   Forward(1, 1),  Defender(1, 1),
                                                      Defender(1, 1), Defender(1, 1), Forward(1, 1),
                                                      Forward(1, 1)};
    // The formation has 11 starters and the bench 7 substitutes, which makes 18 members. The bench
    // positions decide the order of the last seven: goalkeeper, forward, three defenders, two
    // forwards.
    auto squad = BestSquad::Find(owned, formation, bench);
    // Stops the test if no squad was found, because the lines below dereference the result.
    ASSERT_TRUE(squad);

    std::vector<int> ids;
    for (const auto& member : squad->Members) ids.push_back(member->id);
    // The squad doesn't contain footballer 202, because he is the same person as footballer 201.
    EXPECT_EQ(ids, (std::vector<int>{201, 101, 91, 81, 71,     // IDs of the forwards
                                     192, 182, 172, 162, 152,  // IDs of the defenders
                                     234,                      // ID of the goalkeeper
                                     // IDs of the substitutes, in the positions of the current ones
                                     224, 61, 142, 132, 122, 51, 41}));
    // Footballer 201 has the highest power in the squad, 99.
    EXPECT_EQ(squad->CaptainID, 201);

    // Person 9's cards have skill 9, so footballer 91 is now the one member with a captain's
    // skill. He becomes captain although his power is 59 and that of 201 is 99.
    SetTable("m_skill_captain", "[{Id: 9}]");
    EXPECT_EQ(BestSquad::Find(owned, formation, bench)->CaptainID, 91)
        << "footballers with a captain's skill are preferred";

    // Even multiplied by 0.7, a power of 200 is still 140, far above the 57 of footballer 71. He
    // keeps the fifth place up front nevertheless, so position comes before strength.
    for (int person = 25; person <= 30; ++person) owned.push_back(Defender(person, 200));
    EXPECT_EQ(BestSquad::Find(owned, formation, bench)->Members[4]->id, 71)
        << "a forward plays up front, even if a defender would be stronger there";

    // Leaves forwards 1 to 10 and defenders 11 and 12: too few for 18 places, and no goalkeeper
    // among them. The result is then empty instead of a partly filled squad.
    owned.resize(12);
    EXPECT_FALSE(BestSquad::Find(owned, formation, bench)) << "there aren't enough footballers";
}

// The names are in the opposite order to the IDs and to the order of insertion, so neither of
// these can produce the expected result by chance.
TEST_F(SquadListsTest, OwnedSquadsAreSortedByName) {
    const std::pair<int, const char*> names[] = {{1, "Wolves"}, {2, "Bears"}};
    for (const auto& [set, name] : names) {
        UserTeam team;
        team.id = team.team_set_id = set;
        team.team_type = static_cast<int>(TeamType::Event);
        team.team_name = name;
        // The manager is a singleton, and the list below is built from the teams stored in it
        // here.
        TeamManager::Instance()->UpdateAllTeamListByTeam(Clone(team));
    }
    constexpr bool onlyOwned = true;
    const auto squads = TeamSelectionNodeInfo::GetNodeInfoList(TeamType::Event, onlyOwned);
    ASSERT_EQ(squads.size(), 2u);
    EXPECT_EQ(squads.front().TeamName, "Bears");
}

// Sorts the same four footballers by many criteria. Their values are chosen so that most criteria
// give different orders, and ties show the second criterion: the weaker footballer comes first,
// even when the main order is descending.
TEST_F(SquadListsTest, ListsAreSortedInBothDirections) {
    SortExtensions::Entries entries;
    // The person's number is also the day when he joined.
    for (auto footballer : {Forward(1, 70), Defender(2, 60), Forward(3, 50), Keeper(4, 80)}) {
        // Works for people 1 to 9, because the day has a fixed leading zero.
        footballer->get_dt = "2026-12-0" + std::to_string(footballer->id / 10) + " 12:00:00";
        entries.push_back(std::make_shared<GridListNodeData>());
        entries.back()->InitializeForUserFootballer(footballer, nullptr, FootballerGridPositionType::None);
    }
    // The countries 8, 9, 7 and 6 put the footballers in the order 4, 3, 1, 2.
    SetTable("m_footballer_person",
             "[{Id: 1, CountryId: 8}, {Id: 2, CountryId: 9}, {Id: 3, CountryId: 7}, {Id: 4, CountryId: 6}]");
    // Entry i is person i + 1. Levels, PAS and REA get orders of their own, but the plain sums of
    // the abilities keep the order of the powers: 820, 680, 620 and 940 for people 1 to 4.
    for (std::size_t i = 0; i < entries.size(); ++i) {
        UserFootballer& footballer = *entries[i]->UserFootballer;
        footballer.level = std::array{20, 40, 10, 30}[i];
        footballer.pas_base = std::array{30, 10, 40, 20}[i];
        footballer.rea_base = std::array{20, 10, 30, 40}[i];
    }
    // Locks footballer 3, who then leads the descending order by Favorite. The others follow from
    // weak to strong: 2, 1, 4.
    entries[2]->UserFootballer->lock_flag = UserFootballer::LockFlag::On;

    // Returns the numbers of the people in the sorted list.
    auto order = [&](FootballerSortType type, bool isAscending) {
        // Dividing by 10 removes the digit for the position, so footballer 31 appears as 3 and a
        // whole order fits in a short string.
        std::string ids;
        for (const auto& entry : SortExtensions::GetSortedNodeList(entries, type, isAscending))
            ids += std::to_string(entry->UserFootballer->id / 10);
        return ids;
    };

    using Sort = FootballerSortType;
    EXPECT_EQ(order(Sort::Total, true), "3214");
    EXPECT_EQ(order(Sort::Total, false), "4123");
    // With a descending direction, this still gives the order that Total has when ascending.
    EXPECT_EQ(order(Sort::Non, false), "3214");
    EXPECT_EQ(order(Sort::Position, true), "3124") << "within a position, the weaker footballer is first";
    // People 3 and 1 have five stars, 2 and 4 have one. Within each pair the weaker one comes
    // first: 50 before 70, then 60 before 80.
    EXPECT_EQ(order(Sort::Rarity, false), "3124");
    EXPECT_EQ(order(Sort::Get, true), "1234");
    EXPECT_EQ(order(Sort::Get, false), "4321");
    EXPECT_EQ(order(Sort::Favorite, false), "3214");
    EXPECT_EQ(order(Sort::Nationality, true), "4312");
    EXPECT_EQ(order(Sort::Lv, true), "3142");
    EXPECT_EQ(order(Sort::PAS, true), "2413");
    EXPECT_EQ(order(Sort::REA, true), "2134");
    // People 1 to 4 have the attribute types 2, 3, 4 and 1. Person 2 leads for Speed and person 1
    // for Balance; in both results the others follow by ascending type.
    EXPECT_EQ(order(Sort::Speed, true), "2413") << "those with the attribute are first";
    EXPECT_EQ(order(Sort::Balance, true), "1423");
}

// The mask with all bits set means that no filter is chosen. It is handled as a state of its own,
// not as a selection of every single flag.
TEST(FootballerFilter, AllIsASeparateState) {
    // The single flags are separate bits, and fw = 1 + 2 + 4 = 7 stands for the whole group of
    // forwards.
    constexpr int all = 65535, lwf = 1, st = 2, rwf = 4;
    constexpr int fw = lwf | st | rwf;
    struct {
        int mask, flag;
        bool isOn;
        int expected;
    } taps[] = {
        {.mask = all, .flag = lwf, .isOn = true, .expected = lwf},
        {.mask = lwf, .flag = fw, .isOn = true, .expected = fw},
        {.mask = fw, .flag = st, .isOn = false, .expected = lwf | rwf},
        {.mask = lwf | rwf, .flag = fw, .isOn = false, .expected = lwf | rwf},
        {.mask = lwf, .flag = lwf, .isOn = false, .expected = all},
        {.mask = all, .flag = lwf, .isOn = false, .expected = all},
        {.mask = fw, .flag = all, .isOn = true, .expected = all},
        {.mask = all, .flag = all, .isOn = false, .expected = all},
    };

    // Turning on lwf in the state "all" gives 1, not 65535 | 1, because the first choice replaces
    // that state. Turning off st in 7 leaves 5. Turning off fw in 5 changes nothing, since the
    // group wasn't completely on. If the last flag is turned off, the empty mask becomes "all"
    // again.
    for (const auto& tap : taps)
        EXPECT_EQ(FootballerFilter::MaskAfterTap(tap.mask, tap.flag, tap.isOn, all), tap.expected)
            << "mask " << tap.mask << " flag " << tap.flag << (tap.isOn ? " on" : " off");

    // The bit of lwf is set in `all`, but the button for it must not look selected.
    EXPECT_FALSE(FootballerFilter::IsOn(all, lwf, all));
    EXPECT_TRUE(FootballerFilter::IsOn(lwf | st | rwf, fw, all));
    // A group is on only if each of its bits is set: 1 & 7 is 1, not 7.
    EXPECT_FALSE(FootballerFilter::IsOn(lwf, fw, all));
}

}  // namespace
