/*
 * Runs the download and loading of asset bundles against a test server, and checks which files are
 * requested, what is stored on the device and what the state file says. A typical test describes
 * patches with AddPatch(), changes servedFiles to make the host lack or alter some bundles, runs
 * Download() and compares the names requested. Progress is recorded by partition, so an
 * interrupted download resumes with the partition that failed. Other tests load single bundles,
 * which are fetched when the device lacks them. The parts used along the way, the state text, the
 * zip extraction and the download of banner images, have tests of their own.
 */
#include "engine/resources/Resources.h"
#include "game/assets/ZipHelper.h"
#include "game/core/Utility.h"
#include "game/ui/banner/TextureDownloader.h"
#include "tests/game/assets/AssetServer.h"
#include "tests/game/assets/Bundles.h"

using namespace game;
using State = AssetBundleManager::ProcessStateType;

namespace {

// The state before any download, with no line break at the end. A check that finds new bundles
// also resets the file to this text.
constexpr const char* initialState =
    "FirstDownloadDataHashString,empty\n"
    "FirstDownloadLoadedPartitionNumber,0\n"
    "IsFirstDownloadDone,false\n"
    "CurrentPatchNumber,0\n"
    "NextPatchHashString,empty\n"
    "NextPatchLoadedPartitionNumber,0";

TEST(DownloadState, ReadsIncompleteTextAndWritesSixLines) {
    EXPECT_EQ(DownloadState().ToText(), initialState);

    // Mixes the three kinds of line ends, an empty line, an unknown key and a surplus third value.
    // All of this is dropped when the state is written again.
    const std::string text =
        "FirstDownloadDataHashString,a1\r\n"
        "\r\n"
        "FirstDownloadLoadedPartitionNumber,3\r"
        "IsFirstDownloadDone,true\n"
        "Other,1\n"
        "CurrentPatchNumber,12,x\n"
        "NextPatchHashString,b2\n"
        "NextPatchLoadedPartitionNumber,7";
    const DownloadState state = DownloadState::FromText(text);
    EXPECT_EQ(state.ToText(),
              "FirstDownloadDataHashString,a1\n"
              "FirstDownloadLoadedPartitionNumber,3\n"
              "IsFirstDownloadDone,true\n"
              "CurrentPatchNumber,12\n"
              "NextPatchHashString,b2\n"
              "NextPatchLoadedPartitionNumber,7");
    EXPECT_EQ(state.CurrentPatch(), 12);

    // A truncated state file doesn't count as a complete download.
    const std::size_t endOfTrue = text.find("true") + 4;
    for (std::size_t length = 0; length < endOfTrue; ++length)
        EXPECT_FALSE(DownloadState::FromText(text.substr(0, length)).IsFirstDownloadDone) << length;

    // The value is case-sensitive, and a number that can't be read counts as 0.
    EXPECT_FALSE(DownloadState::FromText("IsFirstDownloadDone,True").IsFirstDownloadDone);
    EXPECT_EQ(DownloadState::FromText("CurrentPatchNumber,x").CurrentPatch(), 0);
}

class AssetDownloadTest : public AssetServer {
protected:
    // With status 503 a missing file counts as a failed download. Tests that set 404 instead make
    // it a bundle that the host doesn't have, which doesn't stop the download.
    AssetDownloadTest() { missingFileStatus = 503; }

    // Loads a bundle, which may include downloading it. Returns true if this succeeds.
    bool CanLoadBundle(const std::string& name) {
        // Stays null if the routine ends without delivering a bundle. The callback refers to this
        // variable, which is fine because the function returns only after the routine has ended.
        AssetBundleRef found;
        engine::Action<AssetBundleRef> finished([&](AssetBundleRef bundle) { found = bundle; });
        auto load = screen->StartRoutine(
            assets->LoadAsset<AssetBundleRef>(name, name, screen->Object(), finished, nullptr));
        RunUntil([&] { return !load.IsRunning(); });

        return found != nullptr;
    }
};

TEST(ZipHelper, ExtractsOnlyIntoItsFolder) {
    DeviceFolder device;
    const std::string folder = device.path / "out";
    // The entry of the folder "a/" comes after a file inside it, and "./" stands for the target
    // folder itself. Both must be accepted although the folders already exist.
    auto archive = MakeZip({{"a/b.txt", "one"}, {"a/", ""}, {"./", ""}, {"./empty", ""}});
    archive.push_back(0);  // some archivers append padding, which must be ignored

    ZipHelper::Extract(folder, archive);
    ZipHelper::Extract(folder, archive);  // the files may already exist
    EXPECT_EQ(ContentOf(folder + "/a/b.txt"), "one");
    EXPECT_EQ(ContentOf(folder + "/empty"), "");

    ZipHelper::Extract(folder, MakeZip({{"a/b.txt", "newer"}}));
    EXPECT_EQ(ContentOf(folder + "/a/b.txt"), "newer");

    // From the folder "out", this path leads to "outside" directly below device.path. The other
    // one is absolute. The last line of the test checks that nothing was written there.
    EXPECT_ANY_THROW(ZipHelper::Extract(folder, MakeZip({{"../outside", "x"}})));
    EXPECT_ANY_THROW(ZipHelper::Extract(folder, MakeZip({{"/outside", "x"}})));

    // Cuts off more than the one byte of padding, so the end of the archive itself is missing.
    archive.resize(archive.size() - 10);
    EXPECT_ANY_THROW(ZipHelper::Extract(folder, archive)) << "the archive is truncated";

    EXPECT_FALSE(std::filesystem::exists(device.path / "outside"));
}

TEST_F(AssetDownloadTest, DownloadsOnePartitionAfterAnother) {
    Names firstPartition;
    // Twelve bundles are more than can be downloaded at once, so the limit of four is put to use.
    for (int i = 0; i < 12; ++i) firstPartition.push_back("common/many/" + std::to_string(i));
    AddPatch(0, "h0", {firstPartition, {"common/a", "common/pack_android_zip"}});
    servedFiles["common/pack_android_zip"] = MakeArchiveBundle("pack_android_zip", {{"b", "inside"}});
    // There is no patch 1. The numbers of the patches may have gaps.
    AddPatch(2, "h2", {{"common/later"}});

    const Names requested = Download();

    EXPECT_TRUE(assets->ProcessIsSuccess);
    EXPECT_EQ(assets->DownloadPartitionProgress, 15);  // 12 + 2 bundles of patch 0, and one of patch 2
    EXPECT_EQ(requested.size(), 15u);
    EXPECT_LE(maxConcurrent, 4);
    // Within a partition the order of requests is open, but all 12 must come before those of the
    // next partition.
    for (int i = 0; i < 12; ++i) EXPECT_TRUE(requested[i].starts_with("common/many/")) << requested[i];
    EXPECT_EQ(requested.back(), "common/later");

    EXPECT_EQ(Stored("Android/common/many/7"), servedFiles["common/many/7"]);
    // An archive is unpacked into a folder named after it without "_android_zip", and the archive
    // itself isn't kept. "none" is what Stored() returns for a file that doesn't exist.
    EXPECT_EQ(Stored("Android/common/pack/b"), "inside");
    EXPECT_EQ(Stored("Android/common/pack_android_zip"), "none");
    // Two partitions of patch 0 and one of patch 2 have been loaded.
    EXPECT_EQ(StateText(),
              "FirstDownloadDataHashString,h0\n"
              "FirstDownloadLoadedPartitionNumber,2\n"
              "IsFirstDownloadDone,true\n"
              "CurrentPatchNumber,2\n"
              "NextPatchHashString,h2\n"
              "NextPatchLoadedPartitionNumber,1");

    EXPECT_EQ(Download(), Names()) << "everything has been downloaded";
}

TEST_F(AssetDownloadTest, ResumesAnInterruptedDownload) {
    AddPatch(0, "h0", {{"a"}, {"b"}, {"c"}});
    // The second partition fails, so the third isn't started. The next download therefore requests
    // "b" and "c", but not "a" again.
    servedFiles.erase("b");
    Download();
    EXPECT_FALSE(assets->ProcessIsSuccess);

    servedFiles["b"] = BundleOf("b");
    EXPECT_EQ(Download(), (Names{"b", "c"}));

    // If a patch has changed since its download was interrupted, the download starts from the beginning.
    rows.clear();
    // Patch 0 keeps its hash and counts as loaded, so its bundle isn't requested again.
    AddPatch(0, "h0", {{"a"}});
    AddPatch(1, "h1", {{"d"}, {"e"}});
    servedFiles.erase("e");
    EXPECT_EQ(Download(), (Names{"d", "e"}));

    servedFiles["e"] = BundleOf("e");
    // This is the row of "e", after those of "a" and "d". With the new hash, the partition of "d"
    // no longer counts as loaded, although it was stored.
    rows[2].AssetBundleHash = "h1b";
    EXPECT_EQ(Download(), (Names{"d", "e"}));
}

TEST_F(AssetDownloadTest, OneAnswerRetriesAllFailedDownloads) {
    AddPatch(0, "h0", {{"a", "b", "c", "d", "e", "f"}});
    // Empties the host, so every request fails until the files are put back.
    const auto files = std::exchange(servedFiles, {});
    std::vector<engine::Action<>> retryActions;
    // Keeps the answers instead of calling them, which leaves the failed downloads waiting.
    assets->OpenRetryDialogCallback = [&](engine::Action<> ok, std::string, std::string, bool isDownloading) {
        EXPECT_TRUE(isDownloading);
        retryActions.push_back(ok);
    };

    auto flow = Start();
    RunUntil([&] { return retryActions.size() == 4; });  // the four concurrent downloads have failed
    // Runs on for a while to show that the two remaining bundles don't start, and fail, while the
    // question is open.
    Run(20);
    EXPECT_EQ(retryActions.size(), 4u);

    {
        // The download is still running, so the server's thread may be reading servedFiles at this
        // moment.
        std::lock_guard lock(mutex);
        servedFiles = files;
    }
    // Only the first of the four questions is answered. The other three downloads must continue
    // with it, and no new question may appear.
    retryActions[0]();
    RunUntil([&] { return !flow.IsRunning(); });

    EXPECT_TRUE(assets->ProcessIsSuccess);
    EXPECT_EQ(retryActions.size(), 4u);
}

TEST_F(AssetDownloadTest, BundlesMissingOnTheHostDontBlockTheDownload) {
    AddPatch(0, "h0", {{"a", "b"}, {"c"}});
    servedFiles.erase("a");
    missingFileStatus = 404;

    // Three requests for three bundles: the missing one isn't tried again.
    EXPECT_EQ(Download().size(), 3u);
    EXPECT_TRUE(assets->ProcessIsSuccess);
    EXPECT_FALSE(CheckFindsDownloads());

    // A bundle that was skipped by the download is fetched as soon as something loads it.
    Serve("a", BundleOf("a"));
    EXPECT_TRUE(CanLoadBundle("a"));

    // If the host doesn't have the new version of a bundle yet, the old version is used.
    AddPatch(1, "h1", {{"c"}});
    servedFiles.erase("c");
    Download();
    EXPECT_TRUE(assets->ProcessIsSuccess);
    EXPECT_TRUE(CanLoadBundle("c"));

    // Without this, the loads below could be served from the bundles already in memory and would
    // send no request.
    assets->FlushCache();
    assets->SetAssetBundleVersionDataList(rows);
    missingFileStatus = 503;

    // After a failed download, the old version of the bundle is used, and the next attempt is delayed.
    for (const Names& expectedRequests : {Names{"c"}, Names()}) {
        TakeRequests();
        EXPECT_TRUE(CanLoadBundle("c"));
        EXPECT_EQ(TakeRequests(), expectedRequests);
        assets->FlushCache();
    }

    // Setting the list again ends the delay, so the next load asks the host at once.
    assets->SetAssetBundleVersionDataList(rows);
    // Call BundleOf only once. A second call could return different bytes, because bundles contain their
    // creation time.
    const auto newer = BundleOf("newer");
    Serve("c", newer);
    EXPECT_TRUE(CanLoadBundle("c"));
    EXPECT_EQ(Stored("Android/c"), newer);
}

TEST_F(AssetDownloadTest, PrefabsKeepOlderImagesUntilNewOnesArrive) {
    const std::string file = device.path / "dot.png";
    // The extra parentheses keep the macro from splitting the initializer at its commas.
    ASSERT_TRUE((engine::Bitmap{1, 1, {1, 2, 3, 255}}.SavePng(file)));
    AddPatch(0, "h0", {{"common/ui/dot"}});
    Serve("common/ui/dot", std::string(engine::AsText(MakeBundle({{"dot.png", ContentOf(file)}}))));
    Download();

    AddPatch(1, "h1", {{"common/ui/dot"}});
    // The host now has neither version of the image, so only the copy stored by the first download
    // can be found.
    servedFiles.clear();
    missingFileStatus = 404;
    Download();

    EXPECT_TRUE(engine::Resources::Texture("common/ui/dot.png"));
}

TEST_F(AssetDownloadTest, ADownloadFromAHostWithoutAnyBundleFails) {
    AddPatch(0, "h0", {});
    Download();
    EXPECT_TRUE(assets->ProcessIsSuccess) << "a download of nothing succeeds";

    AddPatch(1, "h1", {{"a", "b"}, {"c"}});
    const auto files = std::exchange(servedFiles, {});
    // One missing bundle is tolerated, but a host on which every bundle is missing is more likely
    // the wrong one. The download must then fail rather than count as complete.
    missingFileStatus = 403;
    Download();
    EXPECT_FALSE(assets->ProcessIsSuccess);

    servedFiles = files;
    // The failed attempt didn't record any partition, so all three bundles are requested again.
    EXPECT_EQ(Download().size(), 3u);
    EXPECT_TRUE(assets->ProcessIsSuccess);
}

TEST_F(AssetDownloadTest, ADownloadStopsWhenItsScreenIsDestroyed) {
    AddPatch(0, "h0", {{"a", "b"}, {"c"}});
    servedFiles.erase("a");

    bool isRetryAsked = false;
    // Never answers the question, so the download of "a" stays pending until the screen is
    // destroyed.
    assets->OpenRetryDialogCallback = [&](engine::Action<>, std::string, std::string, bool) {
        isRetryAsked = true;
    };

    Start();
    // Waits until "a" has failed and "b" has been stored, which leaves the first partition half
    // done.
    RunUntil([&] { return isRetryAsked && assets->DownloadPartitionProgress == 1; });
    // The download runs as a routine of this object and ends with it, without reaching its own
    // end. The state must still return to None, or no later download could be told apart from a
    // running one.
    engine::DestroyNow(screen->Object());
    EXPECT_EQ(assets->ProcessState, State::None);

    servedFiles["a"] = BundleOf("a");
    // Downloads need a screen to run on, so the destroyed one is replaced.
    screen = engine::SceneObject::New("Next")->AddComponent<engine::CanvasGroup>();
    TakeRequests();
    // "b" is requested again although it was stored, because its partition was never completed.
    EXPECT_EQ(Download().size(), 3u);
    EXPECT_TRUE(assets->ProcessIsSuccess);
}

TEST_F(AssetDownloadTest, AStorageErrorEndsTheDownload) {
    struct Case {
        const char* bundle;
        std::string content;
    };
    // The first two names lead out of the bundle folder. The third does so only once it is
    // unpacked: without "_android_zip" its folder is "..".
    const Case cases[] = {
        {"../outside", "x"},
        {"/outside", "x"},
        {".._android_zip", MakeArchiveBundle(".._android_zip", {{"outside", "x"}})},
        {"taken/by/folder", BundleOf("x")},  // "taken" is a file, so this folder can't be created
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.bundle);
        std::filesystem::remove_all(assets->PlatformDirectoryPath);
        // An empty file that blocks the folder needed by the last case.
        engine::WriteFile(assets->LoadPath + "taken", {});
        rows.clear();
        // The name of the bundle also serves as the hash, so the state left by the previous case
        // doesn't apply to this one. "good" has a partition of its own, which must be recorded
        // before the error.
        AddPatch(0, c.bundle, {{"good"}, {c.bundle}});
        Serve(c.bundle, c.content);

        Download();

        EXPECT_FALSE(assets->ProcessIsSuccess);
        EXPECT_EQ(assets->ErrorType, AssetBundleManager::ProcessErrorType::IOException);
        EXPECT_TRUE(StateText().find("FirstDownloadLoadedPartitionNumber,1") != std::string::npos)
            << "the bundle \"good\" has been stored";
    }
    EXPECT_FALSE(std::filesystem::exists(engine::PersistentFolder() + "outside"));

    std::filesystem::remove_all(assets->PlatformDirectoryPath);
    engine::WriteFile(assets->PlatformDirectoryPath, {});  // a file where the folder should be
    Download();
    // Creating the folder is the step that fails here, since a file has its name. The flow must
    // still be reported as done, so that nobody waits for it forever.
    EXPECT_EQ(assets->ErrorProcessState, State::CreateDirectory);
    EXPECT_TRUE(assets->StartDownloadAssetBundleFlowDone);
}

// Some public networks answer every request with their login page, which must not be stored as a bundle.
TEST_F(AssetDownloadTest, InvalidContentCountsAsAFailedDownload) {
    struct Case {
        const char* description;
        std::string bundle, invalidContent, validContent;
    };
    const Case cases[] = {
        {"a login page", "a", "<html>Welcome</html>", BundleOf("a")},
        {"an empty file", "a", "", BundleOf("a")},
        {"a bundle without its archive", "pack_android_zip", std::string(engine::AsText(MakeBundle({}))),
         MakeArchiveBundle("pack_android_zip", {{"b", "inside"}})},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.description);
        rows.clear();
        // The description serves as a hash that differs from case to case, since two cases use the
        // same bundle name.
        AddPatch(0, c.description, {{c.bundle}});
        Serve(c.bundle, c.invalidContent);
        int retryDialogs = 0;
        // Runs after each failed attempt. The host still sends invalid content after the first
        // question and valid content after the second, so exactly two questions are expected.
        assets->OpenRetryDialogCallback = [&](engine::Action<> ok, std::string, std::string, bool) {
            EXPECT_EQ(Stored("Android/" + c.bundle), "none");
            ++retryDialogs;
            if (retryDialogs == 2) Serve(c.bundle, c.validContent);
            ok();
        };

        Download();

        EXPECT_TRUE(assets->ProcessIsSuccess);
        EXPECT_EQ(retryDialogs, 2);
        // Removes the stored files and the cached state, so the next case starts from nothing.
        std::filesystem::remove_all(assets->PlatformDirectoryPath);
        assets->CacheClear("Common");
    }
}

TEST_F(AssetDownloadTest, BundlesMissingOnTheDeviceAreDownloadedAgain) {
    servedFiles["common/pack_android_zip"] =
        MakeArchiveBundle("pack_android_zip", {{"flag", BundleOf("flag")}});
    AddPatch(0, "h0", {{"common/a", "common/pack_android_zip"}});
    Download();

    // An empty file counts as missing, just like the one deleted below.
    engine::WriteFile(assets->LoadPath + "common/a", {});
    std::filesystem::remove(assets->LoadPath + "common/pack/flag");

    EXPECT_TRUE(CanLoadBundle("common/a"));
    EXPECT_TRUE(CanLoadBundle("common/pack/flag"));
    // The file from the archive can't be requested by itself, so the whole archive is downloaded
    // again.
    EXPECT_EQ(TakeRequests(), (Names{"common/a", "common/pack_android_zip"}));
}

TEST_F(AssetDownloadTest, FilesOfAnArchiveAreLoadedOverSeveralFrames) {
    // Twice the limit, so the loads can't all take place in one frame.
    constexpr int count = 2 * AssetBundleManager::MaxLoadsPerFrame;
    Entries files;
    for (int i = 0; i < count; ++i) files.emplace_back(std::to_string(i), BundleOf("flag"));
    servedFiles["common/pack_android_zip"] = MakeArchiveBundle("pack_android_zip", files);
    AddPatch(0, "h0", {{"common/pack_android_zip"}});
    // Only the list is set and nothing is downloaded in advance, so the loads themselves have to
    // fetch the archive.
    assets->SetAssetBundleVersionDataList(rows);

    int loaded = 0;
    engine::Action<AssetBundleRef> finished([&](AssetBundleRef) { ++loaded; });
    for (const auto& [file, bytes] : files)
        screen->StartRoutine(assets->LoadAsset<AssetBundleRef>("common/pack/" + file, file, screen->Object(),
                                                               finished, nullptr));
    int loadedBefore = 0;
    int maxLoadsInFrame = 0;
    RunUntil([&] {
        // Compares with the count at the previous check, which gives the number of loads that have
        // finished since then.
        maxLoadsInFrame = std::max(maxLoadsInFrame, loaded - loadedBefore);
        loadedBefore = loaded;
        return loaded == count;
    });

    // At most MaxLoadsPerFrame loads start per frame. One more can finish in the same frame, because the
    // first load also waits for the download.
    EXPECT_LE(maxLoadsInFrame, AssetBundleManager::MaxLoadsPerFrame + 1);
    // All the loads wait for the same download of the archive instead of each requesting it.
    EXPECT_EQ(TakeRequests().size(), 1u);
}

// If a bundle is missing from the host, the player isn't asked to retry, and no further requests are sent
// until a new bundle list arrives.
TEST_F(AssetDownloadTest, MissingBundlesAreRequestedAgainWithANewList) {
    AddPatch(0, "h0", {{"common/a", "common/b"}});
    Download();
    // The state still says that everything was downloaded, but the files are gone, so each load
    // has to turn to the host.
    std::filesystem::remove_all(assets->PlatformDirectoryPath);

    const auto files = std::exchange(servedFiles, {});
    missingFileStatus = 404;

    int retryDialogs = 0;
    // Must be called only for the storage error at the end of the test. It removes the file that
    // is in the way and then retries.
    assets->OpenRetryDialogCallback = [&](engine::Action<> ok, std::string, std::string, bool) {
        EXPECT_EQ(assets->ErrorType, AssetBundleManager::ProcessErrorType::IOException);
        std::filesystem::remove(assets->LoadPath + "common");
        ++retryDialogs;
        ok();
    };

    EXPECT_FALSE(CanLoadBundle("common/a"));
    // The second attempt fails without a request, because the host is already known to lack the
    // bundle.
    EXPECT_FALSE(CanLoadBundle("common/a"));
    EXPECT_EQ(TakeRequests(), Names{"common/a"});

    servedFiles = files;
    assets->SetAssetBundleVersionDataList(rows);
    EXPECT_TRUE(CanLoadBundle("common/a"));
    EXPECT_EQ(retryDialogs, 0);

    // If the disk is full, the player can free up some space and then retry.
    std::filesystem::remove_all(assets->LoadPath + "common");
    // A file in place of the folder makes storing fail in the way that a full disk would.
    engine::WriteFile(assets->LoadPath + "common", {});
    EXPECT_TRUE(CanLoadBundle("common/b"));
    EXPECT_EQ(retryDialogs, 1);
}

TEST_F(AssetDownloadTest, TheCheckFindsPendingDownloads) {
    AddPatch(0, "h0", {{"a"}});
    EXPECT_TRUE(CheckFindsDownloads());
    EXPECT_TRUE(assets->ProcessIsFirstDownload);

    Download();
    EXPECT_FALSE(CheckFindsDownloads());
    EXPECT_EQ(Download(), Names());

    // Even a single new bundle opens the download screen, which then downloads all bundles again.
    AddPatch(1, "h1", {{"b"}});
    EXPECT_TRUE(CheckFindsDownloads());
    EXPECT_FALSE(assets->StartDownloadAssetBundleFlowDone);
    EXPECT_EQ(StateText(), initialState);
    // The partitions of both patches, since the reset state no longer counts the first one as
    // loaded.
    EXPECT_EQ(assets->DownloadPartitionCount, 2);
    EXPECT_EQ(Download(), (Names{"a", "b"}));
    EXPECT_FALSE(CheckFindsDownloads());

    // If the download state can't be read, all bundles are downloaded again.
    const std::string state = engine::PersistentFolder() + "AndroidDownloadStateFileCommon";
    // A folder with the name of the state file can neither be read nor be overwritten as a file.
    // The download must work regardless.
    std::filesystem::remove(state);
    std::filesystem::create_directory(state);
    EXPECT_TRUE(CheckFindsDownloads());
    EXPECT_EQ(Download(), (Names{"a", "b"}));
    std::filesystem::remove(state);

    // An empty bundle table doesn't count as a complete download.
    rows.clear();
    assets->CacheClear("Common");
    Download();
    EXPECT_FALSE(assets->ProcessIsSuccess);
}

// Turns a task with a result into a routine that can be started on its own. The task is taken by
// value so that it lives in the coroutine, whereas the vector must outlive the routine.
engine::Routine Keep(engine::Task<engine::TextureRef> texture, std::vector<engine::TextureRef>* textures) {
    textures->push_back(co_await std::move(texture));
}

TEST_F(AssetDownloadTest, ImagesFromTheWebReachOnlyExistingObjects) {
    const std::string file = device.path / "dot.png";
    ASSERT_TRUE((engine::Bitmap{1, 1, {1, 2, 3, 255}}.SavePng(file)));
    servedFiles = {{"dot.png", ContentOf(file)}, {"text.png", "not an image"}};

    auto downloader = TextureDownloader::Instance();
    // The dictionary is static, so it could still hold images from an earlier test.
    TextureDownloader::ClearBannerTextureDic();

    std::vector<engine::TextureRef> textures;
    // Starts a download for the given owner. The routine runs on the downloader, not on the owner,
    // so destroying the owner doesn't end it by itself.
    auto download = [&](const std::string& name, engine::Ptr<engine::SceneObject> owner,
                        bool isCache = true) {
        TextureDownloader::FinishedCallback show = [&](engine::TextureRef texture) {
            textures.push_back(texture);
        };
        return downloader->StartRoutine(
            TextureDownloader::StartDownload(owner, host + "/Android/" + name, show, isCache));
    };

    auto other = engine::SceneObject::New("Other");
    auto late = download("dot.png", other);
    auto wrong = download("text.png", screen->Object());
    // The image arrives after its owner has gone, so the callback must not be called.
    engine::DestroyNow(other);
    RunUntil([&] { return !late.IsRunning() && !wrong.IsRunning(); });

    EXPECT_TRUE(textures.empty());
    EXPECT_TRUE(TextureDownloader::BannerTextureDic.empty());
    // One request for the image without an owner. The text that isn't an image is requested
    // MaxRetryCount times in total before the downloader gives up.
    EXPECT_EQ(TakeRequests().size(), 1u + TextureDownloader::MaxRetryCount);

    auto good = download("dot.png", screen->Object());
    RunUntil([&] { return !good.IsRunning(); });

    ASSERT_EQ(textures.size(), 1u);
    EXPECT_EQ(textures[0]->width, 1);

    // A cached banner is returned immediately.
    GameManager::Instance()->AssetBundleHostName = host;
    // The key contains the address of the banners, which depends on the host name, so that has to
    // be set first.
    TextureDownloader::BannerTextureDic[Utility::GetBannerUrlHead() + "/shop.png"] = textures[0];
    downloader->StartRoutine(Keep(downloader->BannerDownLoadCheck("/shop.png"), &textures));
    // No frame has run since the routine was started, so the texture must have come without any
    // waiting.
    EXPECT_EQ(textures.size(), 2u);

    auto once = download("dot.png", screen->Object(), false);
    RunUntil([&] { return !once.IsRunning(); });

    EXPECT_EQ(textures.size(), 3u);
}

}  // namespace
