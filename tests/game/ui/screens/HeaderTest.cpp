#include "engine/core/Register.h"
#include "engine/device/FakeDevice.h"
#include "engine/ui/Text.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonBackgroundController.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/ui/TouchFixture.h"

using namespace game;
using Scene = GameSceneName;

namespace {

struct HeaderTestScreen : SceneBase {
    BOOST_DESCRIBE_CLASS(HeaderTestScreen, (SceneBase), (), (), ())
};
REGISTER_COMPONENT(HeaderTestScreen)

class HeaderTest : public TouchFixture {
protected:
    HeaderTest() {
        SetSampleTables();
        TextManager::Instance().NowLangauage = 3;
        TextManager::Instance().LoadMasterText();
        for (const char* scene : {"Title", "Home", "Squad", "Roster", "Match", "Training", "Friends"})
            files[std::string("Scenes/") + scene] = R"([{ "name": "Screen", "HeaderTestScreen": {} }])";
        engine::World::LoadScene("Title");
        Run(3);
    }
    void Go(Scene scene) {
        scenes->ChangeScene(scene, nullptr, {.updateHeader = false});
        WaitForSceneChange();
    }
    void WaitForSceneChange() {
        RunUntil([&] { return !scenes->IsChangingScene(); });
        Run(1);
    }
    void Back() {
        engine::Input::Press(engine::Key::Back);
        Run(1);
    }
    std::string DisplayedText(const char* name) {
        return header->Object()->Find(name)->Get<engine::Text>()->GetText();
    }

    engine::FakeDevice phone;
    engine::Ptr<GameSceneManager> scenes = GameSceneManager::Instance();
    engine::Ptr<CommonHeaderController> header = CommonHeaderController::Instance();
};

TEST_F(HeaderTest, BackKeyOpensThePreviousScreenOrTheExitDialog) {
    Go(Scene::Home);
    Go(Scene::Roster);
    {
        LoadingScope purchase;  // the back key is ignored during a request, such as a purchase
        Back();
        EXPECT_FALSE(scenes->IsChangingScene());
    }
    Back();
    EXPECT_TRUE(scenes->IsChangingScene());
    Back();  // the back key is ignored during a scene change
    WaitForSceneChange();
    EXPECT_EQ(scenes->CurrentSceneName(), Scene::Home);

    Back();
    ASSERT_EQ(Dialog::DialogObjects.size(), 1u);
    Run(15);
    Back();  // closes the exit dialog
    RunUntil([] { return Dialog::DialogObjects.empty(); });
    EXPECT_FALSE(phone.hasQuit);
    Back();
    Run(15);
    Tap(Dialog::DialogObjects[0]->Find("Button1"));
    RunUntil([&] { return phone.hasQuit; });

    Go(Scene::Match);
    auto dialog = CommonDialog::GenerateOK("Half time");
    Back();
    EXPECT_TRUE(dialog && !scenes->IsChangingScene());
}

TEST_F(HeaderTest, ScreensCanPreventThePlayerFromLeaving) {
    Go(Scene::Home);
    Go(Scene::Roster);
    auto screen = scenes->GetMainScene<SceneBase>();
    bool answer = false;
    int checkCount = 0;
    header->OnCheckTransition = {
        screen, [&](CommonHeaderController::TransitionReason, auto setResult) -> engine::Routine {
            struct TransitionCheck {
                static engine::Routine Ask(int* checkCount, bool answer,
                                           CommonHeaderController::SetTransitionResultDelegate setResult) {
                    ++*checkCount;
                    co_await engine::Frames(3);
                    setResult(answer);
                }
            };
            return TransitionCheck::Ask(&checkCount, answer, setResult);
        }};
    Back();
    Run(6);
    EXPECT_FALSE(scenes->IsChangingScene());
    answer = true;
    Back();
    Back();  // ignored, because the screen is still processing the first press
    RunUntil([&] { return scenes->IsChangingScene(); });
    EXPECT_EQ(checkCount, 2);
    WaitForSceneChange();

    // The squad screen sets its own handler for the back button, which asks whether to save. The handler is
    // removed when the player leaves the screen.
    Go(Scene::Squad);
    Scene target = Scene::Non;
    header->BackSaveDialog = {scenes->GetMainScene<SceneBase>(), [&](Scene next) { target = next; }};
    Back();
    EXPECT_EQ(target, Scene::Home);
    EXPECT_FALSE(scenes->IsChangingScene());
    Go(Scene::Roster);
    EXPECT_FALSE(header->BackSaveDialog);
}

TEST_F(HeaderTest, SideMenuOpensScreens) {
    Go(Scene::Home);
    Go(Scene::Roster);
    header->SetupHeaderVisibleAndBackground(true, nullptr, true);
    header->CreateSideMenuButtons();
    Run(15);
    EXPECT_EQ(DisplayedText("SceneName"), "ROSTER");
    auto menu = header->Object()->Find("MenuButton"), row = header->Object()->Find("SideMenuFriends");
    Tap(menu);
    Tap(menu);  // ignored while the menu is opening
    Run(15);
    EXPECT_TRUE(row->ActiveInHierarchy());
    Tap(header->Object()->Find("SideMenuRoster"));  // has no effect, because the roster is already open
    Run(15);
    EXPECT_FALSE(scenes->IsChangingScene());
    Tap(row);
    Tap(row);
    RunUntil([&] { return scenes->IsChangingScene(); });
    WaitForSceneChange();
    EXPECT_EQ(scenes->CurrentSceneName(), Scene::Friends);
    EXPECT_FALSE(row->ActiveInHierarchy());
    // The menu closes if the screen changes while the menu is open.
    Tap(menu);
    Go(Scene::Home);
    Run(30);
    EXPECT_FALSE(row->ActiveInHierarchy());
    Tap(menu);
    Run(15);
    EXPECT_TRUE(row->ActiveInHierarchy());
}

TEST_F(HeaderTest, CalculatesTheCurrentVitality) {
    auto player = UserDataManager::Instance();
    player->UserPoint = std::make_shared<UserPoint>();
    player->UserPoint->vitality = 7;
    struct {
        int secondsLeft;      // time until vitality is full; -1 if the server didn't send it
        int recoveryMinutes;  // minutes until vitality increases by one
        int max;
        const char *value, *remaining;
    } cases[] = {
        {90, 5, 20, "19/20", "00:01:30"},
        {298, 5, 20, "19/20", "00:04:58"},
        {302, 5, 20, "18/20", "00:05:02"},
        {-1, 5, 20, "7/20", ""},
        {90, 0, 20, "7/20", ""},  // vitality doesn't recover if recoveryMinutes is 0
        {-1, 5, 0, "7/0", ""},
    };
    for (const auto& c : cases) {
        SetTable("m_config", "[{Id: 1, ConfigKey: 'VITALITY_RECOVER_MIN', Value: '" +
                                 std::to_string(c.recoveryMinutes) + "'}]");
        header->SetupHeader(false);
        header->SetupHeader(true);
        header->NowVitality = 7;
        header->MaxVitality = c.max;
        header->VitalityMaxTime = c.secondsLeft < 0
                                      ? CommonHeaderController::MaxOver
                                      : MenuUtility::CurrentTime().AddSeconds(c.secondsLeft + 0.5).ToString();
        header->UpdateVitality();
        EXPECT_EQ(DisplayedText("Vitality"), c.value);
        bool isCounting = *c.remaining != 0;
        EXPECT_EQ(header->Object()->Find("RemainArea")->ActiveSelf(), isCounting);
        if (!isCounting) EXPECT_EQ(header->RemainTime, "00:00:00");
    }
}

// The header updates automatically when the client receives a new vitality value.
TEST_F(HeaderTest, DisplaysNewVitalityFromTheServer) {
    const auto player = UserDataManager::Instance();
    auto points = std::make_shared<UserPoint>();
    points->vitality = 7;
    points->vitality_max = 20;
    player->UpdataUserPoint(points, true);
    header->SetupHeader(true);
    Run(2);
    EXPECT_EQ(DisplayedText("Vitality"), "7/20");
    points = Clone(*points);
    points->vitality = 20;
    player->UpdataUserPoint(points, false);
    RunUntil([&] { return header->NowLocalVitality != 7; });
    EXPECT_EQ(DisplayedText("Vitality"), "20/20");
    EXPECT_EQ(header->NowLocalVitality, 20);
}

TEST_F(HeaderTest, MessagesScrollThroughTheFooter) {
    auto area = header->Object()->Find("Messages");
    header->SetupFooterMessage({"Nobody reads this"});
    EXPECT_EQ(area->Children().size(), 2u);  // no messages, only the two templates
    header->SetupFooter(true);
    header->SetupFooterMessage({"Port Halvek lead group C", "Marsh Herons signed"});
    EXPECT_EQ(area->Children().size(), 6u);
    float textWidth = 0;
    for (const auto& child : area->Children())
        if (auto text = child->Get<engine::Text>(); text && child->ActiveSelf())
            textWidth += text->PreferredWidth();
    // Each message is followed by a gap of 390 units, which scrolls by in three seconds.
    EXPECT_NEAR(area->transform.Size().x, textWidth + 2 * 390, 2);
    Run(30);
    EXPECT_NEAR(area->transform.AnchoredPosition().x, -130, 1);
    RunUntil([&] { return area->transform.AnchoredPosition().x > -10; });
    header->SetupFooter(false);
    Run(10);
    EXPECT_EQ(area->Children().size(), 2u);
}

TEST_F(HeaderTest, BackgroundFadesInAndOutOnce) {
    auto background = CommonBackgroundController::Instance();
    auto first = engine::Resources::Sprite("Backgrounds/Home"),
         other = engine::Resources::Sprite("Backgrounds/Title");
    background->SetBackgroundImage(first);
    EXPECT_TRUE(background->InAnimation());
    Run(10);
    background->SetBackgroundImage(other);
    EXPECT_FALSE(background->InAnimation());
    background->SetBackgroundImage(nullptr);
    auto image = background->Object()->Find("Image");
    EXPECT_TRUE(image->ActiveSelf());
    Run(10);
    EXPECT_FALSE(image->ActiveSelf() || background->InAnimation());
}

}  // namespace
