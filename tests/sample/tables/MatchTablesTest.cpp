/*
 * Checks the tables that a match is played from: scenes, highlights, commentary, stadiums and the
 * tutorial match. A highlight is a sequence of up to seven scenes, the pickup tables choose a
 * highlight for a situation, and a line of commentary belongs to a scene and appears at an offset
 * within it. The tests first follow these references and then check rules that span several
 * tables, such as whether an outcome has a highlight or a line stays long enough to be read. In
 * many columns 0 means that there is nothing, so it is skipped before a lookup.
 */
#include <algorithm>
#include <map>
#include <set>
#include <sstream>
#include <vector>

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
#include "game/match/playback/MatchSceneData.h"
#include "tests/sample/tables/SampleTables.h"

using namespace game;

namespace {

TEST_F(SampleTables, EveryMomentOfAMatchHasItsScenes) {
    constexpr int scenes[] = {
        11,  12,  13,  14,  118, 132, 133,                 // fouls, cards and injuries
        15,  21,                                           // substitutions
        109, 110, 111, 112, 114, 115, 116, 117, 139, 214,  // before and after the match, and half-time
        137, 138,                                          // celebrations
    };
    for (int scene : scenes) EXPECT_TRUE(MatchSceneDatabase::Get(scene).FileName.HasValue()) << scene;
    // A special skill has no column for its scene: the scene has the same ID as the skill.
    for (const auto& skill : MasterSkillSpecialDatabase::GetAll()) MatchSceneDatabase::Get(skill.Id);
    for (const auto& scene : MatchSceneDatabase::GetAll()) {
        EXPECT_TRUE(engine::Prefab::Exists("MatchPatternData/" + scene.FileName)) << scene.FileName;
        // A scene can only have the ID of a footballer's card if it shows his celebration.
        constexpr int celebration = 7;
        // TryGet is used because a missing card is the usual, correct case here, whereas a failed
        // Get would log an error and fail the test.
        EXPECT_TRUE(scene.SceneType == celebration || !FootballerDatabase::TryGet(scene.Id)) << scene.Id;
    }
}

TEST_F(SampleTables, HighlightsConsistOfExistingScenes) {
    for (const auto& highlight : MatchHighlightDatabase::GetAll()) {
        const int scenes[] = {highlight.SceneId1,   highlight.SceneId2, highlight.SceneId3,
                              highlight.SceneId4,   highlight.SceneId5, highlight.SceneIdShoot,
                              highlight.SceneIdGoal};
        for (int scene : scenes)
            if (scene) MatchSceneDatabase::Get(scene);
        // KeyScene counts from 1 in the order of the array, and 0 means none. With a KeyScene of
        // 3, scenes[2], which is SceneId3, must be filled.
        EXPECT_TRUE(!highlight.KeyScene || scenes[highlight.KeyScene - 1]) << highlight.Id;
    }
    constexpr int offensiveSubstitution = 15, defensiveSubstitution = 16, changeOfTactics = 17;
    for (int id : {offensiveSubstitution, defensiveSubstitution, changeOfTactics})
        EXPECT_GT(MatchHighlightDatabase::Get(id).SceneGrid1, 0) << id;

    for (const auto& row : MatchHighlightPickupDatabase::GetAll()) {
        constexpr int goal = 1;
        const bool hasGoalScene = MatchHighlightDatabase::Get(row.HighlightId).SceneIdGoal > 0;
        // This works in both directions: a row for a goal needs a highlight with a goal scene, and
        // a row for any other result mustn't have one, or the player would see a goal that the
        // match doesn't count.
        EXPECT_EQ(hasGoalScene, row.ShootResult == goal) << row.Id;
    }
    // The remaining tables have no result to compare, so it is enough that their highlights exist.
    for (const auto& row : MatchFoulHighlightPickupDatabase::GetAll())
        MatchHighlightDatabase::Get(row.HighlightId);
    for (const auto& row : MatchFreekickHighlightPickupDatabase::GetAll())
        MatchHighlightDatabase::Get(row.HighlightId);
    for (const auto& row : MatchMiscHighlightPickupDatabase::GetAll())
        MatchHighlightDatabase::Get(row.HighlightId);
    for (const auto& row : MasterMatchFinalizePhaseHighlightDatabase::GetAll())
        MatchHighlightDatabase::Get(row.HighlightId);
}

// Returns the numbers of all grid cells on the pitch: 11 to 15, 21 to 25, and so on.
std::vector<int> GridCells() {
    std::vector<int> cells;
    // The tens digit is the row and the units digit the column, so row 3 and column 2 give cell
    // 32.
    for (int row = 1; row <= 5; row++)
        for (int column = 1; column <= 5; column++) cells.push_back(row * 10 + column);
    return cells;
}

TEST_F(SampleTables, EveryOutcomeHasAHighlight) {
    constexpr int won = 1, lost = 2;
    constexpr int goal = 1, noGoal = 2, blocked = 3;
    // A lost duel is combined with noGoal only, which leaves four pairs. With 4 actions and 25
    // cells, that makes 400 lookups.
    constexpr struct {
        int duel, shot;
    } outcomes[] = {{won, goal}, {won, noGoal}, {won, blocked}, {lost, noGoal}};
    for (int action = 1; action <= 4; action++)
        for (const auto& [duel, shot] : outcomes)
            for (int cell : GridCells())
                EXPECT_TRUE(MatchHighlightPickupDatabase::GetData(action, duel, shot, cell))
                    << "action " << action << ", duel " << duel << ", shot " << shot << ", cell " << cell;
}

TEST_F(SampleTables, CommentaryUsesKnownVariables) {
    std::set<std::string> knownNames;
    for (const auto& member : EnumMembers<CommentaryVariableType>()) {
        const auto type = static_cast<CommentaryVariableType>(member.value);
        // Max isn't the name of a variable, so a line that used it should fail.
        if (type != CommentaryVariableType::Max) knownNames.insert(GetStringValue(type));
    }

    for (const auto& line : CommentaryTextDatabase::GetAll()) {
        SCOPED_TRACE(line.Id);
        MatchSceneDatabase::Get(line.SceneId);
        const std::string text = TextDatabase::Get(line.CommentaryKey).TextEng;
        // Placeholders are numbered from 0 and written in braces, such as {0}.
        auto hasPlaceholder = [&](int number) {
            return text.find("{" + std::to_string(number) + "}") != std::string::npos;
        };
        int count = 0;
        std::istringstream variables(line.Variable);
        // The position of a name in the list is the number of its placeholder. For two names, {0}
        // and {1} must occur in the text, and count is 2 after the loop.
        for (std::string name; std::getline(variables, name, ','); count++) {
            EXPECT_TRUE(knownNames.contains(name)) << name;
            EXPECT_TRUE(hasPlaceholder(count)) << text;
        }
        // The next number mustn't occur, as it would have no variable. If the column is empty, the
        // loop doesn't run and this rules out {0}.
        EXPECT_FALSE(hasPlaceholder(count)) << text;
    }

    // The commentary can name the part of the pitch, so there has to be a text for all 25 cells.
    for (int cell : GridCells()) TextDatabase::Get("MATCH_COMMENT_GRID_" + std::to_string(cell));
}

// At the end of a highlight, the commentary disappears with the scene.
TEST_F(SampleTables, CommentaryCanBeReadBeforeTheHighlightEnds) {
    std::set<int> lastScenes;
    for (const auto& highlight : MatchHighlightDatabase::GetAll()) {
        // The scenes are listed from last to first, so the first one that isn't 0 is the one the
        // highlight ends with. This needs at least one scene in each highlight.
        const int scenes[] = {highlight.SceneIdGoal, highlight.SceneIdShoot, highlight.SceneId5,
                              highlight.SceneId4,    highlight.SceneId3,     highlight.SceneId2,
                              highlight.SceneId1};
        lastScenes.insert(*std::ranges::find_if(scenes, [](int scene) { return scene != 0; }));
    }
    std::map<int, float> durations;
    // Only the prefab knows how long its scene lasts, so it has to be instantiated. The set makes
    // sure that this happens once per scene, even if many highlights end with it. The fixture
    // clears the world afterwards.
    for (int scene : lastScenes) {
        const auto object =
            engine::Instantiate("MatchPatternData/" + MatchSceneDatabase::Get(scene).FileName);
        durations[scene] = object->Get<MatchSceneData>()->SceneTotalTime;
    }
    // In a scene of 4 seconds, a line with an offset of 2500 ms can be read for 1.5 seconds and
    // passes, while one at 2800 ms has 1.2 seconds and fails. A scene that ends any highlight is
    // checked, even if it is in the middle of others.
    constexpr float shortestTime = 1.3f;  // in seconds
    for (const auto& line : CommentaryTextDatabase::GetAll())
        if (lastScenes.contains(line.SceneId))
            EXPECT_GE(durations[line.SceneId] - static_cast<float>(line.OffsetMsec) / 1000, shortestTime)
                << line.Id;
}

// After a shot that doesn't lead to a goal, there is no other scene whose commentary could say how it ended.
TEST_F(SampleTables, CommentaryTellsHowFailedShotsEnd) {
    constexpr int earliestEnd = 1700;  // time of the earliest block, in milliseconds
    int count = 0;
    for (const auto& line : CommentaryTextDatabase::GetAll()) {
        const std::string scene = MatchSceneDatabase::Get(line.SceneId).FileName;
        // The table has no column for the kind of shot used here, so the start of the file name
        // decides.
        const bool isFailedShot = scene.starts_with("ShootMiss") || scene.starts_with("ShootSave") ||
                                  scene.starts_with("ShootBlock");
        if (!isFailedShot) continue;
        EXPECT_GE(line.OffsetMsec, earliestEnd) << line.Id << " appears before the end of the shot";
        count++;
    }
    // If the scenes were renamed, the loop would skip all lines and check nothing. This makes the
    // test fail instead.
    EXPECT_GT(count, 0);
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
                          highlight.SceneId5}) {
            // The slot must be counted before empty ones are skipped, because KeyScene refers to
            // the position and not to the number of filled slots. If SceneId1 is 0 and KeyScene is
            // 2, the duel is still SceneId2.
            const bool isDuel = ++slot == highlight.KeyScene;
            if (!scene) continue;
            // The sets must be equal, so a duel needs lines of all four types, and a scene without
            // commentary fails because its set is empty. It also follows that a scene can't be the
            // duel of one highlight and an ordinary scene of another.
            EXPECT_EQ(types[scene], isDuel ? std::set({0, 1, 2, 3}) : std::set({0}))
                << highlight.Id << ", scene " << scene;
        }
    }
}

TEST_F(SampleTables, StadiumsHaveAdvertisingBoards) {
    for (int id = 1; id <= 4; id++) {
        const StadiumMaster stadium = StadiumDatabase::Get(id);
        EXPECT_FALSE(stadium.SceneName.empty()) << id;
        // The boards are made for each language, so a stadium needs three pictures per language.
        for (const auto& language : LanguageDatabase::GetAll())
            for (const auto& board : {stadium.AdNameLarge, stadium.AdNameMiddle, stadium.AdNameSmall})
                EXPECT_TRUE(IsInBundles("BannerImage/" + language.LanguageKey + board)) << board;
    }
}

// Tutorials on screens have a fixed number of pages, those in dialogs (IDs 700 to 710) any number.
TEST_F(SampleTables, TutorialsHaveAllTheirPages) {
    // A tutorial refers to a group of texts, and each text in it is one page.
    auto countPages = [](int tutorial) {
        return TutorialTextDatabase::GetGroup(TutorialDatabase::Get(tutorial).TextGroupId).size();
    };
    constexpr int firstTutorial = 1;
    EXPECT_GT(countPages(firstTutorial), 0u);

    constexpr struct {
        int tutorial;
        std::size_t pages;
    } tutorialsOnScreens[] = {{3001, 2}, {3002, 10}, {4001, 2}, {4002, 1}, {5001, 4}};
    for (const auto& [tutorial, pages] : tutorialsOnScreens)
        EXPECT_EQ(countPages(tutorial), pages) << tutorial;

    // In dialogs, a page also has a picture named after the key of its text, so a new text needs a
    // new picture.
    for (int id = 700; id <= 710; ++id) {
        const auto texts = TutorialTextDatabase::GetGroup(TutorialDatabase::Get(id).TextGroupId);
        EXPECT_FALSE(texts.empty()) << id;
        for (const auto& text : texts)
            EXPECT_TRUE(IsInBundles("BannerImage/SubTutorial/" + text.TextKey + ".png")) << text.TextKey;
    }
}

TEST_F(SampleTables, TheTutorialMatchCanBePlayed) {
    // With 0 in both sets, fields that aren't used pass the checks below without a special case.
    std::set<int> footballers = {0}, textGroups = {0};  // 0: none
    // The turns refer to the FootballerId of these rows, not to the IDs of the rows themselves.
    for (const auto& footballer : TutorialFootballerDatabase::GetAll())
        footballers.insert(footballer.FootballerId);
    for (const auto& text : TutorialTextDatabase::GetAll()) textGroups.insert(text.GroupId);

    EXPECT_GE(TutorialHighlightDatabase::GetAll().size(), 4u);
    for (const auto& turn : TutorialHighlightDatabase::GetAll()) {
        SCOPED_TRACE(turn.Id);
        for (int id : {turn.OffenseFootballer, turn.DeffenseFootballer, turn.ShootFootballer,
                       turn.ChangeInFootballer, turn.ChangeOutFootballer})
            EXPECT_TRUE(footballers.contains(id)) << id;
        // In a turn with a special skill, these columns aren't looked up as normal skills. The
        // special skill has its own check below.
        for (int skill : {turn.OffenseSkill, turn.DefenseSkill, turn.ShootSkill, turn.KeeperSkill})
            if (skill && !turn.SpecialSkill) SkillNormalDatabase::Get(skill);
        if (turn.HighlightPickupId) {
            // All scenes before the shot show the same footballer, so he can't pass in the first one.
            const int highlight = MatchHighlightPickupDatabase::Get(turn.HighlightPickupId).HighlightId;
            const int opening = MatchHighlightDatabase::Get(highlight).SceneId1;
            const std::string name = MatchSceneDatabase::Get(opening).FileName;
            EXPECT_FALSE(name.starts_with("Pass") || name.starts_with("Throw")) << name;
        }
        // A special skill needs a row in both tables.
        if (turn.SpecialSkill) {
            MasterSkillSpecialDatabase::Get(turn.SpecialSkill);
            SkillDatabase::Get(turn.SpecialSkill);  // logs an error if the special skill has no name
        }
        if (turn.NaviSceneId) MatchSceneDatabase::Get(turn.NaviSceneId);
        EXPECT_TRUE(textGroups.contains(turn.TutorialTextGroupId));
    }
}

}  // namespace
