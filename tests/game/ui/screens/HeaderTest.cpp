/*
 * Drives the game's header, footer, side menu and background with simulated key presses and taps,
 * and checks the texts they display and the screens they open. The fixture loads a title scene
 * made of one empty test screen; a test then opens further scenes with Go, which builds up the
 * history that the back key walks through. Animations, delayed answers and scene changes advance
 * when a test runs frames, thirty of which make a second. Waiting therefore comes between an
 * action and the check of its result, except where a check is about the frame right after the
 * action.
 */
#include <set>

#include "engine/core/Register.h"
#include "engine/device/FakeDevice.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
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

// Answers after three frames whether the player may leave the screen.
engine::Routine AnswerLater(bool answer, CommonHeaderController::SetTransitionResultDelegate setResult) {
    // Both parameters are copies held by the coroutine, so they stay valid during the wait, and a
    // change of the caller's variable after the call doesn't alter the answer.
    co_await engine::Frames(3);
    setResult(answer);
}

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
    // If no change is running, the condition holds at once. A test whose change starts some frames
    // after a tap must therefore first run until IsChangingScene returns true.
    void WaitForSceneChange() {
        RunUntil([&] { return !scenes->IsChangingScene(); });
        Run(1);
    }
    // Runs a single frame, so a scene change that the key starts is still in progress when this
    // returns.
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

    // Home was opened from the title screen, but the back key offers to quit here instead of going
    // back to it.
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

    // The fake device just records the request to quit, so the test can go on with another screen.
    Go(Scene::Match);
    auto dialog = CommonDialog::GenerateOK("Half time");
    Back();
    EXPECT_TRUE(dialog && !scenes->IsChangingScene());
}

TEST_F(HeaderTest, ScreensCanPreventThePlayerFromLeaving) {
    Go(Scene::Home);
    Go(Scene::Roster);
    bool canLeave = false;
    int checkCount = 0;
    // The handler is stored together with the current screen. The lambda isn't a coroutine itself:
    // it passes the current value of canLeave to AnswerLater, so changing canLeave affects the
    // next press.
    header->OnCheckTransition = {scenes->GetMainScene<SceneBase>(),
                                 [&](CommonHeaderController::TransitionReason, auto setResult) {
                                     ++checkCount;
                                     return AnswerLater(canLeave, setResult);
                                 }};

    Back();
    Run(6);
    EXPECT_FALSE(scenes->IsChangingScene());

    canLeave = true;
    Back();
    Back();  // ignored, because the screen is still processing the first press
    RunUntil([&] { return scenes->IsChangingScene(); });
    // One check for the refused press and one for the accepted press; the repeated press adds
    // none.
    EXPECT_EQ(checkCount, 2);
    WaitForSceneChange();
}

// The squad screen sets its own handler for the back button, which asks whether to save. The handler is
// removed when the player leaves the screen.
TEST_F(HeaderTest, ScreensCanReplaceTheBackButtonsAction) {
    Go(Scene::Home);
    Go(Scene::Squad);
    Scene target = Scene::Non;
    // The handler receives the screen that the button would have opened, here Home, and no change
    // starts unless the handler starts one.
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

    auto menu = header->Object()->Find("MenuButton");
    auto row = header->Object()->Find("SideMenuFriends");
    const std::size_t rowCount = row->Parent()->Children().size();
    header->CreateSideMenuButtons();  // has no effect when the title screen opens again
    EXPECT_EQ(row->Parent()->Children().size(), rowCount);

    // Sets drop duplicates, so their sizes equal the number of rows only if no icon and no label
    // repeats.
    std::set<engine::SpriteRef> icons;
    std::set<std::string> labels;
    for (const auto& each : row->Parent()->Children()) {
        icons.insert(each->Find("Icon")->Get<engine::Image>()->GetSprite());
        labels.insert(each->Find("Label")->Get<engine::Text>()->GetText());
    }
    EXPECT_EQ(icons.size(), rowCount) << "each row has its own icon";
    EXPECT_EQ(labels.size(), rowCount) << "each row has its own name";

    Tap(menu);
    Tap(menu);  // ignored while the menu is opening
    Run(15);
    EXPECT_TRUE(row->ActiveInHierarchy());

    Tap(header->Object()->Find("SideMenuRoster"));  // has no effect, because the roster is already open
    Run(15);
    EXPECT_FALSE(scenes->IsChangingScene());

    Tap(row);
    Tap(row);
    // The change may start some frames after the tap, so waiting for its end right away could
    // return too early.
    RunUntil([&] { return scenes->IsChangingScene(); });
    WaitForSceneChange();
    EXPECT_EQ(scenes->CurrentSceneName(), Scene::Friends);
    EXPECT_FALSE(row->ActiveInHierarchy());

    // The menu closes if the screen changes while the menu is open.
    Tap(menu);
    Go(Scene::Home);
    Run(30);
    EXPECT_FALSE(row->ActiveInHierarchy());

    // Opens the menu instead of closing it, which shows that the scene change has also reset the
    // menu's state.
    Tap(menu);
    Run(15);
    EXPECT_TRUE(row->ActiveInHierarchy());

    Tap(header->Object()->Find("SideMenuRoster"));
    RunUntil([&] { return scenes->IsChangingScene(); });
    WaitForSceneChange();
    EXPECT_EQ(scenes->CurrentSceneName(), Scene::Roster);

    Go(Scene::Squad);  // isn't in the menu, which still marks the roster
    Tap(menu);
    Run(15);
    EXPECT_FALSE(header->Object()->Find("SideMenuRoster")->Get<engine::Button>()->IsInteractable());

    Tap(menu);
    Run(15);
    Tap(header->Object()->Find("BackButton"));
    EXPECT_TRUE(scenes->IsChangingScene());
    WaitForSceneChange();
}

// When the time until full vitality is known, the stored 7 is ignored: the points still missing
// are that time divided by the time per point, rounded up. With 5 minutes per point, 298 s is less
// than 300 s, so one point is missing and 19/20 is displayed, while 302 s needs two, which gives
// 18/20. Without a time or with no recovery, the stored value is displayed and the countdown is
// hidden.
TEST_F(HeaderTest, CalculatesTheCurrentVitality) {
    UserDataManager::Instance()->UserPoint = Clone(UserPoint{.vitality = 7});
    struct {
        std::optional<int> secondsLeft;  // time until vitality is full, if the server has sent it
        int recoveryMinutes;             // minutes until vitality increases by one
        int max;
        const char* value;
        // The displayed time without its last digit, which depends on the clock. Null if it is hidden.
        const char* countdown;
    } cases[] = {
        {.secondsLeft = 95, .recoveryMinutes = 5, .max = 20, .value = "19/20", .countdown = "00:01:3"},
        {.secondsLeft = 298, .recoveryMinutes = 5, .max = 20, .value = "19/20", .countdown = "00:04:5"},
        {.secondsLeft = 302, .recoveryMinutes = 5, .max = 20, .value = "18/20", .countdown = "00:05:0"},
        {.recoveryMinutes = 5, .max = 20, .value = "7/20"},
        // Vitality doesn't recover.
        {.secondsLeft = 95, .recoveryMinutes = 0, .max = 20, .value = "7/20"},
        {.recoveryMinutes = 5, .max = 0, .value = "7/0"},
    };

    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.secondsLeft.value_or(-1) << " s left, " << c.recoveryMinutes
                                        << " min per point, at most " << c.max);
        SetTable("m_config", "[{Id: 1, ConfigKey: 'VITALITY_RECOVER_MIN', Value: '" +
                                 std::to_string(c.recoveryMinutes) + "'}]");
        header->SetupHeader(false);
        header->SetupHeader(true);
        header->NowVitality = 7;
        header->MaxVitality = c.max;
        // The extra half second allows for the time that passes before the update. For 95 the
        // countdown starts at 95.5 s and shows 00:01:35, of which the check compares 00:01:3.
        header->VitalityMaxTime = c.secondsLeft
                                      ? MenuUtility::CurrentTime().AddSeconds(*c.secondsLeft + 0.5).ToString()
                                      : CommonHeaderController::MaxOver;

        header->UpdateVitality();

        EXPECT_EQ(DisplayedText("Vitality"), c.value);
        EXPECT_EQ(header->Object()->Find("RemainArea")->ActiveSelf(), c.countdown != nullptr);
        EXPECT_TRUE(DisplayedText("Remain").starts_with(c.countdown ? c.countdown : "00:00:00"))
            << DisplayedText("Remain");
    }
}

// The header updates automatically when the client receives new values.
TEST_F(HeaderTest, DisplaysNewPointsFromTheServer) {
    const auto player = UserDataManager::Instance();
    player->UpdataUserPoint(Clone(UserPoint{.vitality = 7, .vitality_max = 20}), true);
    phone.batteryLevel = 0.4f;
    header->SetupHeader(true);
    Run(2);
    EXPECT_EQ(DisplayedText("Vitality"), "7/20");
    EXPECT_EQ(header->Object()->Find("BatteryFill")->Get<engine::Image>()->GetFillAmount(), 0.4f);

    player->UpdataUserPoint(
        Clone(UserPoint{.cash_point_paid = 30, .game_point = 1500, .vitality = 20, .vitality_max = 20}),
        false);
    // The header takes over new points in a later frame, so the test waits until the value leaves
    // 7.
    RunUntil([&] { return header->NowLocalVitality != 7; });
    EXPECT_EQ(DisplayedText("Vitality"), "20/20");
    EXPECT_EQ(header->NowLocalVitality, 20);
    // The object names don't follow the field names: Coins displays cash_point_paid, and Cash
    // displays game_point with a separator for thousands.
    EXPECT_EQ(DisplayedText("Coins"), "30");
    EXPECT_EQ(DisplayedText("Cash"), "1,500");
}

TEST_F(HeaderTest, MessagesScrollThroughTheFooter) {
    constexpr float speed = 130;  // units per second
    // Children that the area has even without messages. They stay when messages are removed, so
    // the counts below start from them.
    constexpr std::size_t templates = 2;
    auto area = header->Object()->Find("Messages");
    header->SetupFooterMessage({"Nobody reads this"});
    EXPECT_EQ(area->Children().size(), templates) << "the footer is hidden, so it has no messages";

    header->SetupFooter(true);
    header->SetupFooterMessage({"Port Halvek lead group C", "Marsh Herons signed"});
    EXPECT_EQ(area->Children().size(), templates + 2 * 2);  // each message is followed by a gap

    float textWidth = 0;
    std::string displayed;
    for (const auto& child : area->Children())
        if (auto text = child->Get<engine::Text>(); text && child->ActiveSelf()) {
            textWidth += text->PreferredWidth();
            displayed += text->GetText() + ". ";
        }
    EXPECT_EQ(displayed, "Port Halvek lead group C. Marsh Herons signed. ");
    constexpr float gap = 3 * speed;  // scrolls by in three seconds
    // Two messages bring two gaps of 3 * 130 = 390 units each, so the width is that of the texts
    // plus 780.
    EXPECT_NEAR(area->transform.Size().x, textWidth + 2 * gap, 2);

    Run(30);  // one second
    EXPECT_NEAR(area->transform.AnchoredPosition().x, -speed, 1);

    // After the last message, the first one appears again.
    RunUntil([&] { return area->transform.AnchoredPosition().x > -10; });

    header->SetupFooter(false);
    Run(10);
    EXPECT_EQ(area->Children().size(), templates);
}

TEST_F(HeaderTest, BackgroundFadesInAndOutOnce) {
    auto background = CommonBackgroundController::Instance();
    auto image = background->Object()->Find("Image");
    background->SetBackgroundImage(engine::Resources::Sprite("Backgrounds/Home"));
    EXPECT_TRUE(background->InAnimation());

    Run(10);
    // An image is already displayed, so the new one replaces it without another fade.
    background->SetBackgroundImage(engine::Resources::Sprite("Backgrounds/Title"));
    EXPECT_FALSE(background->InAnimation());

    // Null fades the image out. The object has to stay active during the fade and is deactivated
    // at its end.
    background->SetBackgroundImage(nullptr);
    EXPECT_TRUE(image->ActiveSelf());

    Run(10);
    EXPECT_FALSE(image->ActiveSelf() || background->InAnimation());
}

}  // namespace
