#include <map>
#include <set>

#include "engine/core/Prefab.h"
#include "game/core/EnumAttribute.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/match/CommentaryTextDatabase.h"
#include "game/masterdata/match/CommentaryVariableType.h"
#include "game/masterdata/match/MasterMatchFinalizePhaseHighlightDatabase.h"
#include "game/masterdata/match/MatchFoulHighlightPickupDatabase.h"
#include "game/masterdata/match/MatchFreekickHighlightPickupDatabase.h"
#include "game/masterdata/match/MatchHighlightDatabase.h"
#include "game/masterdata/match/MatchHighlightPickupDatabase.h"
#include "game/masterdata/match/MatchMiscHighlightPickupDatabase.h"
#include "game/masterdata/match/MatchSceneDatabase.h"
#include "game/masterdata/match/StadiumDatabase.h"
#include "game/masterdata/skill/MasterSkillSpecialDatabase.h"
#include "game/masterdata/skill/SkillDatabase.h"
#include "game/masterdata/skill/SkillNormalDatabase.h"
#include "game/masterdata/text/LanguageDatabase.h"
#include "game/masterdata/text/TextDatabase.h"
#include "game/masterdata/tutorial/TutorialDatabase.h"
#include "game/masterdata/tutorial/TutorialFootballerDatabase.h"
#include "game/masterdata/tutorial/TutorialHighlightDatabase.h"
#include "game/masterdata/tutorial/TutorialTextDatabase.h"
#include "tests/sample/tables/SampleTables.h"

using namespace game;

namespace {

TEST_F(SampleTables, EveryMomentOfAMatchHasItsScenes) {
    for (int scene :
         {11, 12, 13, 14, 15, 21, 109, 110, 111, 112, 114, 115, 116, 117, 118, 132, 133, 137, 138, 139, 214})
        EXPECT_TRUE(MatchSceneDatabase::Get(scene).FileName.HasValue()) << scene;
    for (const auto& skill : MasterSkillSpecialDatabase::GetAll()) MatchSceneDatabase::Get(skill.Id);
    for (const auto& scene : MatchSceneDatabase::GetAll()) {
        EXPECT_TRUE(engine::Prefab::Exists("MatchPatternData/" + scene.FileName)) << scene.FileName;
        // A scene can only have the ID of a footballer's card if it shows his celebration (type 7).
        EXPECT_TRUE(scene.SceneType == 7 || !FootballerDatabase::TryGet(scene.Id)) << scene.Id;
    }

    for (const auto& highlight : MatchHighlightDatabase::GetAll()) {
        int scenes[] = {highlight.SceneId1, highlight.SceneId2,     highlight.SceneId3,   highlight.SceneId4,
                        highlight.SceneId5, highlight.SceneIdShoot, highlight.SceneIdGoal};
        for (int scene : scenes)
            if (scene) MatchSceneDatabase::Get(scene);
        EXPECT_TRUE(!highlight.KeyScene || scenes[highlight.KeyScene - 1]) << highlight.Id;
    }
    for (int id : {15, 16, 17}) EXPECT_GT(MatchHighlightDatabase::Get(id).SceneGrid1, 0);
    for (const auto& row : MatchHighlightPickupDatabase::GetAll()) {
        // A highlight has a goal scene if and only if it ends with a goal.
        EXPECT_EQ(MatchHighlightDatabase::Get(row.HighlightId).SceneIdGoal > 0, row.ShootResult == 1)
            << row.Id;
    }
    for (const auto& row : MatchFoulHighlightPickupDatabase::GetAll())
        MatchHighlightDatabase::Get(row.HighlightId);
    for (const auto& row : MatchFreekickHighlightPickupDatabase::GetAll())
        MatchHighlightDatabase::Get(row.HighlightId);
    for (const auto& row : MatchMiscHighlightPickupDatabase::GetAll())
        MatchHighlightDatabase::Get(row.HighlightId);
    for (const auto& row : MasterMatchFinalizePhaseHighlightDatabase::GetAll())
        MatchHighlightDatabase::Get(row.HighlightId);
}

TEST_F(SampleTables, EveryOutcomeHasAHighlight) {
    for (int action = 1; action <= 4; action++)
        for (auto [result, shot] : {std::pair(1, 1), {1, 2}, {1, 3}, {2, 2}})
            for (int row = 10; row <= 50; row += 10)
                for (int column = 1; column <= 5; column++)
                    EXPECT_TRUE(MatchHighlightPickupDatabase::GetData(action, result, shot, row + column));
}

TEST_F(SampleTables, CommentaryUsesKnownVariables) {
    std::set<std::string> names;
    for (const auto& member : EnumMembers<CommentaryVariableType>())
        if (auto type = static_cast<CommentaryVariableType>(member.value);
            type != CommentaryVariableType::Max)
            names.insert(GetStringValue(type));
    for (const auto& line : CommentaryTextDatabase::GetAll()) {
        MatchSceneDatabase::Get(line.SceneId);
        std::string text = TextDatabase::Get(line.CommentaryKey).TextEng;
        int count = 0;
        for (std::size_t from = 0, to; from < line.Variable.size(); from = to + 1, count++) {
            to = std::min(line.Variable.find(',', from), line.Variable.size());
            EXPECT_TRUE(names.contains(line.Variable.substr(from, to - from))) << line.Id;
            EXPECT_NE(text.find("{" + std::to_string(count) + "}"), std::string::npos) << text;
        }
        EXPECT_EQ(text.find("{" + std::to_string(count) + "}"), std::string::npos) << text;
    }
    for (int row = 10; row <= 50; row += 10)
        for (int column = 1; column <= 5; column++)
            TextDatabase::Get("MATCH_COMMENT_GRID_" + std::to_string(row + column));
}

// The type of a line of commentary says whose skills it mentions: 0 nobody's, 1 the attacker's, 2 the
// defender's, 3 both. Only the scenes of duels can have lines that mention skills.
TEST_F(SampleTables, CommentaryMentionsOnlySkillsThatWereUsed) {
    std::map<int, std::set<int>> types;  // commentary types by scene
    for (const auto& line : CommentaryTextDatabase::GetAll()) types[line.SceneId].insert(line.Type);
    for (const auto& highlight : MatchHighlightDatabase::GetAll()) {
        if (!highlight.KeyScene) continue;
        int slot = 0;
        for (int scene : {highlight.SceneId1, highlight.SceneId2, highlight.SceneId3, highlight.SceneId4,
                          highlight.SceneId5})
            if (bool isDuel = ++slot == highlight.KeyScene; scene) {
                EXPECT_EQ(types[scene], isDuel ? std::set({0, 1, 2, 3}) : std::set({0}))
                    << highlight.Id << ", scene " << scene;
            }
    }
}

TEST_F(SampleTables, StadiumsHaveAdvertisingBoards) {
    for (int id = 1; id <= 4; id++) {
        StadiumMaster stadium = StadiumDatabase::Get(id);
        EXPECT_FALSE(stadium.SceneName.empty());
        for (const auto& language : LanguageDatabase::GetAll())
            for (const auto& board : {stadium.AdNameLarge, stadium.AdNameMiddle, stadium.AdNameSmall})
                EXPECT_TRUE(IsInBundles("BannerImage/" + language.LanguageKey + board)) << board;
    }
}

// Tutorials on screens have a fixed number of pages, those in dialogs (IDs 700 to 710) any number.
TEST_F(SampleTables, TutorialsHaveAllTheirPages) {
    std::map<int, int> pages;  // number of pages in each tutorial, by TextGroupId
    for (const auto& text : TutorialTextDatabase::GetAll()) pages[text.GroupId]++;
    for (auto [id, count] : {std::pair(3001, 2), {3002, 10}, {4001, 2}, {4002, 1}, {5001, 4}})
        EXPECT_EQ(pages[TutorialDatabase::Get(id).TextGroupId], count) << id;
    EXPECT_GT(pages[TutorialDatabase::Get(1).TextGroupId], 0);
    for (int id = 700; id <= 710; ++id) {
        const auto texts = TutorialTextDatabase::GetGroup(TutorialDatabase::Get(id).TextGroupId);
        EXPECT_FALSE(texts.empty()) << id;
        for (const auto& text : texts)
            EXPECT_TRUE(IsInBundles("BannerImage/SubTutorial/" + text.TextKey + ".png")) << text.TextKey;
    }
}

TEST_F(SampleTables, TheTutorialMatchCanBePlayed) {
    std::set<int> footballers = {0}, textGroups = {0};
    for (const auto& footballer : TutorialFootballerDatabase::GetAll())
        footballers.insert(footballer.FootballerId);
    for (const auto& text : TutorialTextDatabase::GetAll()) textGroups.insert(text.GroupId);
    for (const auto& turn : TutorialHighlightDatabase::GetAll()) {
        SCOPED_TRACE(turn.Id);
        for (int id : {turn.OffenseFootballer, turn.DeffenseFootballer, turn.ShootFootballer,
                       turn.ChangeInFootballer, turn.ChangeOutFootballer})
            EXPECT_TRUE(footballers.contains(id)) << id;
        for (int skill : {turn.OffenseSkill, turn.DefenseSkill, turn.ShootSkill, turn.KeeperSkill})
            if (skill && !turn.SpecialSkill) SkillNormalDatabase::Get(skill);
        if (turn.HighlightPickupId) MatchHighlightPickupDatabase::Get(turn.HighlightPickupId);
        if (turn.SpecialSkill) {
            MasterSkillSpecialDatabase::Get(turn.SpecialSkill);
            SkillDatabase::Get(turn.OffenseSkill);  // logs an error if the special skill has no name
        }
        if (turn.NaviSceneId) MatchSceneDatabase::Get(turn.NaviSceneId);
        EXPECT_TRUE(textGroups.contains(turn.TutorialTextGroupId));
    }
    EXPECT_GE(TutorialHighlightDatabase::GetAll().size(), 4u);
}

}  // namespace
