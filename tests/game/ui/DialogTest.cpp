#include "engine/draw/Camera.h"
#include "game/net/ErrorDialog.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/dialog/CommonListDialog.h"
#include "game/ui/dialog/DialogController.h"
#include "game/ui/screens/FatalError.h"
#include "game/ui/screens/GameSceneManager.h"
#include "tests/game/ui/TouchFixture.h"

namespace {

using game::ButtonDialog, game::CommonDialog, game::Dialog;
using Area = ButtonDialog::ButtonAreaType;
using DialogPtr = engine::Ptr<CommonDialog>;

class DialogTest : public TouchFixture {
protected:
    static constexpr int openingFrames = 12;  // number of frames until a dialog is completely open

    DialogPtr Open(const DialogPtr& dialog) {
        dialog->RequestBegin();
        Run(openingFrames);
        return dialog;
    }
    void TapButton(const DialogPtr& dialog, const char* name) { Tap(dialog->Object()->Find(name)); }
    static float MaskDepth() { return game::GameSceneManager::Instance()->MaskCamera->Depth; }

    std::vector<Area> results;
    ButtonDialog::EndedDelegate onEnded = [this](ButtonDialog& dialog) { results.push_back(dialog.Result); };
};

TEST_F(DialogTest, TheFirstPressedButtonIsTheResult) {
    for (const char* button : {"Button1", "Button3"}) {
        DialogPtr dialog = Open(CommonDialog::GenerateSelection("Delete it?", onEnded));
        TapButton(dialog, button);
        TapButton(dialog, button);
        RunUntil([&] { return !dialog; });
        Run(10);
    }
    EXPECT_EQ(results, (std::vector{Area::OK, Area::Cancel}));
    EXPECT_TRUE(Dialog::DialogObjects.empty());
}

// Opens the dialog, waits until it closes, and stores its result.
engine::Routine Ask(DialogPtr dialog, std::vector<Area>& results) {
    co_await dialog->Show();
    results.push_back(dialog->Result);
}

TEST_F(DialogTest, TheBackKeyCancelsTheNewestDialog) {
    auto first = CommonDialog::GenerateOK("1"), second = CommonDialog::GenerateSelection("2");
    auto& owner = *game::DialogController::Instance();
    owner.StartRoutine(Ask(first, results));
    owner.StartRoutine(Ask(second, results));
    Run(openingFrames);
    Dialog::ClearLastDialog();
    RunUntil([&] { return !second; });
    EXPECT_TRUE(first);
    Dialog::ClearLastDialog();
    RunUntil([&] { return !first; });
    EXPECT_EQ(results, (std::vector{Area::Cancel, Area::Cancel}));
}

TEST_F(DialogTest, TheBackKeyDoesntChangeTheResultWhileClosing) {
    DialogPtr dialog = Open(CommonDialog::GenerateSelection("Buy it?", onEnded));
    TapButton(dialog, "Button1");
    Dialog::ClearLastDialog();
    RunUntil([&] { return !dialog; });
    EXPECT_EQ(results, std::vector{Area::OK});
}

engine::Routine Pay(DialogPtr dialog) {
    co_await engine::Frames(20);
    dialog->RequestEnd(Area::OK);
}

TEST_F(DialogTest, StaysOpenUntilTheTaskOfTheOKButtonEnds) {
    DialogPtr dialog = CommonDialog::GenerateSelection("Buy it?", onEnded);
    dialog->SetWorkOnOK([dialog] { return Pay(dialog); });
    Open(dialog);
    TapButton(dialog, "Button1");
    Dialog::ClearLastDialog();
    Run(8);
    TapButton(dialog, "Button3");
    RunUntil([&] { return !dialog; });
    EXPECT_EQ(results, std::vector{Area::OK});
}

TEST_F(DialogTest, DoesntLeakObjects) {
    int before = 0;
    for (int i = 0; i < 3; ++i) {
        // Start counting after the first dialog, because it also creates objects that all dialogs share.
        if (i == 1) before = engine::RefCounted::CountInMemory();
        DialogPtr dialog = CommonDialog::GenerateOK("1");
        dialog->OnSelected = [dialog](ButtonDialog&) { return dialog->GetSize() != Dialog::SizeType::Non; };
        Open(dialog);
        TapButton(dialog, "Button1");
        RunUntil([&] { return !dialog; });
        Run(10);
    }
    EXPECT_EQ(engine::RefCounted::CountInMemory(), before);
}

TEST_F(DialogTest, StaysOpenIfTheCallbackRejectsThePress) {
    int callCount = 0;
    DialogPtr dialog =
        Open(CommonDialog::GenerateOK("Sure?", onEnded, [&](ButtonDialog&) { return ++callCount == 2; }));
    TapButton(dialog, "Button1");
    Run(10);
    EXPECT_TRUE(dialog && !dialog->Selected);
    TapButton(dialog, "Button1");
    RunUntil([&] { return !dialog; });
    EXPECT_EQ(callCount, 2);
    EXPECT_EQ(results.size(), 1u);
}

// If the player presses a button during the opening animation, the dialog closes as soon as it is open. Its
// callback then opens a second dialog, which must stay open.
TEST_F(DialogTest, TheCallbackCanOpenAnotherDialog) {
    DialogPtr next;
    auto first = CommonDialog::GenerateOK("1", [&](ButtonDialog&) {
        next = CommonDialog::GenerateOK("2");
        next->RequestBegin();
    });
    first->RequestBegin();
    Run(2);
    first->RequestEnd(Area::OK);
    first->RequestEnd(Area::OK);
    RunUntil([&] { return !first; });
    Run(openingFrames);
    ASSERT_TRUE(next);
    EXPECT_TRUE(engine::PointerSystem::FrontmostAt(Middle(next->Object()->Find("Button1")))
                    ->IsUnder(next->GetContainer().Raw()));
    EXPECT_EQ(Dialog::DialogObjects.size(), 1u);
}

TEST_F(DialogTest, TheSizeDeterminesTheTitleAndTheNumberOfButtons) {
    using Size = Dialog::SizeType;
    struct {
        Size type;
        glm::vec2 size;
        bool hasTitle;
    } cases[] = {{Size::CommonSmall, {640, 360}, false},
                 {Size::CommonMidium, {960, 560}, true},
                 {Size::CommonLarge, {1280, 720}, true}};
    for (auto& c : cases) {
        DialogPtr dialog = Open(CommonDialog::Generate(c.type));
        EXPECT_EQ(dialog->GetContainer()->transform.Size(), c.size);
        EXPECT_NO_THROW(dialog->SetBackGroundColorGradiate({}, {}, {}, {}, 0, 0));
        EXPECT_EQ(dialog->Object()->Find("TitleRow")->ActiveInHierarchy(), c.hasTitle);
        EXPECT_EQ(dialog->Object()->Find("Button2")->ActiveInHierarchy(), c.hasTitle);
        dialog->RequestEnd();
        RunUntil([&] { return !dialog; });
    }
}

// Modal dialogs block touches to everything behind them; modeless dialogs don't.
TEST_F(DialogTest, ModalDialogsBlockTouchesBehindThem) {
    for (auto modal :
         {Dialog::ModalType::Modal, Dialog::ModalType::ModalWithNoMask, Dialog::ModalType::Modeless}) {
        DialogPtr dialog = CommonDialog::GenerateOK("");
        dialog->SetModal(modal);
        Open(dialog);
        EXPECT_EQ(engine::PointerSystem::FrontmostAt({5, 5}) == nullptr,
                  modal == Dialog::ModalType::Modeless);
        EXPECT_EQ(dialog->Object()->Find("Dimmer")->ActiveSelf(), modal == Dialog::ModalType::Modal);
        dialog->RequestEnd();
        RunUntil([&] { return !dialog; });
    }
}

TEST_F(DialogTest, ReturnsNullIfThePrefabOrComponentIsMissing) {
    game::DebugLogCapture log;
    EXPECT_FALSE(Dialog::Generate<CommonDialog>("UI/Nowhere"));
    EXPECT_TRUE(log.Contains("not found prefab path=[UI/Nowhere]"));
    EXPECT_FALSE(Dialog::Generate<game::CommonListDialog>(Dialog::PathOf<CommonDialog>()));
    EXPECT_TRUE(log.Contains("not found dialog type=CommonListDialog path=[UI/Dialog/Prefabs/CommonDialog]"));
    EXPECT_TRUE(Dialog::DialogObjects.empty());
}

TEST_F(DialogTest, AFatalErrorIsInFrontAndLeadsToTheTitle) {
    files["Scenes/Home"] = files["Scenes/Title"] = R"({ "name": "Screen" })";
    engine::World::LoadScene("Home");
    auto scenes = game::GameSceneManager::Instance();
    RunUntil([&] { return scenes->CurrentSceneName() == game::GameSceneName::Home; });
    Run(5);
    auto dialog = Open(CommonDialog::GenerateOK("", onEnded));
    EXPECT_EQ(MaskDepth(), 100);

    game::Loading::Instance()->Begin(game::LoadType::Normal);
    game::FatalError::Report(game::GameErrorCode::RegisterMessageFailed, "");
    Run(openingFrames);
    auto error = Dialog::DialogObjects.back()->Get<CommonDialog>();
    EXPECT_EQ(error->Object()->Find("Text")->Get<engine::Text>()->GetText(),
              "ErrorCode : RegisterMessageFailed");
    TapButton(error, "Button1");
    RunUntil([&] {
        return scenes->CurrentSceneName() == game::GameSceneName::Title && !scenes->IsChangingScene();
    });
    // The scene change has closed the dialog without a result, and no dialogs are left.
    EXPECT_TRUE(results.empty() && !dialog && Dialog::DialogObjects.empty());
    EXPECT_EQ(MaskDepth(), 10000);
}

// If an error dialog has only a Retry button, the back key also retries the request. If it also has a Close
// button, the back key closes the dialog.
TEST_F(DialogTest, NetworkErrorsOfferRetryAndClose) {
    std::string pressedButtons;
    game::ErrorDialog error;
    error.text = "The connection was lost.";
    error.first = {"COMMON_BUTTON_RETRY", [&] { pressedButtons += "retry "; }};
    auto show = [&](bool byButton) {
        error.Show();
        Run(openingFrames);
        auto dialog = Dialog::DialogObjects.back();
        if (byButton)
            Tap(dialog->Find("Button1"));
        else
            Dialog::ClearLastDialog();
        RunUntil([&] { return !dialog; });
        Run(10);
    };
    show(false);
    error.cancel = {"COMMON_BUTTON_CLOSE", [&] { pressedButtons += "close "; }};
    show(false);
    show(true);
    EXPECT_EQ(pressedButtons, "retry close retry ");
}

TEST_F(DialogTest, CommonListDialogDisplaysRowsOrAMessage) {
    for (int count : {0, 2}) {
        std::vector<ObjectPtr> rows;
        for (int i = 0; i < count; ++i) rows.push_back(engine::SceneObject::NewRect("Row", nullptr));
        auto dialog = game::CommonListDialog::GenerateForHistroyList("HISTORY", rows);
        dialog->RequestBegin();
        Run(openingFrames);
        EXPECT_EQ(dialog->Object()->Find("ListView")->Children().size(), rows.size());
        EXPECT_EQ(dialog->Object()->Find("Nothing")->ActiveInHierarchy(), rows.empty());
        dialog->RequestEnd();
        RunUntil([&] { return !dialog; });
    }
}

}  // namespace
