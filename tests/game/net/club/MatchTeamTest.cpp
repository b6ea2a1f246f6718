/*
 * Checks how line-ups are copied, compared and written as JSON, and how the cells of the pitch are
 * numbered. A MatchTeam is filled from a player's saved UserTeam or from the MasterChallengeTeam
 * of a computer club. In code, members and cells are reached by slot through FootballerId and
 * Cell, while the JSON has a named field for each of them, and the tests compare one view with the
 * other. GridHelper turns a running index into a cell number and back, and derives a footballer's
 * line from his cell.
 */
#include "game/net/club/MatchTeam.h"

#include <gtest/gtest.h>

#include "game/core/TextManager.h"
#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/net/JsonUtility.h"
#include "game/net/club/ChallengeTeams.h"
#include "game/net/club/GridHelper.h"
#include "game/net/club/UserTeam.h"

using namespace game;

namespace {

// Returns a team with the members 100 to 117, whose outfield players stand on every other cell.
UserTeam SavedTeam() {
    UserTeam team;
    // The ID shows the slot: 100 to 109 are the outfield players, 110 is the goalkeeper, and 111
    // to 117 are the substitutes.
    for (int slot = 0; slot < UserTeam::SlotCount; ++slot) team.FootballerId(slot) = 100 + slot;
    // Slot 0 gets index 0, which is cell 11, slot 1 gets index 2, and so on, so no two players
    // share a cell.
    for (int slot = 0; slot < UserTeam::FieldSlotCount; ++slot)
        team.Cell(slot) = GridHelper::CellOf(slot * 2);
    team.id = 7;
    team.team_type = 2;
    team.team_set_id = 2;
    return team;
}

TEST(MatchTeam, CopiesASavedTeam) {
    // A default name is assembled from two texts, the one for the key in team_name and the letter
    // of the set, here B for team_set_id 2.
    TextManager::Instance().DicTexts = {{"TEAM_NAME_TEAM", "Team"}, {"TEAM_NAME_UNIT_B", "B"}};
    UserTeam savedTeam = SavedTeam();
    // A formation of 0 becomes 1 in the copy, while the tactic is taken over as it is.
    savedTeam.formation_id = 0;
    savedTeam.tactic_id = 4;
    savedTeam.team_name = "TEAM_NAME_TEAM";

    MatchTeam team;
    team.CopyFromUserTeam(savedTeam);

    EXPECT_EQ(team.team_name, "Team B");
    EXPECT_EQ(team.formation_id, 1);
    EXPECT_EQ(team.tactic_id, 4);
    EXPECT_EQ(team.user_footballer_captain_id, 103) << "without a captain, the fourth member becomes captain";
    EXPECT_EQ(team.GetUserFootballerIDList(), savedTeam.GetUserFootballerIDList());

    auto cells = team.GetStartAndBenchUserFootballerGridPositionList();
    EXPECT_EQ(cells.front(), 11);
    // The goalkeeper and the substitutes have fixed cells.
    EXPECT_EQ(std::vector<int>(cells.begin() + 10, cells.end()),
              (std::vector<int>{90, 101, 102, 103, 104, 105, 106, 107}));

    // A name that isn't a text key is kept without a letter, so the set ID 9 doesn't matter.
    savedTeam.team_name = "Night Owls";
    savedTeam.team_set_id = 9;
    savedTeam.user_footballer_captain_id = 105;
    // Copying into a team that is already filled replaces its old name and captain.
    team.CopyFromUserTeam(savedTeam);
    EXPECT_EQ(team.team_name, "Night Owls");
    EXPECT_EQ(team.user_footballer_captain_id, 105);

    // The texts are in a singleton and would otherwise still be there in later tests.
    TextManager::Instance().Initialize();
}

TEST(MatchTeam, CopiesTheLineUpOfAComputerClub) {
    // The same values under two sets of names: fields has those of the computer club, expected
    // those that a MatchTeam writes.
    boost::json::object fields, expected;
    for (int i = 1; i <= 10; ++i) {
        const std::string number = std::to_string(i);
        fields["challenge_footballer_id_" + number] = expected["user_footballer" + number + "_id"] = 100 + i;
        fields["footballer_" + number + "_pos"] = expected["user_footballer" + number + "_pos"] =
            GridHelper::CellOf(i);
    }
    fields["challenge_footballer_id_gk"] = expected["user_footballer_gk_id"] = 111;
    fields["footballer_captain_id"] = expected["user_footballer_captain_id"] = 105;
    for (int i = 1; i <= 7; ++i)
        fields["challenge_footballer_id_bench_" + std::to_string(i)] =
            expected["user_footballer_bench" + std::to_string(i) + "_id"] = 111 + i;
    MasterChallengeTeam opponent;
    constexpr bool isLenient = true;  // the other fields are missing
    JsonUtility::JsonToObject(fields, opponent, isLenient);

    MatchTeam team;
    team.CopyFromChallengeTeam(opponent, ChallengeMatchMaster());

    // Through JSON, the copy can be checked by field name. Fields that aren't in expected are not
    // compared.
    const auto copied = JsonUtility::ToJson(team);
    for (const auto& [name, value] : expected) EXPECT_EQ(copied.at(name), value) << name;
    // The slots follow the order of the IDs: 101 to 110 for the outfield players, 111 for the
    // goalkeeper and 112 to 118 for the bench. This fails if the fields are right but assigned to
    // the wrong slots.
    for (int slot = 0; slot < MatchTeam::SlotCount; ++slot) EXPECT_EQ(team.FootballerId(slot), 101 + slot);
}

TEST(MatchTeam, DiffersIfSavingWouldChangeTheTeam) {
    MatchTeam origin;
    origin.CopyFromUserTeam(SavedTeam());
    // Of these changes, the name alone doesn't count as a difference. Slot 17 is the last
    // substitute and slot 9 the last outfield player, so the comparison has to reach the end of
    // both lists.
    struct {
        const char* what;
        std::function<void(MatchTeam&)> change;
        bool isDifferent;
    } cases[] = {
        // what, change, isDifferent
        {"nothing", [](MatchTeam&) {}, false},
        {"name", [](MatchTeam& team) { team.team_name = "Other"; }, false},
        {"bench", [](MatchTeam& team) { team.FootballerId(17) = 1; }, true},
        {"cell", [](MatchTeam& team) { team.Cell(9) = 55; }, true},
        {"captain", [](MatchTeam& team) { team.user_footballer_captain_id = std::nullopt; }, true},
        {"tactic", [](MatchTeam& team) { team.tactic_id = 5; }, true},
    };

    for (const auto& [what, change, isDifferent] : cases) {
        // A fresh copy for each case, or the changes would add up.
        MatchTeam edited = origin;
        change(edited);
        EXPECT_EQ(MatchTeam::IsDifferenceTeams(edited, origin), isDifferent) << what;
    }
}

TEST(MatchTeam, SerializesFieldsInTheServersOrder) {
    auto json = JsonUtility::ToJson(MatchTeam());
    std::vector<std::string> names;
    // A Boost.JSON object is iterated in the order in which its members were inserted, so the
    // names appear as they were written.
    for (const auto& [name, value] : json) names.emplace_back(name);

    // Ends the test if the number is wrong, since the range of eight names below must exist.
    ASSERT_EQ(names.size(), 39u);
    EXPECT_EQ(std::vector(names.begin(), names.begin() + 8),
              (std::vector<std::string>{"myPath", "team_type", "team_set_id", "current_flag", "team_name",
                                        "formation_id", "tactic_id", "user_footballer1_id"}));
    EXPECT_EQ(names.back(), "user_footballer10_pos");
}

TEST(GridHelper, ConvertsCellNumbers) {
    for (int index = 0; index < GridHelper::Cells; ++index)
        EXPECT_EQ(GridHelper::IndexOf(GridHelper::CellOf(index)), index);

    // Mirroring reverses the row, the tens digit, and keeps the column: row 1 becomes row 5, and
    // row 3 stays.
    EXPECT_EQ(GridHelper::GridMirrorPosition(11), 51);
    EXPECT_EQ(GridHelper::GridMirrorPosition(33), 33) << "a cell in the middle of the pitch";
}

TEST(GridHelper, TheRowOfACellDeterminesTheLine) {
    // The tens digit decides: row 1 is attack, rows 2 to 4 are midfield with 21 and 45 at its
    // corners, and row 5 is defence. 90 is the goalkeeper's cell, and a substitute's cell such as
    // 101 has no line.
    struct {
        int cell;
        FootballerPositionType line;
    } cases[] = {{15, FootballerPositionType::Fw}, {21, FootballerPositionType::Mf},
                 {45, FootballerPositionType::Mf}, {51, FootballerPositionType::Df},
                 {90, FootballerPositionType::Gk}, {101, FootballerPositionType::None}};
    for (auto [cell, line] : cases) EXPECT_EQ(GridHelper::GridFromPosition(cell), line) << cell;
}

}  // namespace
