/*
 * Plays match scenes in a simulated match and checks what a viewer would notice: who is on the
 * pitch, how footballers and ball move, which effects are visible, and what the panels and the
 * score say. Most tests set up the stage, start a highlight, and then either look at it after a
 * fixed number of frames or check every frame until the player's state is no longer Running. A
 * frame lasts a thirtieth of a second. For commentary, goals and duels, PanelRecorder takes the
 * place of the manager's panels and records the calls that it receives.
 */
#include <cmath>
#include <glm/geometric.hpp>
#include <map>

#include "engine/core/Screen.h"
#include "engine/draw/FullscreenTexture.h"
#include "engine/storage/File.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/TextManager.h"
#include "game/match/playback/MatchPanels.h"
#include "game/ui/dialog/CommonDialog.h"
#include "tests/game/assets/Bundles.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/match/MatchStageFixture.h"

using namespace game;

namespace {

class MatchStageTest : public MatchStageFixture {};

// Each club has 11 starters and 7 footballers on the bench, which makes 36 in all. SetUpStage
// gives up silently after 300 frames, so the limit of 60 also catches a stage that never becomes
// ready.
TEST_F(MatchStageTest, IsReadyWithinTwoSecondsWithThirtySixFootballers) {
    SetUpStage();
    EXPECT_EQ(manager->FootballerControllers.size(), 36u);
    EXPECT_LE(setUpFrames, 60);  // two seconds
    EXPECT_TRUE(VisibleMatchIDs().empty());

    const auto screen = engine::World::FindFirst<engine::FullscreenTexture>();
    ASSERT_TRUE(screen);
    // The match camera draws into a texture. The match is only visible if the full-screen object
    // shows that same texture.
    EXPECT_EQ(screen->Texture, player->CameraObject->Target);
}

// Downloaded stadiums replace built-in ones with the same name, such as "stadium01".
TEST_F(MatchStageTest, LoadsADownloadedStadium) {
    auto assets = AssetBundleManager::Instance();
    assets->Initialize();
    for (const std::string name : {"arena", "stadium01"}) {
        const std::string folder = assets->LoadPath + "common/stadium/" + name + "/";
        engine::WriteFile(folder + "dependency", MakeBundle({{"dependency.txt", ""}}));
        // The stadium inside the bundle is called "Arena" in both cases, so that the check can
        // tell the downloaded "stadium01" from the built-in one.
        engine::WriteFile(folder + name, MakeBundle({{name + ".json", R"({"name": "Arena"})"}}));

        // Without this reset, the second round would find the stadium of the first one, and
        // RunUntil would not wait for the new one.
        player->StatdiumObject = nullptr;
        player->StartRoutine(player->StadiumInitialize(name));
        RunUntil([&] { return bool(player->StatdiumObject); });

        EXPECT_EQ(player->StatdiumObject->name, "Arena") << name;
    }
}

TEST_F(MatchStageTest, ItsRenderTextureFollowsTheWindowSize) {
    const auto& camera = player->CameraObject;
    const auto screen = [&] { return camera->Object()->Find("RenderTextureCamera")->Get<engine::Camera>(); };

    // While a scene is loading, the screen camera is disabled. Resizing the window must not enable it.
    screen()->SetEnabled(false);
    engine::Screen::SetSize({700, 900});
    Run(1);
    // The texture has half the width and half the height of the window: 700 x 900 becomes 350 x
    // 450.
    EXPECT_EQ(camera->PixelSize(), glm::vec2(350, 450));
    EXPECT_FALSE(screen()->IsEnabled());

    // The window size is static and would outlast this test, so it is set back for the tests that
    // follow.
    engine::Screen::SetSize({1334, 750});
}

TEST_F(MatchStageTest, ATallWindowShowsAsMuchOfTheSidesAsASquareOne) {
    SetUpStage();
    StartHighlight(
        {{.SceneName = "Pass01", .OffenseFootballerIDs = {7}, .DefenseFootballerIDs = {105, 111}}});
    Run(2);
    // The width at a distance of 1 is the visible height there times the aspect ratio. At 640 x
    // 1050 the ratio is about 0.61, so the camera must show about 1.64 times the height that it
    // shows in a square window to keep the same width.
    const auto visibleWidth = [&](glm::vec2 windowSize) {
        engine::Screen::SetSize(windowSize);
        Run(1);
        return player->CameraObject->VisibleHeightAt(1) * engine::Screen::Aspect();
    };
    EXPECT_NEAR(visibleWidth({640, 1050}), visibleWidth({750, 750}), 0.01f);

    engine::Screen::SetSize({1334, 750});
}

TEST_F(MatchStageTest, ShowsTheRightFootballersWhicheverTeamAttacks) {
    SetUpStage();
    for (const char* scene : {"Pass01", "Goal01", "Freekick_goal01", "Dribble02R"})
        for (bool attacks : {true, false}) {
            SCOPED_TRACE(scene + std::string(attacks ? " attacking" : " defending"));
            const int attacker = attacks ? 7 : 107;
            const int defender = attacks ? 105 : 5;
            const int keeper = attacks ? 111 : 11;
            StartHighlight({{.SceneName = scene,
                             .OffenseFootballerIDs = {attacker},
                             .DefenseFootballerIDs = {defender, keeper}}},
                           attacks);
            Run(2);
            // Model indices count the starters of the player's club from 0 and those of the
            // opponent from 11. The match ID 7 therefore has the index 6, and 107 has 11 + 6 = 17.
            EXPECT_EQ(manager->OrderModelIndexs[0], attacks ? 6 : 17);
            EXPECT_EQ(VisibleMatchIDs().count(defender), 1u);

            // Both goalkeepers must be in their own goals. The player's club attacks towards +z.
            EXPECT_LT(PositionOf(11).z, -28);
            EXPECT_GT(PositionOf(111).z, 28);

            EXPECT_GT(PlayToTheEnd(), 1.5f);
            // PlayToTheEnd also returns if the minute is over or the highlight was stopped. Only
            // this state proves that the scene was played to its end.
            EXPECT_EQ(player->State, Player::RunState::Played);
        }
}

TEST_F(MatchStageTest, MatchIdsArentConfusedWithCardIds) {
    // The third footballer has the card ID 7, which is also the match ID of the seventh footballer.
    manager->MyTeamStartingMemberDatas[2]->ID = 7;
    SetUpStage();

    auto turn = std::make_shared<MatchTurnData>(true);
    turn->OffenseFootballerID = 7;
    // The skill only has to exist, so that GetDuelSkill has something to return for the right
    // footballer.
    turn->OffenseSkillNormalMaster = SkillNormalMaster();
    StartHighlight({{.SceneName = "Dribble02", .IsKeyScene = true, .OffenseFootballerIDs = {7}}}, true, turn);
    Run(2);

    EXPECT_EQ(manager->OrderModelIndexs[0], 6);
    // Index 6 holds the match ID 7, which the turn names as the attacker. Index 2 has the match ID
    // 3 and merely shares the number 7 as its card ID, so a lookup by card would give the skill to
    // the wrong footballer.
    EXPECT_TRUE(manager->GetDuelSkill(true, &*manager->MyTeamStartingMemberDatas[6]));
    EXPECT_FALSE(manager->GetDuelSkill(true, &*manager->MyTeamStartingMemberDatas[2]));
}

TEST_F(MatchStageTest, PassesReachTheirReceiver) {
    SetUpStage();
    for (bool attacks : {true, false}) {
        SCOPED_TRACE(attacks ? "attacking" : "defending");
        const int passer = attacks ? 7 : 107;
        const int receiver = attacks ? 9 : 109;
        StartHighlight({{.SceneName = "Pass01", .OffenseFootballerIDs = {passer, receiver}}}, attacks);

        // The checks follow the pass in time: after 15 frames (0.5 s) the ball is still with the
        // passer, after 60 (2 s) it is far from both, and after 105 (3.5 s) it has arrived.
        Run(15);
        EXPECT_LT(glm::distance(Ball(), PositionOf(passer)), 1.3f);

        Run(45);  // the ball is on its way
        EXPECT_GT(glm::distance(Ball(), PositionOf(passer)), 2.0f);
        EXPECT_GT(glm::distance(Ball(), PositionOf(receiver)), 2.0f);

        Run(45);
        EXPECT_LT(glm::distance(Ball(), PositionOf(receiver)), 1.5f);
        PlayToTheEnd();
    }
}

// In the first scene, the attacker runs all the time, in two movements. In the second one, the receiver of a
// pass stops the ball and runs on with it.
TEST_F(MatchStageTest, FootballersNeitherStopNorReachFullSpeedWithinAFrame) {
    SetUpStage();
    // Each pair names a scene and the match ID of the footballer to watch: the attacker in the
    // dribble, the receiver in the pass.
    for (auto [scene, runner] : {std::pair("Dribble02", 7), {"Pass01", 9}}) {
        SCOPED_TRACE(scene);
        StartHighlight({{.SceneName = scene, .OffenseFootballerIDs = {7, 9}}});
        // The first frames are left out, so that putting the footballers in their starting places
        // doesn't count as movement.
        Run(2);
        std::vector<float> speeds;  // in metres per second
        for (int frame = 0; frame < 100; ++frame) {
            const glm::vec3 before = PositionOf(runner);
            Run(1);
            speeds.push_back(glm::distance(before, PositionOf(runner)) * 30);
        }
        // The speed may change by up to 4 m/s from one frame to the next. A footballer who covers
        // 0.2 m per frame runs at 6 m/s, so stopping dead would be a change of 6 and fail.
        for (std::size_t i = 1; i < speeds.size(); ++i) EXPECT_NEAR(speeds[i], speeds[i - 1], 4) << i;
        PlayToTheEnd();
    }
}

// In this scene, a shot enters the goal off the post.
TEST_F(MatchStageTest, TheBallKeepsMovingWhenItRebounds) {
    SetUpStage();
    StartHighlight({{.SceneName = "Goal04"}});
    Run(2);
    constexpr float net = 36.5f;
    // The loop has no limit of its own. It ends when the ball reaches the net, or when the
    // assertion below leaves the test, which is why that must be an ASSERT and not an EXPECT: a
    // ball that lies still in front of the net would keep it running forever.
    for (int frame = 0; Ball().z < net; ++frame) {
        const glm::vec3 before = Ball();
        Run(1);
        // A distance of 0.1 m per frame is 3 m/s, so even a single frame of standstill at the post
        // is noticed.
        ASSERT_GT(glm::distance(before, Ball()), 0.1f) << frame;
    }
}

TEST_F(MatchStageTest, ARingMarksTheMainFootballerOfAScene) {
    SetUpStage();
    StartHighlight({{.SceneName = "Pass01", .OffenseFootballerIDs = {7, 9}},
                    {.SceneName = "Dribble02", .OffenseFootballerIDs = {9}}});

    std::map<std::string, int> seen;  // number of checks in which a ring was visible, by scene
    // Looks at every third frame, starting with the third one.
    for (Run(3); player->State == Player::RunState::Running; Run(3)) {
        const std::string scene = manager->CurrentSceneData->Object()->name;
        // The main footballer is the first one in the list of each scene: 7 in the pass, 9 in the
        // dribble.
        const int mainFootballer = scene == "Pass01" ? 7 : 9;
        for (const auto& [key, effect] : manager->EffectPrefabObjects) {
            // Entries of the map can be empty, so the pointer is tested before its name and state
            // are read.
            const bool isRing = effect && effect->ActiveSelf() && effect->name == "presentationEffect_01";
            if (!isRing) continue;
            EXPECT_LT(glm::distance(effect->transform.Position(), PositionOf(mainFootballer)), 0.5f) << scene;
            ++seen[scene];
        }
    }

    // More than 20 checks, three frames apart, mean that the ring was visible for about two
    // seconds. A scene without any ring has the count 0 here, because the map creates missing
    // entries, and fails as well.
    EXPECT_GT(seen["Pass01"], 20);
    EXPECT_GT(seen["Dribble02"], 20);
}

TEST_F(MatchStageTest, DustSettlesInsteadOfVanishing) {
    constexpr int emittingFrames = 24;  // until the scene stops the effect
    SetUpStage();
    StartHighlight({{.SceneName = "Foul01"}});
    int visibleFrames = 0;
    for (; player->State == Player::RunState::Running; Run(1))
        for (const auto& [key, effect] : manager->EffectPrefabObjects)
            if (effect && effect->ActiveSelf() && effect->name == "smokeEffect_01") ++visibleFrames;
    // Dust that vanished as soon as the scene stops the effect would be visible during the
    // emitting frames only.
    EXPECT_GT(visibleFrames, emittingFrames);
}

TEST_F(MatchStageTest, SkippingStopsTheBallAndAllEffectsAndSounds) {
    SetUpStage();
    // Skips right after the start, after two thirds of a second and after 50 frames, because
    // different effects and sounds can be active at each of these moments.
    for (int frames : {1, 20, 50}) {
        SCOPED_TRACE(std::to_string(frames) + " frames");
        StartHighlight({{.SceneName = "Shoot01"}, {.SceneName = "Goal01"}});
        Run(frames);

        player->Stop();
        EXPECT_EQ(player->State, Player::RunState::Stopped);
        EXPECT_FALSE(manager->BallController->EffectEnabled());

        // The position is taken after Stop and compared exactly, so a ball that rolls on even
        // slightly in the next ten frames fails.
        const glm::vec3 ball = Ball();
        Run(10);
        EXPECT_EQ(Ball(), ball);
        EXPECT_EQ(manager->LoopSoundPlayingID, 0);
        EXPECT_TRUE(manager->EffectPrefabObjects.empty());
    }

    // The three skipped highlights must leave nothing behind that shortens or delays the next one:
    // it has to last between 1.75 and 2.05 seconds.
    StartHighlight({{.SceneName = "Goal01"}});
    EXPECT_NEAR(PlayToTheEnd(), 1.9f, 0.15f);
}

TEST_F(MatchStageTest, ASkillShowsAllEffectsThatItsTableNames) {
    SetUpStage();
    // The tables must be filled before the skill 1013 is looked up in the database below.
    SetSampleTables();
    auto turn = std::make_shared<MatchTurnData>(true);
    turn->ShooterFootballerID = 7;
    turn->ShooterSkillID = 1013;
    turn->ShooterSkillNormalMaster = SkillNormalDatabase::Get(1013);
    // SetUpStage has initialized the effects with an empty list of turns. This second call passes
    // the turn whose skill is about to be shown, and the 30 frames give the routine time to
    // finish.
    player->StartRoutine(player->EffectInitialize({turn}, false));
    Run(30);

    StartHighlight({{.SceneName = "Shoot01",
                     .IsShootScene = true,
                     .IsParameterScene = true,
                     .OffenseFootballerIDs = {7}}},
                   true, turn);
    // The effects appear at different moments, so their names are collected over the whole
    // highlight and compared at the end.
    std::set<std::string> shown;
    const auto& ball = manager->BallController;
    for (; player->State == Player::RunState::Running; Run(1)) {
        for (const auto& [key, effect] : manager->EffectPrefabObjects)
            if (effect && effect->ActiveSelf()) shown.insert(effect->name);
        // Trails are kept by the ball and not by the manager. An active trail only counts while
        // the effects of the ball are enabled.
        for (const auto& [key, trail] : ball->EffectList)
            if (ball->EffectEnabled() && trail && trail->ActiveSelf()) shown.insert(trail->name);
    }

    for (const char* effect : {"hitEffect_01_lv03", "trailEffect_01_lv03", "burstEffect_01_lv03",
                               "auraEffect_01_lv03", "areaEffect_01_lv03"})
        EXPECT_TRUE(shown.contains(effect)) << effect;
    EXPECT_TRUE(shown.contains("smokeEffect_01")) << "a defender who slides must raise dust";
}

// The colour of the glow indicates the rarity of the recruited footballer before he is revealed.
TEST_F(MatchStageTest, TheBallGlowsInTheDarkWhileAFootballerIsRecruited) {
    SetUpStage();
    player->IsGachaScene = true;
    for (bool isKeeper : {false, true}) {
        SCOPED_TRACE(isKeeper ? "goalkeeper" : "outfield player");
        manager->BallEffectAlwaysOn = isKeeper;
        const std::vector<std::string> playerCuts = {"Chesttrap", "balldrop", "Shoot"};
        const std::vector<std::string> keeperCuts = {"Gk_Sidedive", "Gk_Standup", "Gk_BallThrow"};
        std::vector<HighlightScene> cuts;
        for (const std::string& cut : isKeeper ? keeperCuts : playerCuts)
            cuts.push_back({.SceneName = "Recruit_Cut04_" + cut, .OffenseFootballerIDs = {1}});
        StartHighlight(cuts);

        int visibleFrames = 0, glowingFrames = 0;
        const auto& ball = manager->BallController;
        for (; player->State == Player::RunState::Running; Run(1)) {
            // Frames in which the ball itself is hidden count neither for nor against the glow.
            if (!ball->ObjectParent()->ActiveSelf()) continue;
            ++visibleFrames;
            if (ball->EffectEnabled()) ++glowingFrames;
        }
        // Keeps the next check meaningful: if the ball were never visible, 0 >= 0 - 3 would hold
        // and prove nothing.
        EXPECT_GT(visibleFrames, 60);
        EXPECT_GE(glowingFrames, visibleFrames - 3);  // single frames between two movements don't matter
    }
}

// On slow devices, highlights play in slow motion. All other screens always run at normal speed, even if the
// match screen closes during a highlight.
TEST_F(MatchStageTest, SlowFramesOnlySlowDownTheMatch) {
    SetUpStage();
    StartHighlight({{.SceneName = "Pass01"}});
    for (float expectedScale : {0.9f, 0.85f, 0.8f, 0.8f}) {
        // A frame of 0.05 s is longer than the usual 1/30 s. The scale drops in steps and not at
        // once, and stays at 0.8 however many slow frames follow; the repeated last value checks
        // this lower limit.
        engine::StepFrame(0.05);
        EXPECT_FLOAT_EQ(engine::Time::Scale(), expectedScale);
    }

    // Destroys the stage while the highlight is still running, so nothing but its destruction can
    // restore the global time scale.
    engine::World::Clear();
    EXPECT_EQ(engine::Time::Scale(), 1);
}

TEST_F(MatchStageTest, ReplacedAndSentOffFootballersDontReturn) {
    SetUpStage();
    StartHighlight({{.SceneName = "ChangeOffence01",
                     .OffenseFootballerIDs = {4, 14},
                     .InFootballerId = 14,
                     .OutFootballerId = 4}});
    // While the substitution is shown, both the footballer who leaves and the one who comes on
    // must be visible.
    Run(2);
    EXPECT_EQ(VisibleMatchIDs().count(4), 1u);
    EXPECT_EQ(VisibleMatchIDs().count(14), 1u);
    PlayToTheEnd();

    StartHighlight({{.SceneName = "Players_leave01",
                     .SceneID = 118,
                     .IsChangeTeam = true,
                     .OffenseFootballerIDs = {103}}});
    PlayToTheEnd();

    StartHighlight({{.SceneName = "Admission01"}});  // this scene shows all footballers on the pitch
    Run(2);
    // The substitution of 4 by 14 leaves the number unchanged; only the sending-off of 103 lowers
    // it from 22 to 21.
    EXPECT_EQ(VisibleMatchIDs().size(), 21u);  // 22 without the footballer who was sent off
    EXPECT_EQ(VisibleMatchIDs().count(4), 0u);
    EXPECT_EQ(VisibleMatchIDs().count(14), 1u);
    EXPECT_EQ(VisibleMatchIDs().count(103), 0u);
    PlayToTheEnd();

    // The player skips another substitution, another red card, and the highlights that were already shown.
    auto skipped = std::make_shared<MatchSceneData::HighlightSetData>();
    // The first two entries repeat what has already been shown and must not take effect a second
    // time. The other two replace 14 by 15 and send off 104. The entries have no scene names, so
    // the IDs alone must be enough to update the line-ups.
    skipped->Datas = {{.OffenseFootballerIDs = {4, 14}, .InFootballerId = 14, .OutFootballerId = 4},
                      {.SceneID = 118, .OffenseFootballerIDs = {103}},
                      {.OffenseFootballerIDs = {14, 15}, .InFootballerId = 15, .OutFootballerId = 14},
                      {.SceneID = 118, .OffenseFootballerIDs = {104}}};
    player->SkipHighlights({skipped});
    StartHighlight({{.SceneName = "Admission01"}});
    Run(2);
    // Of the 22 footballers, 103 and 104 have been sent off, which leaves 20. Number 14, who came
    // on as a substitute, has been replaced in turn.
    EXPECT_EQ(VisibleMatchIDs().size(), 20u);
    EXPECT_EQ(VisibleMatchIDs().count(14), 0u);
    EXPECT_EQ(VisibleMatchIDs().count(15), 1u);
    EXPECT_EQ(VisibleMatchIDs().count(104), 0u);
    PlayToTheEnd();
}

TEST_F(MatchStageTest, TheShadowOfTheCrossbarDoesNotHideTheGoalLine) {
    SetUpStage();
    constexpr float crossbarHeight = 2.25f;
    for (const char* scene : {"Freekick_goal01", "Penalty_goal01", "Corner_goal01"}) {
        SCOPED_TRACE(scene);
        StartHighlight({{.SceneName = scene}});
        while (player->State == Player::RunState::Running) {
            Run(1);
            // The light is read again in each frame, so the check also covers a scene that changes
            // it while it runs.
            const glm::vec3 light = player->Sun->transform().Forward();
            // This is how far from the bar its shadow falls along the pitch: the slope of the
            // light times the height. With light at 45 degrees and a ShadowLength of 1, it would
            // be 2.25 m. The limit of 0.25 m requires the slope times ShadowLength to exceed about
            // 0.11.
            const float distance = std::abs(light.z / light.y) * crossbarHeight * player->Sun->ShadowLength;
            ASSERT_GT(distance, 0.25f);
        }
    }
}

TEST_F(MatchStageTest, TheBallLiesOnTheCentreSpotAtHalfTime) {
    SetUpStage();
    StartHighlight({{.SceneName = "Stadium_view02"}});
    Run(2);
    EXPECT_TRUE(manager->BallController->Object()->ActiveInHierarchy());
    // Only x and z are compared, because the height of the ball above the ground doesn't matter
    // for the spot.
    EXPECT_LT(glm::length(glm::vec2(Ball().x, Ball().z)), 0.01f);
}

TEST_F(MatchStageTest, AScenePlaysTheTracksOfAnotherScene) {
    // This scene has no tracks of its own and names "Pass01" for footballers, camera and ball. It
    // must therefore show the same as the original and last as long.
    files["MatchPatternData/ReusesPass01"] = R"({ "use": "Match/HighlightScene", "MatchSceneData": {
        "CombinedFootballerSceneDatas": ["Pass01"], "CombinedCameraSceneData": "Pass01",
        "CombinedBallSceneData": "Pass01" } })";
    SetUpStage();
    StartHighlight({{.SceneName = "Pass01"}});
    const float length = PlayToTheEnd();

    StartHighlight({{.SceneName = "ReusesPass01"}});
    Run(15);
    EXPECT_GT(VisibleMatchIDs().size(), 10u);
    EXPECT_TRUE(manager->BallController->ObjectParent()->ActiveSelf());
    EXPECT_NEAR(PlayToTheEnd() + 0.5f, length, 0.1f);  // 15 frames have already been played

    files["MatchPatternData/ReusesNothing"] =
        R"({ "use": "Match/HighlightScene", "MatchSceneData": { "CombinedBallSceneData": "NoSuchScene" } })";
    StartHighlight({{.SceneName = "ReusesNothing"}});
    // StartHighlight returns only after the scenes have been created, so the dialog must be open
    // without any further frame.
    EXPECT_TRUE(engine::World::FindFirst<CommonDialog>()) << "must say that there is no such scene";
}

TEST_F(MatchStageTest, AHighlightWithoutScenesEndsImmediately) {
    SetUpStage();
    StartHighlight({{.SceneName = "NoSuchScene"}});
    // The state isn't Running after the start, so PlayToTheEnd doesn't run a single frame and
    // returns exactly 0.
    EXPECT_EQ(PlayToTheEnd(), 0);
    EXPECT_EQ(player->State, Player::RunState::Empty);
}

// Replaces the panels of the match screen, and records what they would display: goals, commentary and duels.
class PanelRecorder : public MatchPanels {
public:
    void ScorePlay(bool isMyGoal) override { (isMyGoal ? myGoals : opponentGoals)++; }
    // Variables arrive one at a time and keep their value until they are set again. The attacker
    // is only remembered here; CommentaryPlay stores him with the scene.
    void SetCommentaryVariable(CommentaryVariableType variable, const std::string& text) override {
        if (variable == CommentaryVariableType::OffenseKeyFootballer) attacker = text;
        if (variable == CommentaryVariableType::Grid) cell = text;
    }
    // Both lists grow together, so the same index refers to the same scene. The name is the one
    // that was set last before the commentary started, which means that a name set too late shows
    // up as a wrong entry.
    void CommentaryPlay(int scene, int) override {
        scenes.push_back(scene);
        attackers.push_back(attacker);
    }
    // The left side belongs to the player's club, whichever team attacks.
    void ParameterPlay(const Info* left, const Info*, const MatchTurnData*, bool, HighlightActionType,
                       bool) override {
        EXPECT_TRUE(left && left->IsMyTeam);
        areDuelsOpen = true;
    }
    void ParameterFinishPlay(bool) override { areDuelsOpen = false; }
    void SkillPlay(bool isLeft, int skill, bool, bool) override { (isLeft ? leftSkill : rightSkill) = skill; }
    void SkillFinishPlay() override { leftSkill = rightSkill = 0; }

    int myGoals = 0;
    int opponentGoals = 0;
    bool areDuelsOpen = false;
    int leftSkill = 0;  // IDs of the announced skills
    int rightSkill = 0;
    std::string cell;                    // where the scene takes place, according to the commentary
    std::vector<int> scenes;             // IDs of the scenes with commentary
    std::vector<std::string> attackers;  // the attacker whom the commentary names in each of these scenes

private:
    std::string attacker;
};

TEST_F(MatchStageTest, TheCommentaryNamesTheAttackerOfEachScene) {
    SetUpStage();
    auto panels = engine::Ptr<PanelRecorder>(new PanelRecorder);
    manager->Panels = panels;
    SetSampleTables();
    // The names come from the sample tables, so the tables must be set before the texts are
    // loaded.
    TextManager::Instance().LoadMasterText();
    // Indices 6 and 8 are the footballers with the match IDs 7 and 9. They get card IDs with
    // different names, as the test could not tell them apart otherwise.
    manager->MyTeamStartingMemberDatas[6]->ID = 10081;
    manager->MyTeamStartingMemberDatas[8]->ID = 10101;
    const std::string passer = manager->GetFootballerNameByID(7);
    const std::string shooter = manager->GetFootballerNameByID(9);
    ASSERT_NE(passer, shooter);

    auto turn = std::make_shared<MatchTurnData>(true);
    // The shot below lists 7, but the turn names 9 as the attacker. The commentary must follow the
    // turn for the shot, and the first footballer of the list for the pass.
    turn->OffenseFootballerID = 9;
    StartHighlight(
        {{.SceneName = "Pass01", .SceneID = 301, .IsCommentaryScene = true, .OffenseFootballerIDs = {7, 9}},
         {.SceneName = "Shoot01",
          .SceneID = 321,
          .IsShootScene = true,
          .IsCommentaryScene = true,
          .OffenseFootballerIDs = {7},
          .GridID = 24}},
        true, turn);
    PlayToTheEnd();

    EXPECT_EQ(panels->attackers, (std::vector{passer, shooter}));
    EXPECT_EQ(panels->cell, "24");
}

TEST_F(MatchStageTest, GoalsCountOnceForTheAttackingTeam) {
    files["MatchPatternData/ReusesGoal01"] =
        R"({ "use": "Match/HighlightScene", "MatchSceneData": { "CombinedCameraSceneData": "Goal01" } })";
    SetUpStage();
    auto panels = engine::Ptr<PanelRecorder>(new PanelRecorder);
    manager->Panels = panels;

    auto turn = std::make_shared<MatchTurnData>(true);
    turn->ShootResult = HighlightShootResultType::Success;

    // The player's club is the away team here, so its goals must raise AwayScore. This would
    // reveal a score that simply counts them for the home team.
    manager->IsMyTeamHome = false;
    for (bool attacks : {true, false}) {
        StartHighlight({{.SceneName = "Shoot01", .SceneID = 321}, {.SceneName = "Goal01", .SceneID = 331}},
                       attacks, turn);
        PlayToTheEnd();
    }

    EXPECT_EQ(panels->myGoals, 1);
    EXPECT_EQ(panels->opponentGoals, 1);
    EXPECT_EQ(manager->HomeScore, 1);
    EXPECT_EQ(manager->AwayScore, 1);
    EXPECT_EQ(panels->scenes, (std::vector<int>{321, 331, 321, 331}));

    // The score carries on from 1:1. No frame is run before the check, so the goal must already
    // count when the highlight starts without a scene.
    StartHighlight({{.SceneName = "NoSuchScene"}}, true, turn);
    EXPECT_EQ(manager->AwayScore, 2) << "a goal must count even if no scene shows it";

    StartHighlight({{.SceneName = "ReusesGoal01"}}, true, turn);
    PlayToTheEnd();
    EXPECT_EQ(manager->AwayScore, 3) << "a goal must count once if a reused track shows it";
}

TEST_F(MatchStageTest, DuelPanelsShowTheSkillsAndCloseBeforeTheHighlightEnds) {
    SetUpStage();
    auto panels = engine::Ptr<PanelRecorder>(new PanelRecorder);
    manager->Panels = panels;
    auto turn = std::make_shared<MatchTurnData>(true);
    // Four different IDs, so that any mix-up of the skills or sides shows in the checks.
    turn->OffenseSkillID = 1;
    turn->DefenseSkillID = 2;
    turn->ShooterSkillID = 3;
    turn->BlockerSkillID = 4;

    const std::vector<HighlightScene> highlights[] = {
        {{.SceneName = "ShootMiss01", .IsShootScene = true, .IsParameterScene = true}},
        {{.SceneName = "Shoot01", .IsShootScene = true, .IsParameterScene = true},
         {.SceneName = "Goal01", .IsShootScene = true, .IsGoalScene = true}},
        {{.SceneName = "Dribble01", .IsKeyScene = true}},
    };
    bool attacks = true;
    for (const auto& scenes : highlights) {
        SCOPED_TRACE(scenes[0].SceneName);
        StartHighlight(scenes, attacks, turn);
        // After 45 frames, which are 1.5 s, the duel must be open and both skills announced.
        Run(45);
        EXPECT_TRUE(panels->areDuelsOpen);
        // A key scene shows the duel of OffenseSkillID and DefenseSkillID (1 and 2), a shot that
        // of shooter and blocker (3 and 4). As the left side is the player's club, the second
        // highlight, in which it defends, must show 4 on the left and 3 on the right.
        const int attackerSkill = scenes[0].IsKeyScene ? 1 : 3;
        const int defenderSkill = scenes[0].IsKeyScene ? 2 : 4;
        EXPECT_EQ(panels->leftSkill, attacks ? attackerSkill : defenderSkill);
        EXPECT_EQ(panels->rightSkill, attacks ? defenderSkill : attackerSkill);

        PlayToTheEnd();
        EXPECT_FALSE(panels->areDuelsOpen);
        EXPECT_EQ(panels->leftSkill, 0);
        attacks = !attacks;
    }
}

// Covers all kinds of goals: from open play, a penalty, a free kick, a corner and a special skill.
TEST_F(MatchStageTest, TheBallEntersTheNetInEveryGoalScene) {
    SetUpStage();
    bool attacks = true;
    for (const char* scene :
         {"Goal01", "Goal02R", "Penalty_goal01", "Freekick_goal01", "Corner_goal01R", "SpecialSkill901"}) {
        SCOPED_TRACE(scene);
        StartHighlight({{.SceneName = scene}}, attacks);

        bool isInNet = false;
        while (player->State == Player::RunState::Running) {
            Run(1);
            // The opponent scores at negative z. Turning the sign lets one condition serve both
            // goals: a ball at z = -36 is treated as one at 36. The sign of x doesn't matter, as
            // only its absolute value is used.
            const glm::vec3 ball = Ball() * glm::vec3(1, 1, attacks ? 1 : -1);  // as if attacking towards +z
            // Once true, the flag stays true, so the ball may bounce back out of the net before
            // the scene ends.
            isInNet |= ball.z > 35.5f && std::abs(ball.x) < 3 && ball.y < 2.25f;
        }

        EXPECT_TRUE(isInNet);
        attacks = !attacks;
    }
}

}  // namespace
