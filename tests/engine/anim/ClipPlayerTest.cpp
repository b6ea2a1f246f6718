/*
 * Writes small JSON clips to a temporary folder, plays them on an object tree and compares the
 * animated values, the log and the reported ends after chosen time steps. The fixture builds a
 * root with a ClipPlayer and a child with a Panel, whose fields serve as animation targets. A test
 * writes its clips first, then calls Play and advances time with StepFrame. The names of ended
 * clips collect in endedClips through a handler added in SetUp.
 */
#include "engine/anim/ClipPlayer.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/core/Color.h"
#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Register.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"

namespace {

namespace fs = std::filesystem;
using engine::ClipPlayer;
using engine::Ptr;
using engine::SceneObject;

// Clips address these fields by name, as in "Panel.Tint", so a field must be in the
// BOOST_DESCRIBE_CLASS list to be animated.
struct Panel : engine::Component {
    float Alpha = 1;
    engine::Color Tint;
    int Number = 0;
    bool IsRaised = false;
    int changes = 0;
    void OnFieldsChanged() override { ++changes; }
    BOOST_DESCRIBE_CLASS(Panel, (engine::Component), (Alpha, Tint, Number, IsRaised), (), ())
};
REGISTER_COMPONENT(Panel)

struct ClipPlayerTest : testing::Test {
    fs::path folder = fs::temp_directory_path() / ("clips" + std::to_string(getpid()));
    // Must be declared before the objects below: members are initialized in order, and the count
    // has to be taken before these objects exist.
    int initialCount = engine::RefCounted::CountInMemory();
    Ptr<SceneObject> root = SceneObject::New("Dialog");
    Ptr<SceneObject> title = SceneObject::NewRect("Title", root);
    Ptr<Panel> panel = title->AddComponent<Panel>();
    Ptr<ClipPlayer> player = root->AddComponent<ClipPlayer>();
    std::string endedClips;

    void Write(const std::string& name, const std::string& text) {
        fs::create_directories(folder / "Clips");
        std::ofstream(folder / "Clips" / (name + ".clip")) << text;
        engine::Resources::SetFolder(folder);
    }
    void SetUp() override {
        player->Folder = "Clips";
        player->OnEnd.Add([this](std::string clip) { endedClips += clip + " "; });
    }
    void TearDown() override {
        engine::Resources::SetFolder("");
        fs::remove_all(folder);
        // The fixture's members outlive TearDown, so their references must be released here, or
        // the objects would still count as in memory below.
        root = title = nullptr;
        panel = nullptr;
        player = nullptr;
        engine::World::Clear();
        EXPECT_EQ(engine::RefCounted::CountInMemory(), initialCount);
    }
};

TEST_F(ClipPlayerTest, AnimatesTheTargetsOfAllTracks) {
    Write("Open", R"({ "tracks": {
        "": { "scale": [[0, 0.5], [1, 1]] },
        "Title": {
            "position": [[0, -100, 10], [1, 100, 20, "QuadIn"]],
            "opacity": [[0, 0], [1, 1]],
            "rotation": [[0, 0], [1, 90]],
            "Panel.Tint": [[0, "#000000"], [1, "#FFFFFF"]],
            "Panel.Number": [[0, 0], [1, 10]],
            "Panel.IsRaised": [[0, false], [0.5, true]] } } })");
    player->Play("Open");
    EXPECT_EQ(title->transform.AnchoredPosition(), glm::vec2(-100, 10))
        << "the first keyframe applies immediately";

    // The boolean track switches at its keyframe at 0.5 s instead of blending, so it still holds
    // false at 0.25 s.
    engine::StepFrame(0.25);
    EXPECT_FALSE(panel->IsRaised);

    // After half of the time, the position has covered a quarter of its way, and the other values half of it.
    engine::StepFrame(0.25);
    EXPECT_FLOAT_EQ(root->transform.LocalScale().y, 0.75f);
    // QuadIn belongs to the later keyframe and shapes the way to it: 0.5² = 0.25, so x = -100 +
    // 0.25 * 200 = -50 and y = 10 + 0.25 * 10 = 12.5.
    EXPECT_EQ(title->transform.AnchoredPosition(), glm::vec2(-50, 12.5f));
    EXPECT_NEAR(title->transform.LocalEulerAngles().z, 45, 1e-3f);
    EXPECT_FLOAT_EQ(panel->Alpha, 0.5f);
    EXPECT_FLOAT_EQ(panel->Tint.r, 0.5f);
    EXPECT_FLOAT_EQ(panel->Tint.a, 1);
    EXPECT_EQ(panel->Number, 5);
    EXPECT_TRUE(panel->IsRaised);
    EXPECT_GT(panel->changes, 0);
    EXPECT_EQ(endedClips, "");

    engine::StepFrame(2);
    EXPECT_EQ(title->transform.AnchoredPosition(), glm::vec2(100, 20)) << "the last keyframe remains";
    EXPECT_EQ(endedClips, "Open ");
    EXPECT_FALSE(player->IsPlaying());
}

TEST_F(ClipPlayerTest, LayersPlayIndependently) {
    Write("Slow", R"({ "tracks": { "Title": { "Panel.Number": [[0, 0], [1, 100]] } } })");
    Write("Blink", R"({ "loop": true, "tracks": { "Title": { "Panel.Tint.a": [[0, 0], [1, 1]] } } })");
    Write("Other", R"({ "length": 3, "tracks": {} })");
    player->SetSpeed("Slow", 0.5f);

    player->Play("Slow");
    player->PlayOnLayer(1, "Blink");
    engine::StepFrame(1.25);
    EXPECT_EQ(panel->Number, 62);           // 1.25 s * 0.5 * 100, rounded down
    EXPECT_FLOAT_EQ(panel->Tint.a, 0.25f);  // in the second loop

    player->Play("Other");
    // Play replaced Slow on its layer without reporting an end for it, and layer 1 was not
    // touched.
    EXPECT_FALSE(player->IsPlaying("Slow"));
    EXPECT_TRUE(player->IsPlaying("Blink"));
    engine::StepFrame(3);
    EXPECT_EQ(endedClips, "Other ");

    root->SetActive(false);
    EXPECT_FALSE(player->IsPlaying());
    // Show applies the clip's values at 0 without playing it, even on an inactive object; Number
    // was 62 before.
    player->Show("Slow", 0);
    EXPECT_EQ(panel->Number, 0);
}

TEST_F(ClipPlayerTest, AMissingOrBrokenClipStillEnds) {
    // The faulty keyframe [1] stands on the second line of the text, which the expected message
    // "Broken.clip:2" depends on.
    Write("Broken", R"({ "tracks": {
        "Title": { "scale": [[0, 1], [1]] } } })");
    Write("Lost", R"({ "tracks": { "Nobody": { "scale": [[0, 1], [0.1, 2]] },
        "Title": { "Panel.Nothing": [[0, 1]], "scale": [[0, 1], [0.1, 2]] } } })");

    engine::LogCapture log;
    for (std::string clip : {"Missing", "Broken", "Lost"}) {
        player->Play(clip);
        // Even a clip that can't be loaded counts as playing until the next step, so code that
        // waits for OnEnd isn't left hanging.
        EXPECT_TRUE(player->IsPlaying()) << clip;
        engine::StepFrame(0.2);
        EXPECT_FALSE(player->IsPlaying()) << clip;
    }

    EXPECT_EQ(endedClips, "Missing Broken Lost ");
    EXPECT_TRUE(log.Contains("there is no clip Clips/Missing"));
    EXPECT_TRUE(log.Contains("Broken.clip:2: expected [time, value…]"));
    EXPECT_TRUE(log.Contains("instead of \"Nobody\""));
    EXPECT_TRUE(log.Contains("instead of \"Panel.Nothing\""));
    EXPECT_EQ(title->transform.LocalScale().x, 2) << "valid tracks must play despite invalid ones";
}

TEST_F(ClipPlayerTest, ClipsCanHideTheirPlayerAndStartTheNextClip) {
    Write("Hide", R"({ "tracks": { "": { "active": [[0, true], [0.1, false]] } } })");
    Write("Next", R"({ "tracks": { "Title": { "Panel.Number": [[0, 7], [9, 7]] } } })");
    Write("First", R"({ "length": 0.1, "tracks": {} })");

    // This handler starts a clip while the player is still reporting the end of another, so Play
    // must work from within OnEnd.
    player->OnEnd.Add([this](std::string clip) {
        if (clip == "First") player->Play("Next");
    });
    player->Play("First");
    engine::StepFrame(0.2);
    EXPECT_TRUE(player->IsPlaying("Next"));
    EXPECT_EQ(panel->Number, 7);

    // Hide deactivates the object that holds the player during the player's own update, and this
    // must stop the playback.
    player->Play("Hide");
    engine::StepFrame(0.2);
    EXPECT_FALSE(root->ActiveSelf());
    EXPECT_FALSE(player->IsPlaying());

    player->PlayAtStart = "Next";
    root->SetActive(true);
    EXPECT_TRUE(player->IsPlaying("Next"));
}

}  // namespace
