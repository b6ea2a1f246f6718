/*
 * Checks how asset paths become bundle names and how assets are loaded from bundles on the device.
 * The fixture writes small bundles under LoadPath and runs loads as routines on one screen object.
 * Callbacks append a word to a shared log, so one string comparison covers both the results and
 * their order. Tests advance frames with Run or RunUntil before they compare the log, except where
 * a load fails at once.
 */
#include "engine/storage/File.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/Debug.h"
#include "tests/game/assets/Bundles.h"
#include "tests/game/core/GameFixture.h"

using namespace game;
using enum AssetBundleLoadType;

namespace {

TEST(AssetPath, DeterminesBundleAndAsset) {
    struct Case {
        AssetBundleLoadType type;
        const char* path;
        const char* bundle;
        const char* asset;
    };
    // The bundle name loses each ".png", even inside a folder name: "ui/png.png/x.png" gives
    // "common/ui/png/x". Other dots stay, as in "a.b/plain". The asset path keeps its extension,
    // and LANGUAGE uses the third argument, "eng", as its folder.
    const Case cases[] = {
        {COMMON, "icon/item/item_1001.png", "common/icon/item/item_1001", "common/icon/item/item_1001.png"},
        {COMMON, "ui/a.b.png", "common/ui/a.b", "common/ui/a.b.png"},
        {COMMON, "ui/png.png/x.png", "common/ui/png/x", "common/ui/png.png/x.png"},
        {START, "a.b/plain", "start/a.b/plain", "start/a.b/plain"},
        {LANGUAGE, "logo.png", "eng/logo", "eng/logo.png"},
    };
    for (const Case& c : cases) {
        const AssetPath path = GeneratePathes(c.type, c.path, "eng");
        EXPECT_EQ(path.bundle, c.bundle) << c.path;
        EXPECT_EQ(path.asset, std::string("OXU/AssetBundles/") + c.asset) << c.path;
    }
}

class AssetLoadingTest : public GameFixture {
protected:
    AssetLoadingTest() {
        assets = AssetBundleManager::Instance();
        assets->Initialize();
        screen = engine::SceneObject::New("Screen")->AddComponent<engine::CanvasGroup>();
        // The bundle names are lower case but the entries are not. Tests ask for both
        // "Texts/A.txt" and "texts/a.txt" and expect the same text, so case must not matter in
        // either lookup.
        StoreBundle("common/texts/a", MakeBundle({{"A.txt", "first"}}));
        StoreBundle("common/texts/b", MakeBundle({{"B.txt", "second"}}));
    }

    void StoreBundle(const std::string& bundle, const std::vector<std::uint8_t>& bytes) {
        engine::WriteFile(assets->LoadPath + bundle, bytes);
    }

    // Loads a text asset. `log` then contains its text, or "failed".
    engine::RoutineHandle Load(const std::string& path, engine::Ptr<engine::Component> owner = nullptr) {
        // The callbacks belong to the owner, but the routine always runs on the screen. Destroying
        // another owner therefore doesn't stop the routine by itself.
        if (!owner) owner = screen;
        engine::Action<TextAsset> finished(owner, [this](TextAsset text) { log += *text + " "; });
        engine::Action<> failed(owner, [this] { log += "failed "; });
        return screen->StartRoutine(
            assets->LoadAsset<TextAsset>(COMMON, path, owner->Object(), finished, failed));
    }

    engine::Ptr<AssetBundleManager> assets;
    engine::Ptr<engine::Component> screen;
    std::string log;
};

TEST_F(AssetLoadingTest, LoadsInOrderAndReadsEachBundleOnce) {
    Load("Texts/A.txt");
    Load("Texts/B.txt");
    EXPECT_EQ(log, "");
    Run(1);
    EXPECT_EQ(log, "first second ");

    // With the file gone, the third load can only succeed from memory. Its path also differs in
    // case from the first one.
    std::filesystem::remove_all(assets->PlatformDirectoryPath + "/common/texts/a");
    auto third = Load("texts/a.txt");
    Run(1);
    EXPECT_EQ(log, "first second first ");
    EXPECT_FALSE(third.IsRunning());
}

TEST_F(AssetLoadingTest, ManyLoadsAreSpreadOverFrames) {
    // The limit counts loads, not bundles: all of these want the same bundle, yet the last two
    // have to wait for the second frame.
    for (int i = 0; i < AssetBundleManager::MaxLoadsPerFrame + 2; ++i) Load("texts/a.txt");
    // Each result ends with a space, so the number of spaces is the number of finished loads.
    const auto loaded = [this] { return std::count(log.begin(), log.end(), ' '); };

    Run(1);
    EXPECT_EQ(loaded(), AssetBundleManager::MaxLoadsPerFrame);
    Run(1);
    EXPECT_EQ(loaded(), AssetBundleManager::MaxLoadsPerFrame + 2);
}

TEST_F(AssetLoadingTest, DestroyedCallersGetNoCallbackAndDontBlockTheLoader) {
    auto other = engine::SceneObject::New("Other")->AddComponent<engine::CanvasGroup>();
    Load("texts/a.txt", other);
    // No frame has run yet, so the owner disappears while its load is still waiting. The load
    // stopped below covers the other way to abandon one.
    engine::DestroyNow(other->Object());

    Load("texts/a.txt").Stop();

    Load("texts/b.txt");
    Run(5);

    EXPECT_EQ(log, "second ");
}

TEST_F(AssetLoadingTest, LoadsFailWhileADownloadIsPending) {
    DebugLogCapture lines;
    assets->StartDownloadAssetBundleFlowDone = false;

    Load("texts/a.txt");

    // There is no Run before this check: the failure is reported while the routine is being
    // started.
    EXPECT_EQ(log, "failed ");
    EXPECT_TRUE(lines.Contains("common/texts/a"));
}

TEST_F(AssetLoadingTest, OneRetryAppliesToAllFailedLoads) {
    engine::Action<> retry;
    int retryDialogs = 0;
    // Keeps the retry action instead of calling it, so the test decides when the retry happens and
    // can change the stored bundle first.
    assets->OpenRetryDialogCallback = [&](engine::Action<> ok, std::string, std::string, bool) {
        retry = ok;
        ++retryDialogs;
    };

    assets->SetServerURL("http://127.0.0.1:1");  // an unreachable asset host
    assets->SetAssetBundleVersionDataList({{.PartitionNumber = 1, .AssetBundleName = "common/texts/c"},
                                           {.PartitionNumber = 1, .AssetBundleName = "common/texts/none"}});

    const std::string text = "third";
    const auto validBundle = MakeBundle({{"C.txt", text}});
    // MakeBundle stores entries uncompressed, so the text can be found in the bytes. Flipping the
    // lowest bit turns "third" into "uhird" without changing any length.
    auto corruptBundle = validBundle;
    *std::search(corruptBundle.begin(), corruptBundle.end(), text.begin(), text.end()) ^= 1;
    StoreBundle("common/texts/c", corruptBundle);

    Load("texts/c.txt");
    RunUntil([&] { return retryDialogs == 1; });
    // The bundle is still corrupt and the host unreachable, so this retry must end in a second
    // dialog.
    retry();
    RunUntil([&] { return retryDialogs == 2; });

    // The host stays unreachable, so the retry can only succeed by reading this repaired file. The
    // log must then be exactly "third ", which proves that the earlier attempts didn't report a
    // failure.
    StoreBundle("common/texts/c", validBundle);
    retry();
    RunUntil([&] { return log == "third "; });

    // While the retry dialog for a missing asset is open, other assets can be loaded. If the player cancels,
    // or if there is no retry dialog, the missing asset fails to load.
    Load("texts/none.txt");
    Load("texts/a.txt");
    RunUntil([&] { return retryDialogs == 3 && log == "third first "; });

    assets->CancelRetries();
    RunUntil([&] { return log == "third first failed "; });

    assets->OpenRetryDialogCallback = nullptr;
    Load("texts/none.txt");
    Load("texts/none.txt");
    RunUntil([&] { return log == "third first failed failed failed "; });
}

TEST_F(AssetLoadingTest, LoadingFailsIfTheBundleDoesntContainTheAsset) {
    StoreBundle("common/texts/d", MakeBundle({{"other.txt", ""}}));

    Load("texts/d.txt");
    // A path that leads out of the asset folder must end in the failure callback too.
    Load("../../secret.txt");
    Run(5);

    EXPECT_EQ(log, "failed failed ");
}

TEST_F(AssetLoadingTest, QueuedLoadsContinueAfterFailures) {
    // These loads go through the manager's own queue and have no failure callback, so the missing
    // asset leaves no trace in the log.
    for (const char* path : {"texts/a.txt", "texts/none.txt", "texts/b.txt"})
        assets->LoadAssetAsync<TextAsset>(COMMON, path, nullptr,
                                          {screen, [this](TextAsset text) { log += *text + " "; }});

    // The cache can't be flushed while queued loads are waiting. The same call succeeds at the
    // end, which shows that the queue has emptied although the last callback threw an exception.
    EXPECT_FALSE(assets->FlushCache());
    assets->LoadAssetAsync<TextAsset>(
        COMMON, "texts/a.txt", nullptr,
        {screen, [](TextAsset) { throw std::runtime_error("error in the callback"); }});

    Run(12);
    EXPECT_EQ(log, "first second ");
    EXPECT_TRUE(assets->FlushCache());
}

TEST_F(AssetLoadingTest, ResidentBundlesStayWhenTheCacheIsCleared) {
    assets->ResidentCacheAssetBundleNameList = {"common/texts/A"};
    screen->StartRoutine(assets->CreateResidentCache());
    Run(2);
    EXPECT_TRUE(assets->ProcessIsSuccess);

    EXPECT_TRUE(assets->FlushCache());
    assets->ClearAllAssetBundles();
    // This load is served by the resident copy. The same load fails once FlushResidentCache has
    // dropped that copy, as nothing else is left to read from.
    Load("texts/a.txt");
    Run(2);
    EXPECT_EQ(log, "first ");

    EXPECT_TRUE(assets->FlushResidentCache());
    Load("texts/a.txt");
    Run(2);
    EXPECT_EQ(log, "first failed ");
}

TEST_F(AssetLoadingTest, PrefabsCanUseImagesOfOtherBundles) {
    const std::string file = device.path / "dot.png";
    // Two pixels with four channels each make the 8 bytes. The atlas below cuts them into two
    // sprites of one pixel, "l" and "r".
    ASSERT_TRUE((engine::Bitmap{2, 1, std::vector<std::uint8_t>(8, 255)}.SavePng(file)));
    StoreBundle("common/stadium/grass",
                MakeBundle({{"Grass.png", ContentOf(file)},
                            {"Grass.atlas", R"({"sprites": {"l": [0,0,1,1], "r": [1,0,1,1]}})"}}));
    StoreBundle("common/stadium/pitch",
                MakeBundle({{"pitch.json",
                             R"({ "name": "Pitch", "Image": { "Sprite": "common/stadium/Grass.png" } })"}}));

    engine::Ptr<engine::SceneObject> pitch;
    engine::Action<engine::Ptr<engine::SceneObject>> keep = [&](auto original) {
        pitch = engine::Instantiate(original);
    };
    screen->StartRoutine(assets->LoadAsset<engine::Ptr<engine::SceneObject>>(
        COMMON, "stadium/pitch.json", screen->Object(), keep, nullptr));

    std::vector<engine::SpriteRef> sprites;
    engine::Action<std::vector<engine::SpriteRef>> all = [&](auto loaded) { sprites = loaded; };
    screen->StartRoutine(
        assets->LoadAllAsset<engine::SpriteRef>(COMMON, "stadium/grass.png", screen->Object(), all));

    Run(4);
    // Must stop the test on failure, because the next line dereferences pitch and reads
    // sprites[0].
    ASSERT_TRUE(pitch && sprites.size() == 2);
    EXPECT_EQ(pitch->Get<engine::Image>()->GetSprite(), sprites[0]);
}

}  // namespace
