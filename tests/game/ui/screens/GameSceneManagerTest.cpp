/*
 * Changes between small fake scenes and checks the order of events, the history, the data handed
 * over, the fade and the recovery from errors. The hooks of each Screen append to one global log,
 * so a whole change can be compared as a string. ChangeScene merely starts a change; the tests
 * then run frames until IsChangingScene is false. They pass updateHeader = false except where the
 * fetching of points is tested.
 */
#include "game/ui/screens/GameSceneManager.h"

#include "engine/core/Register.h"
#include "game/core/SaveDataUtility.h"
#include "game/ui/screens/DeliveryDataFromFootballerDetail.h"
#include "game/ui/screens/Loading.h"
#include "tests/game/core/GameFixture.h"

using namespace game;
using engine::Ptr;

namespace {

std::string eventLog;               // events of all screens, in order
std::function<void()> onNextStart;  // called when the next screen starts
// Selects where Screen::OnStart stops: with an exception before or after the base class's OnStart,
// or by returning without calling it. It is read three frames after the start, so it must stay set
// until then.
enum class StartFailure { None, BeforeReady, AfterReady, NeverReady } startFailure = StartFailure::None;

struct Screen : SceneBase {
    engine::Routine OnStart() override {
        eventLog += Object()->name + ":start ";
        // The hook is emptied before it is called, so it acts on one start only, even if it
        // requests another scene.
        if (auto act = std::exchange(onNextStart, nullptr)) act();
        // These frames keep the screen in its starting phase long enough for another change to
        // arrive.
        co_await engine::Frames(3);
        if (startFailure == StartFailure::BeforeReady) throw std::runtime_error("a table without rows");
        if (startFailure == StartFailure::NeverReady) co_return;
        co_await SceneBase::OnStart();
        if (startFailure == StartFailure::AfterReady) throw std::runtime_error("a table without rows");
        eventLog += Object()->name + ":ready ";
    }
    engine::Routine OnEnd(std::string next) override {
        eventLog += Object()->name + ":end>" + next + " ";
        co_await engine::Frames(2);
    }
    void SetVisible(bool visible) override {
        eventLog += Object()->name + (visible ? ":shown " : ":hidden ");
    }
    void OnDestroyed() override { eventLog += Object()->name + ":gone "; }
    BOOST_DESCRIBE_CLASS(Screen, (SceneBase), (), (), ())
};
// Makes the component available to the scene files under the name "Screen".
REGISTER_COMPONENT(Screen)

struct TestDeliveryData : SceneDeliveryData {
    int weight = 0;
};

class GameSceneManagerTest : public GameFixture {
protected:
    GameSceneManagerTest() {
        // Every scene has two root objects. "Grass" has no Screen component, so the manager has to
        // pick the right root.
        for (const char* scene : {"Title", "Home", "Squad", "Strategy", "Training"})
            files[std::string("Scenes/") + scene] =
                std::string(R"([{ "name": ")") + scene +
                R"(Screen", "CanvasGroup": {}, "Screen": {} }, { "name": "Grass" }])";
        engine::World::LoadScene("Title");
        // Five frames cover the three that OnStart waits. The log is cleared afterwards, so tests
        // do not see the events of this first load.
        Run(5);
        eventLog.clear();
    }

    void Go(GameSceneName name, bool fade = false) {
        scenes->ChangeScene(name, nullptr, {.fadeOn = fade, .updateHeader = false});
        WaitForSceneChange();
    }
    void WaitForSceneChange() {
        RunUntil([&] { return !scenes->IsChangingScene(); });
    }
    // Empties the log as well, so the next comparison covers only later events.
    std::string TakeEventLog() { return std::exchange(eventLog, {}); }

    // Initialized before the constructor's body, and so before the title scene is loaded.
    Ptr<GameSceneManager> scenes = GameSceneManager::Instance();
};

TEST_F(GameSceneManagerTest, ChangesFromTheFirstScreenToTheNext) {
    EXPECT_EQ(scenes->CurrentSceneName(), GameSceneName::Title);

    Go(GameSceneName::Home);
    // The old screen is gone before the new one starts, and the new one is hidden until it is
    // ready.
    EXPECT_EQ(TakeEventLog(),
              "TitleScreen:end>Home TitleScreen:gone HomeScreen:start HomeScreen:hidden HomeScreen:ready "
              "HomeScreen:shown ");
    EXPECT_EQ(scenes->CurrentSceneName(), GameSceneName::Home);
    EXPECT_EQ(scenes->PrevSceneName(), GameSceneName::Title);
    ASSERT_TRUE(scenes->GetMainScene<Screen>());
    EXPECT_EQ(scenes->GetMainScene<Screen>()->WholeCanvasGroup->GetAlpha(), 1);
    EXPECT_FALSE(scenes->Fade()->IsMaskRaycastOn());
}

TEST_F(GameSceneManagerTest, GoingBackShortensTheHistory) {
    scenes->ClearHistories();
    EXPECT_EQ(scenes->PopHistories(), GameSceneName::Non);

    Go(GameSceneName::Squad);
    auto data = std::make_shared<TestDeliveryData>();
    // Deposited data belongs to the scene that was current when it was set: Strategy gets null,
    // and Squad gets the data again on return.
    scenes->SetDepositedData(data);
    Go(GameSceneName::Strategy);
    EXPECT_EQ(scenes->UpperSceneName(), GameSceneName::Squad);
    EXPECT_EQ(scenes->GetDepositedData(), nullptr);

    Go(GameSceneName::Squad, true);
    EXPECT_EQ(scenes->GetDepositedData(), data);
    // Going to the upper scene removes it from the history instead of adding Strategy, so nothing
    // is left above Squad.
    EXPECT_EQ(scenes->UpperSceneName(), GameSceneName::Non);
    EXPECT_EQ(scenes->Fade()->Alpha(), 0);
}

TEST_F(GameSceneManagerTest, DeliveryDataIsSetBeforeTheOldScreenEnds) {
    auto data = std::make_shared<TestDeliveryData>();
    scenes->ChangeScene(GameSceneName::Home, data, {.updateHeader = false});
    EXPECT_EQ(scenes->GetDeliveryData<TestDeliveryData>(), data);
    EXPECT_EQ(scenes->GetDeliveryData<SceneDeliveryData>(), data);
    // No frame has run yet, so ChangeScene itself must set the data and enter OnEnd.
    EXPECT_EQ(TakeEventLog(), "TitleScreen:end>Home ");
    EXPECT_TRUE(scenes->Fade()->IsMaskRaycastOn())
        << "the old screen must not accept touches during the change";

    WaitForSceneChange();
}

TEST_F(GameSceneManagerTest, OnlyTheLatestSceneChangeIsCompleted) {
    // While the home screen is still starting, it requests a change to the squad screen.
    onNextStart = [this] {
        scenes->ChangeScene(GameSceneName::Squad, nullptr, {.updateHeader = false, .forcedChange = true});
    };
    Go(GameSceneName::Home, true);
    EXPECT_EQ(scenes->CurrentSceneName(), GameSceneName::Squad);
    // The home screen's start runs on after its end was requested, which is why "ready" follows
    // "end". It is never shown, though.
    EXPECT_EQ(TakeEventLog(),
              "TitleScreen:end>Home TitleScreen:gone HomeScreen:start HomeScreen:hidden HomeScreen:end>Squad "
              "HomeScreen:ready HomeScreen:gone SquadScreen:start SquadScreen:hidden SquadScreen:ready "
              "SquadScreen:shown ");
    EXPECT_EQ(scenes->Fade()->Alpha(), 0);
    EXPECT_FALSE(scenes->Fade()->IsMaskRaycastOn());

    // Request a second scene change 0 to 13 frames after the first. The old screen must still end exactly
    // once.
    for (int frames = 0; frames < 14; ++frames) {
        SCOPED_TRACE(frames);
        DebugLogCapture log;
        // The remainders by 2 and 3 combine each kind of first change, with or without a fade,
        // with each kind of second one.
        scenes->ChangeScene(GameSceneName::Home, nullptr, {.fadeOn = frames % 2 == 1, .updateHeader = false});
        Run(frames);
        // After enough frames the first change may be over; then the second is an ordinary change
        // and must not log a message.
        const bool wasRunning = scenes->IsChangingScene();
        Go(GameSceneName::Strategy, frames % 3 == 0);
        EXPECT_EQ(log.Contains("Bad calling."), wasRunning);

        const std::string changeLog = TakeEventLog();
        const std::size_t destruction = changeLog.find(":gone");
        // Compares the first ":end" with the last one before the first destruction. For
        // "SquadScreen:end>Home SquadScreen:gone " both are at index 11; a second end before
        // ":gone" would move the last one.
        EXPECT_EQ(changeLog.find(":end"), changeLog.rfind(":end", destruction)) << changeLog;
        EXPECT_EQ(scenes->GetMainScene<Screen>()->Object()->name, "StrategyScreen");
        EXPECT_FALSE(scenes->Fade()->IsMaskRaycastOn());
        EXPECT_EQ(scenes->Fade()->Alpha(), 0);

        // If the abandoned change to the home screen were still alive, it would replace the screen
        // during these frames.
        Run(20);
        EXPECT_EQ(scenes->GetMainScene<Screen>()->Object()->name, "StrategyScreen");
    }
}

// An error dialog that opens during a scene change stops the fade effect. The new screen must still appear.
TEST_F(GameSceneManagerTest, AReleasedFadeDoesntBlockTheSceneChange) {
    // The second round starts on the home screen, so it also covers a change from a scene to
    // itself.
    for (auto state : {FadeScreen::ScreenState::FADE_OUT, FadeScreen::ScreenState::FADE_IN}) {
        SCOPED_TRACE(state == FadeScreen::ScreenState::FADE_OUT ? "fading out" : "fading in");
        scenes->ChangeScene(GameSceneName::Home, nullptr, {.fadeOn = true, .updateHeader = false});
        RunUntil([&] { return scenes->Fade()->CurrentScreenState() == state; });
        EXPECT_FALSE(scenes->IsFadeFinished());

        Loading::Instance()->ForcedTermination(LoadType::Normal);
        WaitForSceneChange();
        EXPECT_EQ(scenes->CurrentSceneName(), GameSceneName::Home);
        EXPECT_TRUE(scenes->IsFadeFinished());
        EXPECT_EQ(scenes->Fade()->Alpha(), 0);
    }
}

// If a screen fails to start, the player returns to the title screen, even if the title screen is the one
// that failed.
TEST_F(GameSceneManagerTest, AnErrorInAScreensStartLeadsToTheTitle) {
    struct {
        GameSceneName screen;
        StartFailure failure;
    } cases[] = {
        {GameSceneName::Home, StartFailure::BeforeReady},
        {GameSceneName::Title, StartFailure::BeforeReady},
        {GameSceneName::Home, StartFailure::AfterReady},
        {GameSceneName::Home, StartFailure::NeverReady},
    };

    for (auto [screen, failure] : cases) {
        SCOPED_TRACE(testing::Message()
                     << "screen " << static_cast<int>(screen) << ", failure " << static_cast<int>(failure));
        startFailure = failure;
        scenes->ChangeScene(screen, nullptr, {.updateHeader = false});
        // A failed start ends in a dialog, so the test waits for that and not for the end of the
        // change.
        RunUntil([] { return !Dialog::DialogObjects.empty(); });
        EXPECT_EQ(scenes->CurrentSceneName(), screen);

        // Must be reset before the dialog is closed, or the title screen that loads next would
        // fail too.
        startFailure = StartFailure::None;
        Run(20);
        TakeEventLog();
        // Closing the dialog starts the return to the title. The log was emptied just before, so
        // the condition below cannot be met by older events.
        Dialog::ClearLastDialog();
        RunUntil([&] { return eventLog.ends_with("TitleScreen:shown ") && !scenes->IsChangingScene(); });
    }
}

TEST_F(GameSceneManagerTest, SceneChangesDontLeakObjects) {
    Go(GameSceneName::Home);
    // Counted after one change, so objects that are created once and kept are part of the
    // baseline. The loop ends with i = 9, which is Home again, so both counts are taken in the
    // same scene.
    const int before = engine::RefCounted::CountInMemory();

    for (int i = 0; i < 10; ++i) Go(i % 2 ? GameSceneName::Home : GameSceneName::Squad, i % 3 == 0);

    EXPECT_EQ(engine::RefCounted::CountInMemory(), before);
}

TEST_F(GameSceneManagerTest, TrainingOpenedFromTheMenuHasNoFootballer) {
    Go(GameSceneName::Home);
    Go(GameSceneName::Squad);
    scenes->ChangeSceneWithClearHistory(GameSceneName::Training, nullptr,
                                        {.fadeOn = true, .updateHeader = false});
    WaitForSceneChange();
    // Without clearing, the upper scene would be Squad, from which the change was made.
    EXPECT_EQ(scenes->UpperSceneName(), GameSceneName::Home);

    auto training = scenes->GetDeliveryData<DeliveryDataFromFootballerDetail>();
    // The change was requested with null, yet the training screen finds data of its own type, with
    // -1 as the footballer's ID.
    ASSERT_TRUE(training);
    EXPECT_EQ(training->UserFootballerID, -1);

    // The callback itself starts a scene change, which has to be awaited like any other.
    training->BackButtonCallback();
    WaitForSceneChange();
    EXPECT_EQ(scenes->CurrentSceneName(), GameSceneName::Home);
}

TEST_F(GameSceneManagerTest, ASceneChangeEndsTheOldScenesLoadingState) {
    auto loading = Loading::Instance();
    loading->Begin(LoadType::Normal);
    // The lock has an owner that releases it, so it must outlast the scene change, unlike the
    // normal loading state begun above.
    LoadingScope scope(LoadingScope::Kind::Lock);

    Go(GameSceneName::Home);
    EXPECT_TRUE(Loading::IsExists());
    EXPECT_FALSE(loading->IsLoading());
    EXPECT_TRUE(loading->IsLimit());

    scope.Release();
    EXPECT_FALSE(loading->IsLimit());
}

TEST_F(GameSceneManagerTest, PointsAreFetchedOnlyForScreensThatShowThem) {
    // The defaults describe a change to Home that fetches points; each case states what differs
    // from it.
    struct {
        const char* what;
        GameSceneName scene = GameSceneName::Home;
        bool updateHeader = true;
        bool isRegistered = true;
        bool areTablesOutdated = false;
        bool fetchesPoints;
    } cases[] = {
        {.what = "home", .fetchesPoints = true},
        {.what = "home without an update of the header", .updateHeader = false, .fetchesPoints = false},
        {.what = "home before the registration", .isRegistered = false, .fetchesPoints = false},
        {.what = "home with outdated tables", .areTablesOutdated = true, .fetchesPoints = false},
        {.what = "title", .scene = GameSceneName::Title, .fetchesPoints = false},
        {.what = "squad", .scene = GameSceneName::Squad, .fetchesPoints = true},
    };

    // Points requests to the local machine, so the test needs no real server.
    DeploymentSettings::Set("apiHosts", R"({ "QVT_Production": "http://127.0.0.1:1" })");
    for (const auto& c : cases) {
        // Both conditions are stored outside the scene and outlast a case, so every case sets
        // both.
        SaveDataUtility::Set(SaveDataUtility::KeyRegisterd, c.isRegistered ? 1 : -1);
        GameManager::Instance()->IsDifferenceMasterHash = c.areTablesOutdated;
        scenes->ChangeScene(c.scene, nullptr, {.updateHeader = c.updateHeader});
        WaitForSceneChange();

        // The loading state that remains after the change reveals the request.
        const bool isFetching = Loading::IsExists() && Loading::Instance()->IsLoading();
        EXPECT_EQ(isFetching, c.fetchesPoints) << c.what;
        // Ends the pending loading state, so that no case starts with that of the previous one.
        if (c.fetchesPoints) Loading::Instance()->ForcedTermination(LoadType::Normal);
    }
}

TEST_F(GameSceneManagerTest, ParsesSceneNames) {
    EXPECT_EQ(GameSceneManager::GetGameSceneName("stadium_001"), GameSceneName::stadium_001);
    // A number is accepted as well and taken as the enum's value.
    EXPECT_EQ(GameSceneManager::GetGameSceneName("8"), GameSceneName::Squad);

    DebugLogCapture log;
    // Names are case-sensitive. An unknown one gives Non and is logged in brackets.
    EXPECT_EQ(GameSceneManager::GetGameSceneName("squad"), GameSceneName::Non);
    EXPECT_TRUE(log.Contains("[squad]"));
}

}  // namespace
