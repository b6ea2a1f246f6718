/*
 * Runs dialogs frame by frame and checks how they open, close and report a result. A test
 * generates a dialog, opens it with RequestBegin or Show, and then closes it with a tap, the back
 * key or RequestEnd. The end is observed in two ways: the pointer to the dialog becomes null, and
 * the ended callback or a routine records the result. Dialog::DialogObjects is the shared list of
 * dialogs, with the newest at the back. Further tests cover touches behind a dialog, failures to
 * generate one, fatal and network errors, and lists.
 */
#include "engine/draw/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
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
    // Tests that tap a button or inspect the layout wait this long first. Fewer frames leave the
    // dialog in its opening animation.
    static constexpr int openingFrames = 12;  // number of frames until a dialog is completely open
    static constexpr const char *okButton = "Button1", *cancelButton = "Button3";

    // Returns the same dialog, so that generating and opening it fit into one expression. A
    // callback or modal type that must apply from the start has to be set before this call.
    DialogPtr Open(const DialogPtr& dialog) {
        dialog->RequestBegin();
        Run(openingFrames);
        return dialog;
    }
    void TapButton(const DialogPtr& dialog, const char* name) { Tap(dialog->Object()->Find(name)); }
    static void PressBackKey() { Dialog::ClearLastDialog(); }  // has the same effect as the back key
    // A template, because one test waits for a scene object instead of a CommonDialog.
    template <class T>
    void WaitUntilClosed(const engine::Ptr<T>& dialog) {
        // The pointer becomes null when the dialog is destroyed. It is captured by reference, so
        // the condition sees the caller's own pointer.
        RunUntil([&] { return !dialog; });
    }
    static float MaskDepth() { return game::GameSceneManager::Instance()->MaskCamera->Depth; }

    std::vector<Area> results;
    // Adds one entry for each dialog that ends, so the size of `results` also shows whether a
    // callback was called twice or not at all.
    ButtonDialog::EndedDelegate onEnded = [this](ButtonDialog& dialog) { results.push_back(dialog.Result); };
};

TEST_F(DialogTest, TheFirstPressedButtonIsTheResult) {
    for (const char* button : {okButton, cancelButton}) {
        DialogPtr dialog = Open(CommonDialog::GenerateSelection("Delete it?", onEnded));
        TapButton(dialog, button);
        // The second press must not count. Otherwise `results` would have more than one entry per
        // dialog.
        TapButton(dialog, button);
        WaitUntilClosed(dialog);
        Run(10);
    }
    EXPECT_EQ(results, (std::vector{Area::OK, Area::Cancel}));
    EXPECT_TRUE(Dialog::DialogObjects.empty());
}

// Opens the dialog, waits until it closes, and stores its result.
engine::Routine Ask(DialogPtr dialog, std::vector<Area>& results) {
    // `dialog` is a parameter by value, so the routine keeps its own copy while it is suspended.
    // `results` is a reference, so the vector must outlive the routine.
    co_await dialog->Show();
    results.push_back(dialog->Result);
}

TEST_F(DialogTest, TheBackKeyCancelsTheNewestDialog) {
    auto first = CommonDialog::GenerateOK("1");
    auto second = CommonDialog::GenerateSelection("2");
    auto& owner = *game::DialogController::Instance();
    // The routines belong to the DialogController, not to the dialogs that they wait for. The
    // second dialog is started last, which makes it the newest.
    owner.StartRoutine(Ask(first, results));
    owner.StartRoutine(Ask(second, results));
    Run(openingFrames);

    PressBackKey();
    WaitUntilClosed(second);
    // One press of the back key closes one dialog only.
    EXPECT_TRUE(first);

    PressBackKey();
    WaitUntilClosed(first);
    // The back key gives Cancel even for the first dialog, which was generated with only an OK
    // button.
    EXPECT_EQ(results, (std::vector{Area::Cancel, Area::Cancel}));
}

TEST_F(DialogTest, TheBackKeyDoesntChangeTheResultWhileClosing) {
    DialogPtr dialog = Open(CommonDialog::GenerateSelection("Buy it?", onEnded));

    TapButton(dialog, okButton);
    // The dialog is already closing with the result OK, so this must neither replace the result
    // nor add a second one.
    PressBackKey();
    WaitUntilClosed(dialog);

    EXPECT_EQ(results, std::vector{Area::OK});
}

// Simulates a payment, and then closes the dialog.
engine::Routine Pay(DialogPtr dialog) {
    co_await engine::Frames(20);
    // The task closes the dialog itself. Without this request the dialog would stay open after the
    // payment.
    dialog->RequestEnd(Area::OK);
}

TEST_F(DialogTest, StaysOpenUntilTheTaskOfTheOKButtonEnds) {
    DialogPtr dialog = CommonDialog::GenerateSelection("Buy it?", onEnded);
    // The task is set before the dialog opens. The lambda has its own copy of the pointer and
    // passes it on to the routine.
    dialog->SetWorkOnOK([dialog] { return Pay(dialog); });
    Open(dialog);

    TapButton(dialog, okButton);
    PressBackKey();  // ignored during the payment
    // 8 is well below the 20 frames that Pay waits, so the payment is still running when Cancel is
    // tapped.
    Run(8);
    TapButton(dialog, cancelButton);  // also ignored
    WaitUntilClosed(dialog);

    EXPECT_EQ(results, std::vector{Area::OK});
}

TEST_F(DialogTest, OnlyTheOKButtonStartsTheTask) {
    int payments = 0;
    for (const char* button : {cancelButton, okButton}) {
        DialogPtr dialog = CommonDialog::GenerateSelection("Buy it?");
        dialog->SetWorkOnOK([&payments, dialog] {
            ++payments;
            return Pay(dialog);
        });
        Open(dialog);
        TapButton(dialog, button);
        WaitUntilClosed(dialog);
        // Cancel comes first, so the count is 0 after the first round and 1 after the second.
        // Comparing the pointers is enough, because the loop uses the same two constants.
        EXPECT_EQ(payments, button == okButton ? 1 : 0);
    }
}

TEST_F(DialogTest, DoesntLeakObjects) {
    int before = 0;
    for (int i = 0; i < 3; ++i) {
        // Start counting after the first dialog, because it also creates objects that all dialogs share.
        if (i == 1) before = engine::RefCounted::CountInMemory();

        DialogPtr dialog = CommonDialog::GenerateOK("1");
        // The callback is stored in the dialog and also holds a pointer to that dialog. Such a
        // cycle must not keep the dialog in memory after it has closed. The condition is true for
        // this dialog, so the press is accepted.
        dialog->OnSelected = [dialog](ButtonDialog&) { return dialog->GetSize() != Dialog::SizeType::Non; };
        Open(dialog);
        TapButton(dialog, okButton);
        WaitUntilClosed(dialog);
        Run(10);
    }
    // The count was taken before the second dialog. The second and third dialogs must therefore
    // have freed everything they created.
    EXPECT_EQ(engine::RefCounted::CountInMemory(), before);
}

TEST_F(DialogTest, StaysOpenIfTheCallbackRejectsThePress) {
    int callCount = 0;
    // Result already contains the pressed button when this callback runs. Returning false rejects
    // the press.
    auto acceptsOnlyCancel = [&](ButtonDialog& dialog) {
        ++callCount;
        return dialog.Result == Area::Cancel;
    };
    DialogPtr dialog = Open(CommonDialog::GenerateSelection("Sure?", onEnded, acceptsOnlyCancel));

    TapButton(dialog, okButton);
    Run(10);
    // After a rejected press, Selected is false again. Otherwise the dialog couldn't accept the
    // press of Cancel below.
    EXPECT_TRUE(dialog && !dialog->Selected);

    TapButton(dialog, cancelButton);
    WaitUntilClosed(dialog);
    // The callback is asked about both presses, but only the accepted one ends the dialog and adds
    // a result.
    EXPECT_EQ(callCount, 2);
    EXPECT_EQ(results.size(), 1u);
}

// If the player presses a button during the opening animation, the dialog closes as soon as it is open. Its
// callback then opens a second dialog, which must stay open.
TEST_F(DialogTest, TheCallbackCanOpenAnotherDialog) {
    // Declared outside the callback, so that the second dialog can still be examined after the
    // first one is gone.
    DialogPtr next;
    auto first = CommonDialog::GenerateOK("1", [&](ButtonDialog&) {
        next = CommonDialog::GenerateOK("2");
        next->RequestBegin();
    });

    first->RequestBegin();
    // Only 2 of the 12 opening frames pass, so the request below arrives during the animation.
    Run(2);
    first->RequestEnd(Area::OK);
    // A repeated request must not call the callback again, which would open a third dialog. The
    // size of DialogObjects at the end checks this.
    first->RequestEnd(Area::OK);
    WaitUntilClosed(first);
    Run(openingFrames);

    ASSERT_TRUE(next);
    // The frontmost object at the button must belong to the second dialog, so nothing left over
    // from the first one covers it.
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
    } cases[] = {
        {.type = Size::CommonSmall, .size = {640, 360}, .hasTitle = false},
        {.type = Size::CommonMidium, .size = {960, 560}, .hasTitle = true},
        {.type = Size::CommonLarge, .size = {1280, 720}, .hasTitle = true},
    };

    for (const auto& c : cases) {
        SCOPED_TRACE(c.size.x);
        DialogPtr dialog = Open(CommonDialog::Generate(c.type));
        EXPECT_EQ(dialog->GetContainer()->transform.Size(), c.size);
        // Called with default colours for dialogs with and without a title.
        EXPECT_NO_THROW(dialog->SetBackGroundColorGradiate({}, {}, {}, {}, 0, 0));
        EXPECT_EQ(dialog->Object()->Find("TitleRow")->ActiveInHierarchy(), c.hasTitle);
        // The middle button is shown for the same sizes as the title, so one flag covers both.
        EXPECT_EQ(dialog->Object()->Find("Button2")->ActiveInHierarchy(), c.hasTitle);

        dialog->RequestEnd();
        WaitUntilClosed(dialog);
    }
}

TEST_F(DialogTest, TheKindOfDialogDeterminesItsButtons) {
    // The dialogs are generated together, but each is opened only after the previous one has
    // closed.
    struct {
        DialogPtr dialog;
        std::vector<const char*> labels;
    } cases[] = {
        {CommonDialog::GenerateOK(""), {"COMMON_BUTTON_OK"}},
        {CommonDialog::GenerateClose(""), {"COMMON_BUTTON_CLOSE"}},
        {CommonDialog::GenerateSelection(""), {"COMMON_BUTTON_CANCEL", "COMMON_BUTTON_OK"}},
    };

    for (const auto& c : cases) {
        Open(c.dialog);
        std::vector<std::string> labels, expected;
        for (const auto& button : c.dialog->Object()->GetAllInChildren<engine::Button>())
            labels.push_back(button->Object()->Find("Label")->Get<engine::Text>()->GetText());
        for (const char* key : c.labels) expected.push_back(game::TextOf(key));
        // The order matters too: Cancel comes before OK.
        EXPECT_EQ(labels, expected);
        c.dialog->RequestEnd();
        WaitUntilClosed(c.dialog);
    }
}

// Modal dialogs block touches to everything behind them; modeless dialogs don't.
TEST_F(DialogTest, ModalDialogsBlockTouchesBehindThem) {
    for (auto modal :
         {Dialog::ModalType::Modal, Dialog::ModalType::ModalWithNoMask, Dialog::ModalType::Modeless}) {
        SCOPED_TRACE(static_cast<int>(modal));
        DialogPtr dialog = CommonDialog::GenerateOK("");
        dialog->SetModal(modal);
        Open(dialog);

        // This point is near the corner of the window, away from the dialog's own content. Only
        // something that covers the whole window can be hit there.
        const bool isTouchBlocked = engine::PointerSystem::FrontmostAt({5, 5}) != nullptr;
        EXPECT_EQ(isTouchBlocked, modal != Dialog::ModalType::Modeless);
        // ModalWithNoMask is the case that separates the two checks: it blocks touches, but its
        // dimmer is inactive.
        EXPECT_EQ(dialog->Object()->Find("Dimmer")->ActiveSelf(), modal == Dialog::ModalType::Modal);

        dialog->RequestEnd();
        WaitUntilClosed(dialog);
    }
}

TEST_F(DialogTest, ReturnsNullIfThePrefabOrComponentIsMissing) {
    game::DebugLogCapture log;
    EXPECT_FALSE(Dialog::Generate<CommonDialog>("UI/Nowhere"));
    EXPECT_TRUE(log.Contains("not found prefab path=[UI/Nowhere]"));

    // The prefab exists, but it has a CommonDialog component instead of the requested one.
    EXPECT_FALSE(Dialog::Generate<game::CommonListDialog>(Dialog::PathOf<CommonDialog>()));
    EXPECT_TRUE(log.Contains("not found dialog type=CommonListDialog path=[UI/Dialog/Prefabs/CommonDialog]"));

    // Neither failed attempt may leave an entry in the list of dialogs.
    EXPECT_TRUE(Dialog::DialogObjects.empty());
}

TEST_F(DialogTest, AFatalErrorIsInFrontAndLeadsToTheTitle) {
    // Both scenes are the same minimal object, because only the scene change itself matters here.
    files["Scenes/Home"] = files["Scenes/Title"] = R"({ "name": "Screen" })";
    engine::World::LoadScene("Home");
    auto scenes = game::GameSceneManager::Instance();
    RunUntil([&] { return scenes->CurrentSceneName() == game::GameSceneName::Home; });
    Run(5);

    auto dialog = Open(CommonDialog::GenerateOK("", onEnded));
    // The mask camera has the depth 100 while this ordinary dialog is open. At the end of the
    // scene change, when no dialog is left, it is 10000.
    EXPECT_EQ(MaskDepth(), 100);

    // Loading is active when the error is reported, yet the button of the error dialog must still
    // react.
    game::Loading::Instance()->Begin(game::LoadType::Normal);
    game::FatalError::Report(game::GameErrorCode::RegisterMessageFailed, "");
    Run(openingFrames);

    // Report doesn't return the dialog, so it is taken from the back of the list, where the newest
    // one is.
    auto error = Dialog::DialogObjects.back()->Get<CommonDialog>();
    EXPECT_EQ(error->Object()->Find("Text")->Get<engine::Text>()->GetText(),
              "ErrorCode : RegisterMessageFailed");

    TapButton(error, okButton);
    // The title can be the current scene before the change has finished, so both conditions are
    // needed.
    RunUntil([&] {
        return scenes->CurrentSceneName() == game::GameSceneName::Title && !scenes->IsChangingScene();
    });
    // The scene change has closed the dialog without a result, and no dialogs are left.
    EXPECT_TRUE(results.empty() && !dialog && Dialog::DialogObjects.empty());
    EXPECT_EQ(MaskDepth(), 10000);

    // After a failed login, the player can immediately tap the title screen again.
    game::FatalError::Report(game::GameErrorCode::LoginMessageFailed, "");
    Run(openingFrames);
    error = Dialog::DialogObjects.back()->Get<CommonDialog>();
    TapButton(error, okButton);
    WaitUntilClosed(error);
    Run(5);
    // Confirming a failed login on the title must not load the scene again, unlike the fatal error
    // above.
    EXPECT_FALSE(scenes->IsChangingScene());
}

// If an error dialog has only a Retry button, the back key also retries the request. If it also has a Close
// button, the back key closes the dialog.
TEST_F(DialogTest, NetworkErrorsOfferRetryAndClose) {
    game::ErrorDialog error;
    error.text = "The connection was lost.";
    std::string calledActions;
    // Opens the dialog, lets `close` close it, and returns the name of the called action.
    auto actionCalledBy = [&](const std::function<void(const ObjectPtr& dialog)>& close) {
        // Removes the action of the previous call, so the returned text describes this dialog
        // only.
        calledActions.clear();
        error.Show();
        Run(openingFrames);
        auto dialog = Dialog::DialogObjects.back();
        close(dialog);
        WaitUntilClosed(dialog);
        Run(10);
        // Returns a copy, which isn't affected when the next call clears the string.
        return calledActions;
    };
    auto pressBackKey = [](const ObjectPtr&) { PressBackKey(); };
    auto tapFirstButton = [this](const ObjectPtr& dialog) { Tap(dialog->Find("Button1")); };

    error.first = {"COMMON_BUTTON_RETRY", [&] { calledActions += "retry "; }};
    EXPECT_EQ(actionCalledBy(pressBackKey), "retry ");

    // The same error object is used again, so it now has both actions.
    error.cancel = {"COMMON_BUTTON_CLOSE", [&] { calledActions += "close "; }};
    EXPECT_EQ(actionCalledBy(pressBackKey), "close ");
    // Retry remains the first button, even though the back key now leads to Close.
    EXPECT_EQ(actionCalledBy(tapFirstButton), "retry ");
}

TEST_F(DialogTest, CommonListDialogDisplaysRowsOrAMessage) {
    for (int count : {0, 2}) {
        std::vector<ObjectPtr> rows;
        // The rows are created without a parent. The dialog is expected to move them into its
        // ListView.
        for (int i = 0; i < count; ++i) rows.push_back(engine::SceneObject::NewRect("Row", nullptr));
        auto dialog = game::CommonListDialog::GenerateForHistroyList("HISTORY", rows);
        dialog->RequestBegin();
        Run(openingFrames);

        EXPECT_EQ(dialog->Object()->Find("Title")->Get<engine::Text>()->GetText(), "HISTORY");
        EXPECT_EQ(dialog->Object()->Find("ListView")->Children().size(), rows.size());
        // The message replaces the rows, so it is only active for an empty list.
        EXPECT_EQ(dialog->Object()->Find("Nothing")->ActiveInHierarchy(), rows.empty()) << count << " rows";

        dialog->RequestEnd();
        WaitUntilClosed(dialog);
    }
}

}  // namespace
