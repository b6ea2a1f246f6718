/*
 * Checks lookups that turn rows of master tables into values for display: the experience bar of a
 * club, the squad sets of a team type and the descriptions of match missions. Each test first sets
 * the tables or texts it needs and then calls the lookups, which read them from shared managers.
 * The fixture resets this shared state afterwards.
 */
#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/TextManager.h"
#include "game/masterdata/competition/ChallengeMasterHelper.h"
#include "game/masterdata/competition/ClubDatabase.h"
#include "game/masterdata/competition/TeamAddConditionDatabase.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

class CompetitionRules : public testing::Test {
protected:
    // A destructor runs even if an ASSERT has ended the test early.
    ~CompetitionRules() {
        TextManager::Instance().Initialize();
        engine::World::Clear();
    }
};

TEST_F(CompetitionRules, ClubLevelsDetermineTheExperienceBar) {
    // ExpRequire is the total experience at which a level begins. The bar shows the part gained
    // since then: at level 2 with 150 points, 150 - 100 = 50 of 300 - 100 = 200.
    SetTable("m_club", R"([
        {Level: 1}, {Level: 2, ExpRequire: 100}, {Level: 3, ExpRequire: 300}, {Level: 4, ExpRequire: 300}])");
    struct {
        int level, exp;
        const char* text;
        float fill;
        bool isMax;
    } cases[] = {{1, 40, "40 / 100", 0.4f, false},
                 {2, 150, "50 / 200", 0.25f, false},
                 {2, INT_MIN, "-2147483748 / 200", -10737418.74f, false},  // INT_MIN - 100 doesn't overflow
                 {3, 310, "0/0", 1, false},  // levels 3 and 4 require the same experience
                 {4, 310, "0/0", 1, true},
                 {9, 310, "0/0", 1, true}};
    // Level 9 has no row and counts as the highest level. Level 3 has a full bar without being the
    // highest.
    for (const auto& c : cases) {
        SCOPED_TRACE("level " + std::to_string(c.level) + ", experience " + std::to_string(c.exp));
        const auto info = ClubDatabase::GetLevelInfo(c.level, c.exp);
        EXPECT_EQ(info.level, std::to_string(c.level));
        EXPECT_EQ(info.exp, c.text);
        EXPECT_FLOAT_EQ(info.fill, c.fill);
        EXPECT_EQ(info.isMax, c.isMax);
    }

    const auto text = engine::SceneObject::NewRect("text", nullptr)->AddComponent<engine::Text>();
    const auto bar = engine::SceneObject::NewRect("bar", nullptr)->AddComponent<engine::Image>();
    // The first argument may be null; the other two are still filled in.
    ClubDatabase::DisplayLevelInfo(nullptr, text, bar, 2, 150);
    EXPECT_EQ(text->GetText(), "50 / 200");
    EXPECT_FLOAT_EQ(bar->GetFillAmount(), 0.25f);
}

TEST_F(CompetitionRules, SquadSetsAreFoundByTeamType) {
    SetTable("m_team_add_condition",
             "[{Id: 9, TeamType: 1, SetId: 3}, {Id: 2, TeamType: 2}, {Id: 1, TeamType: 1, SetId: 2}]");

    const auto sets = TeamAddConditionDatabase::GetByTeamType(TeamType::Challenge);
    ASSERT_EQ(sets.size(), 2u);
    // The row with Id 9 comes first, as in the table: the result isn't sorted by Id.
    EXPECT_EQ(sets[0].SetId, 3);

    EXPECT_TRUE(TeamAddConditionDatabase::GetByTeamType(TeamType::None).empty());
}

TEST_F(CompetitionRules, MissionDescriptionsDependOnTheMissionType) {
    TextManager::Instance().DicTexts = {{"CHALLENGE_BONUS_7_DESCRIPTION", "Win"},
                                        {"CHALLENGE_BONUS_12_DESCRIPTION", "No goal against"}};
    ChallengeMatchMaster match;
    match.MissionType1 = 7;
    match.MissionType2 = 12;

    ChallengeMasterHelper helper;
    EXPECT_EQ(helper.GetMatchMissionName(match, 1), "Win");
    EXPECT_EQ(helper.GetMatchMissionName(match, 2), "No goal against");
    // MissionType3 isn't set and reads as 0. There is no text for that key, so the key itself is
    // returned. The number 4 falls back to the first mission.
    EXPECT_EQ(helper.GetMatchMissionName(match, 3), "CHALLENGE_BONUS_0_DESCRIPTION");
    EXPECT_EQ(helper.GetMatchMissionName(match, 4), "Win");
}

}  // namespace
