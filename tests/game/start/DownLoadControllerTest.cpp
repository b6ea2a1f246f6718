/*
 * Runs the download screen against a test server, with storage errors, declined retries and scene
 * changes, and checks which scene follows. The fixture opens the title and then the download
 * screen, so its tests begin with an initialized controller that hasn't started a download.
 * Failures lead to the shared AssetRetryDialog, where AnswerQuestion either lets the download go
 * on or ends it. Downloads, dialogs and scene changes take time, so the tests wait with RunUntil
 * for a state instead of reading it right after a call.
 */
#include "game/start/AssetBundleDownLoadController.h"

#include "engine/ui/Text.h"
#include "game/start/AssetRetryDialog.h"
#include "game/start/DownloadSceneController.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/screens/GameSceneManager.h"
#include "tests/game/assets/AssetServer.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;
using Controller = AssetBundleDownLoadController;

namespace {

// A simplified title screen and download screen. The server provides the asset bundles "a" and "b".
class DownLoadControllerTest : public AssetServer {
protected:
    DownLoadControllerTest() {
        files["Scenes/Title"] = R"([{ "name": "Title", "SampleSceneController": {} }])";
        files["Scenes/Download"] =
            R"([{ "name": "Download", "SampleSceneController": {}, "AssetBundleDownLoadController": {} }])";
        SetTable("m_assetbundle_version_android", R"([
            {Id: 1, AssetBundleName: "FirstDownloadDataHashString", AssetBundleHash: "h", PartitionNumber: 1},
            {Id: 2, AssetBundleName: "a", PartitionNumber: 1}, {Id: 3, AssetBundleName: "b", PartitionNumber: 1}])");
        servedFiles = {{"a", BundleOf("a")}, {"b", BundleOf("b")}};
        engine::World::LoadScene("Title");
        RunUntil([&] { return scenes->CurrentSceneName() == GameSceneName::Title; });
        GameManager::Instance()->AssetBundleHostName = host;
        // Comes last so that the controller finds the version table, the served files and the host
        // name in place.
        OpenDownloadScreen();
    }

    void OpenDownloadScreen() {
        Go(GameSceneName::Download);
        // Each visit to the screen loads the scene again, so the controller of an earlier visit
        // must be replaced.
        controller = engine::World::FindAll<Controller>().at(0);
        controller->Initialize();
    }
    void Go(GameSceneName name) {
        // The simplified scenes have no header that could be updated.
        scenes->ChangeScene(name, nullptr, {.updateHeader = false});
        // The name alone isn't enough, since the change can still be in progress when the new
        // scene is already the current one.
        RunUntil([&] { return scenes->CurrentSceneName() == name && !scenes->IsChangingScene(); });
    }
    void AnswerQuestion(ButtonDialog::ButtonAreaType button) {
        // The question must be the only dialog, because the answer goes to the first one in the
        // list.
        RunUntil([&] { return question.IsDialogOpen() && Dialog::DialogObjects.size() == 1; });
        Run(20);
        Dialog::DialogObjects[0]->Get<ButtonDialog>()->RequestEnd(button);
        // Without this, a test that waits for the next question could mistake the answered one for
        // it.
        RunUntil([&] { return !question.IsDialogOpen(); });
    }

    engine::Ptr<GameSceneManager> scenes = GameSceneManager::Instance();
    AssetRetryDialog& question = AssetRetryDialog::Instance();
    engine::Ptr<Controller> controller;
};

TEST(DownLoadController, GaugeIsOnlyFullWhenTheDownloadIsComplete) {
    // The gauge is (completeParts + partProgress) / parts, so 3.5 of 10 parts give 0.35. It is
    // capped at 0.999 even if all parts are complete. No parts give 0 instead of a division by
    // zero, and a negative progress counts as 0, which leaves 1 / 4 = 0.25.
    struct {
        int parts, completeParts;
        float partProgress, gauge;
    } cases[] = {
        {.parts = 10, .completeParts = 3, .partProgress = 0.5f, .gauge = 0.35f},
        {.parts = 10, .completeParts = 10, .partProgress = 0, .gauge = 0.999f},
        {.parts = 0, .completeParts = 0, .partProgress = 1, .gauge = 0},
        {.parts = 4, .completeParts = 1, .partProgress = -1, .gauge = 0.25f},
    };

    for (const auto& c : cases)
        EXPECT_FLOAT_EQ(Controller::GaugeValue(c.parts, c.completeParts, c.partProgress), c.gauge)
            << c.completeParts << " of " << c.parts;
}

TEST(AssetRetryDialog, TextDependsOnTheLanguageOfTheDevice) {
    EXPECT_EQ(AssetRetryDialog::TextKey("zh-TW"), "NETWORK_ERROR_RETRY_CN");
    EXPECT_EQ(AssetRetryDialog::TextKey("ja"), "NETWORK_ERROR_RETRY_JP");
    // A language without a text of its own gets the key without a suffix.
    EXPECT_EQ(AssetRetryDialog::TextKey("de"), "NETWORK_ERROR_RETRY");
}

TEST_F(DownLoadControllerTest, StorageErrorsOpenADialog) {
    // Create a file where the asset folder should be, to keep assets from being stored.
    engine::WriteFile(assets->PlatformDirectoryPath, {});

    controller->StartCommonDownLoad();
    // The obstacle is still there during this first retry, so the question has to come back.
    AnswerQuestion(ButtonDialog::ButtonAreaType::OK);
    RunUntil([&] { return question.IsDialogOpen(); });
    EXPECT_TRUE(Dialog::DialogObjects[0]->Find("Text")->Get<engine::Text>()->GetText().starts_with(
        "The storage is full."));

    // Now the folder can be created, and the second retry completes the same download without a
    // new call of StartCommonDownLoad.
    std::filesystem::remove(assets->PlatformDirectoryPath);
    AnswerQuestion(ButtonDialog::ButtonAreaType::OK);
    RunUntil([&] { return !controller->IsDownLoading(); });
    EXPECT_FALSE(controller->DownloadField);
    EXPECT_EQ(controller->Progress, 1);
    EXPECT_TRUE(assets->ProcessIsSuccess);
}

TEST_F(DownLoadControllerTest, DecliningARetryLeadsToTheTitleAndAllowsAnotherAttempt) {
    // Neither bundle can be found, and the status 503 tells the client that the service is
    // unavailable.
    servedFiles.clear();
    missingFileStatus = 503;

    controller->StartAllDownload();
    AnswerQuestion(ButtonDialog::ButtonAreaType::Cancel);
    // DownloadField is set after a declined retry, while it is false after the successful download
    // in the test above.
    EXPECT_TRUE(controller->DownloadField);
    EXPECT_FALSE(controller->IsDownLoading());

    // A download that wrongly goes on would only show up after the game has run a little further.
    Run(2);
    EXPECT_FALSE(controller->IsIndividualDownLoading);  // the remaining downloads must not start

    RunUntil(
        [&] { return scenes->CurrentSceneName() == GameSceneName::Title && !scenes->IsChangingScene(); });
    EXPECT_FALSE(assets->StartDownloadAssetBundleFlowDone);

    // The files are back, so the second attempt can succeed if nothing of the declined one is left
    // over.
    for (const char* name : {"a", "b"}) Serve(name, BundleOf(name));
    OpenDownloadScreen();
    controller->StartCommonDownLoad();
    RunUntil([&] { return !controller->IsDownLoading(); });
    EXPECT_TRUE(assets->ProcessIsSuccess);
}

// If a scene change destroys the retry dialog, the pending loads fail, and the next failure opens a new
// dialog.
TEST_F(DownLoadControllerTest, SceneChangeDuringTheRetryDialogFailsPendingLoads) {
    assets->SetServerURL("http://127.0.0.1:1");  // no server listens on this port
    // Leaves a single bundle in the list, which can only come from the unreachable server.
    assets->SetAssetBundleVersionDataList({{1, "common/none", "", 0, 0}});
    bool isFailed = false;
    auto loadUntilDialogOpens = [&] {
        // The routine belongs to GameManager rather than to an object of the scene, so it can
        // still report the failure after the change to the title.
        auto manager = GameManager::Instance();
        manager->StartRoutine(assets->LoadAsset<TextAsset>(
            AssetBundleLoadType::COMMON, "none.txt", manager->Object(), nullptr, [&] { isFailed = true; }));
        RunUntil([&] { return question.IsDialogOpen(); });
    };

    loadUntilDialogOpens();
    Go(GameSceneName::Title);
    RunUntil([&] { return isFailed; });
    // The AssetRetryDialog is the same instance as before, so this shows that it can open a dialog
    // again after losing one to the scene change.
    loadUntilDialogOpens();
}

TEST_F(DownLoadControllerTest, NextSceneDependsOnThePlayersProgress) {
    using enum GameSceneName;
    constexpr int unregistered = -1, registered = 1;
    // The registration decides first. Unregistered players go to Match or Tutorial, depending on
    // the switch in m_config. Registered ones go to Scout if they have a free draw and to Home
    // otherwise, even though the switch is on.
    struct {
        int registration;
        int firstScout;             // 1 if the player has a free draw, 0 otherwise
        const char* matchTutorial;  // 1 if it is enabled
        GameSceneName next;
    } cases[] = {
        {.registration = unregistered, .firstScout = 1, .matchTutorial = "1", .next = Match},
        {.registration = unregistered, .firstScout = 0, .matchTutorial = "0", .next = Tutorial},
        {.registration = registered, .firstScout = 1, .matchTutorial = "1", .next = Scout},
        {.registration = registered, .firstScout = 0, .matchTutorial = "1", .next = Home},
    };

    // All three inputs are written for each case, so none of them carries over from the case
    // before.
    for (const auto& c : cases) {
        SetTable("m_config", std::string(R"([{Id: 1, ConfigKey: "MATCH_TUTORIAL_ENABLED", Value: ")") +
                                 c.matchTutorial + R"("}])");
        SaveDataUtility::Set(SaveDataUtility::KeyRegisterd, c.registration);
        SaveDataUtility::Set(SaveDataUtility::KeyFirstScout, c.firstScout);

        auto next = DownloadSceneController::ChooseNextScene();
        EXPECT_EQ(next.scene, c.next);
        // The header is left alone only on the way to the match.
        EXPECT_EQ(next.updateHeader, c.next != Match) << "scene " << static_cast<int>(c.next);
    }
}

}  // namespace
