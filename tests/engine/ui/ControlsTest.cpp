/*
 * Plays touches, wheel turns, keys and typed text into the engine and checks how buttons, scroll
 * views, toggles, sliders and text fields react. Tests build their controls from prefab text under
 * a shared canvas, queue input through Input or the touch helpers, and call Frame to have it
 * processed. Recorders and listeners append to the global `eventLog`, which Frame returns and
 * empties, so an expected string covers what happened since the previous call. Input queued
 * without a frame in between must still take effect in its original order.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/core/Loop.h"
#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/device/FakeDevice.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"

using namespace engine;

namespace {

// Shared by all tests of this file. Whoever compares it must empty it as well, or old entries show
// up in the next comparison.
std::string eventLog;

// Logs the pointer events of its object in `eventLog`.
struct EventRecorder : Component,
                       PointerDownHandler,
                       PointerUpHandler,
                       PointerClickHandler,
                       PointerEnterHandler,
                       PointerExitHandler,
                       SelectHandler {
    void Record(const char* what) { eventLog += Object()->name + what + " "; }
    // Logs before selecting, so ":down" precedes ":select". Selecting an object that is already
    // selected is expected to log nothing, which is why later presses in the same test lack
    // ":select".
    void OnPointerDown(PointerEvent&) override {
        Record(":down");
        PointerSystem::Select(Object());
    }
    void OnPointerUp(PointerEvent&) override { Record(":up"); }
    void OnPointerClick(PointerEvent&) override { Record(":click"); }
    void OnPointerEnter(PointerEvent&) override { Record(":enter"); }
    void OnPointerExit(PointerEvent&) override { Record(":exit"); }
    void OnSelect() override { Record(":select"); }
    BOOST_DESCRIBE_CLASS(EventRecorder, (Component), (), (), ())
};
REGISTER_COMPONENT(EventRecorder)

struct DragRecorder : Component, PressForDragHandler, DragBeginHandler, DragHandler, DragEndHandler {
    // The entries name no object, as only one object of a test carries this component.
    void OnPressForDrag(PointerEvent&) override { eventLog += "press-for-drag "; }
    void OnDragBegin(PointerEvent&) override { eventLog += "drag-begin "; }
    void OnDrag(PointerEvent&) override { eventLog += "drag "; }
    void OnDragEnd(PointerEvent&) override { eventLog += "drag-end "; }
    BOOST_DESCRIBE_CLASS(DragRecorder, (Component), (), (), ())
};
REGISTER_COMPONENT(DragRecorder)

class ControlsTest : public testing::Test {
protected:
    // Input and pointer state live outside the fixture, so they are cleared before the canvas is
    // built as well as after the test.
    void SetUp() override {
        StartEngine();
        Input::Clear();
        PointerSystem::Clear();
        canvas = SceneObject::NewRect("canvas", nullptr);
        canvas->AddComponent<Canvas>();
    }
    void TearDown() override {
        // Releases the fixture's own reference first, so that it doesn't outlast the clearing of
        // the world.
        canvas = nullptr;
        World::Clear();
        PointerSystem::Clear();
        Input::Clear();
    }
    Ptr<SceneObject> Make(const std::string& text) {
        // Uses only the first object of the text, which therefore must describe at least one.
        // Further objects belong in its "children".
        return Instantiate(Prefab::Read(text, "test")[0], canvas);
    }
    // Creates a view whose content is 700 units higher than itself.
    Ptr<ScrollView> MakeScrollView() {
        // Because the content's pivot is at its top edge, the y of its anchored position is the
        // distance scrolled: 0 at the start, 1000 - 300 = 700 at the end. The bar covers x from
        // 190 to 200, on top of the content.
        auto object = Make(R"({
            "name": "view", "at": ["box", 0, 0, 200, 300], "TouchArea": {},
            "ScrollView": { "Content": "content", "Horizontal": false, "VerticalScrollbar": "bar" },
            "children": [
                { "name": "content", "at": ["wide-top", 0, 0, 0, 1000], "pivot": [0.5, 1],
                  "children": [
                      { "name": "button", "at": ["box", 0, 0, 200, 200], "TouchArea": {}, "Button": {} } ] },
                { "name": "bar", "at": ["box", 190, 0, 10, 300], "TouchArea": {},
                  "Scrollbar": { "Handle": "handle" }, "children": [ { "name": "handle", "at": "stretch" } ] }
            ] })");
        return object->Get<ScrollView>();
    }
    // Creates a text field of the given width, with a caret.
    Ptr<TextInput> MakeInput(int width) {
        // A width of 300 gives ["box", 0, 0, 300, 50], which is pasted into the prefab below.
        const std::string box = R"(["box", 0, 0, )" + std::to_string(width) + ", 50]";
        auto object = Make(R"({ "name": "input", "at": )" + box + R"(, "TouchArea": {},
            "TextInput": { "ValueText": "text", "Caret": "caret", "Selection": "selection" },
            "children": [
                { "name": "selection", "active": false, "at": ["box", 0, 0, 0, 50] },
                { "name": "text", "at": "stretch", "Text": { "Wraps": false, "BestFit": true, "MinSize": 1 } },
                { "name": "caret", "at": ["box", 0, 0, 2, 50] } ] })");
        return object->Get<TextInput>();
    }
    // Returns the distance of the caret from the left edge of the text field.
    static float CaretOf(const Ptr<TextInput>& input) {
        // Both values are measured in the text field's own units. A caret at -50 and a left edge
        // at -150, for example, give 100.
        return input->Caret->transform.LocalPosition().x - input->ValueText->transform().RectMin().x;
    }

    // Advances the game by one frame and returns the events since the last call.
    std::string Frame() {
        // Steps by the regular frame length, so the number of calls determines how much time
        // passes for inertia and elastic movement.
        StepFrame(Time::frameLength);
        return std::exchange(eventLog, {});
    }

    // As in the prefabs of these tests, positions are relative to the upper left corner of the screen.
    static void TouchDown(float x, float y) { Input::TouchDown(0, {x, 750 - y}); }
    // Input counts y from the bottom of the 750 units high screen, so 50 from the top becomes 700.
    static void TouchMove(float x, float y) { Input::TouchMove(0, {x, 750 - y}); }
    static void TouchUp(float x, float y) { Input::TouchUp(0, {x, 750 - y}); }
    // Press and release get a frame of their own. The events of both frames are dropped, so a test
    // that checks them has to send the touches itself.
    void Tap(float x, float y) {
        TouchDown(x, y);
        Frame();
        TouchUp(x, y);
        Frame();
    }

    Ptr<SceneObject> canvas;
};

TEST_F(ControlsTest, PointerEventsArriveInOrder) {
    // "area" has no TouchArea. It receives the drag events of touches on its children, which don't
    // handle drags themselves.
    Make(R"({ "name": "area", "at": ["box", 0, 0, 400, 400], "DragRecorder": {}, "children": [
        { "name": "a", "at": ["box", 0, 0, 100, 100], "TouchArea": {}, "EventRecorder": {} },
        { "name": "b", "at": ["box", 200, 0, 100, 100], "TouchArea": {}, "EventRecorder": {} } ] })");
    // An earlier test may have left entries behind.
    eventLog.clear();

    // A tap whose small movement isn't a drag.
    TouchDown(50, 50);
    EXPECT_EQ(Frame(), "a:enter a:down a:select press-for-drag ");
    TouchMove(55, 50);
    EXPECT_EQ(Frame(), "") << "within the threshold";
    TouchUp(55, 50);
    EXPECT_EQ(Frame(), "a:up a:click a:exit ");

    // A click within one frame, with a mouse that leaves in the same frame.
    TouchDown(50, 50);
    TouchUp(50, 50);
    TouchMove(250, 50);
    // Press and release were queued together, but the release waits for the next frame, so the
    // control is seen pressed for one frame. The movement after the release must not cause a
    // ":enter" on "b".
    EXPECT_EQ(Frame(), "a:enter a:down press-for-drag ");
    EXPECT_EQ(Frame(), "a:up a:click a:exit ");
    EXPECT_EQ(Frame(), "");

    // A drag from "a" to "b".
    TouchDown(50, 50);
    EXPECT_EQ(Frame(), "a:enter a:down press-for-drag ");
    TouchMove(250, 50);
    EXPECT_EQ(Frame(), "a:exit b:enter drag-begin a:up drag ") << "a drag ends the press without a click";
    TouchUp(250, 50);
    // "b" gets neither ":up" nor ":click", since the press began on "a" and had already ended when
    // the drag started.
    EXPECT_EQ(Frame(), "drag-end b:exit ");
}

TEST_F(ControlsTest, ScrollViewHasInertiaAndStopsAtItsEnds) {
    auto view = MakeScrollView();
    auto scrolledBy = [&] { return view->Content->transform.AnchoredPosition().y; };
    int clicks = 0, moves = 0;
    canvas->Find("button")->Get<Button>()->OnClick.Add([&clicks] { ++clicks; });
    view->OnValueChanged.Add([&moves](glm::vec2) { ++moves; });
    // The first frame may report a position of its own, so `moves` is reset after it. A normalized
    // y of 1 is the top.
    Frame();
    EXPECT_FLOAT_EQ(view->NormalizedPosition().y, 1);
    moves = 0;

    // A finger drags the content up by 100 units. It starts on the button, but doesn't click it.
    TouchDown(100, 150);
    Frame();
    // Five steps of 20 upward lead from y 150 to 50. The 10 units to the side in each step must
    // not scroll anything, because the view is vertical only.
    for (int i = 1; i <= 5; ++i) {
        TouchMove(100 + 10.0f * i, 150 - 20.0f * i);
        Frame();
    }
    TouchUp(150, 50);
    Frame();
    EXPECT_EQ(clicks, 0);
    EXPECT_EQ(view->Content->transform.AnchoredPosition().x, 0);
    // The first of the five movements may only start the drag, so four reports are enough. For the
    // same reason the distance below is compared loosely.
    EXPECT_GE(moves, 4);
    const float scrolledAtRelease = scrolledBy();
    EXPECT_NEAR(scrolledAtRelease, 100, 25);
    Frame();
    EXPECT_GT(scrolledBy(), scrolledAtRelease) << "inertia";
    for (int i = 0; i < 90; ++i) Frame();
    EXPECT_LT(scrolledBy(), 650) << "the content must slow down before its end";
    // Ends any remaining inertia, which would otherwise mix with the elastic movement checked
    // next.
    view->StopMovement();

    // 100 units before the start. The content has 30 frames to spring back to 0, and below from
    // 800 to its end at 700.
    view->Content->transform.SetAnchoredPosition({0, -100});
    for (int i = 0; i < 30; ++i) Frame();
    EXPECT_NEAR(scrolledBy(), 0, 0.01f) << "elastic start";
    view->Content->transform.SetAnchoredPosition({0, 800});
    for (int i = 0; i < 30; ++i) Frame();
    EXPECT_NEAR(scrolledBy(), 700, 0.01f) << "elastic end";
    EXPECT_FLOAT_EQ(canvas->Find("handle")->transform.AnchorMin().y, 0);
}

TEST_F(ControlsTest, TheWheelTheScrollbarAndAFingerMoveTheContent) {
    auto view = MakeScrollView();
    auto scrolledBy = [&] { return view->Content->transform.AnchoredPosition().y; };
    view->SetVerticalPosition(0);
    EXPECT_FLOAT_EQ(scrolledBy(), 700);
    Frame();

    // Wheel positions are not flipped like those of the touch helpers: y 700 is 50 below the top
    // of the screen, inside the view. Turning by +1 scrolls back toward the start.
    Input::Wheel({100, 700}, {0, 1});
    Frame();
    const float scrolledByWheel = scrolledBy();
    EXPECT_LT(scrolledByWheel, 700);
    Input::Wheel({195, 700}, {0, 1});  // over the scrollbar
    Frame();
    EXPECT_LT(scrolledBy(), scrolledByWheel);

    // The handle is near the lower end, so this press misses it and brings it to the pointer,
    // which moves the content to its start.
    TouchDown(195, 5);  // the upper end of the scrollbar
    Frame();
    EXPECT_FLOAT_EQ(scrolledBy(), 0);
    TouchMove(195, 295);
    Frame();
    EXPECT_FLOAT_EQ(scrolledBy(), 700);
    TouchUp(195, 295);
    Frame();

    TouchDown(195, 295);  // the lower end of the handle
    Frame();
    // The handle takes 300 / 1000 of the bar, 90 of 300 units, and can travel 210. Moving it up by
    // 30 scrolls by 30 / 210 * 700 = 100, from 700 to 600.
    TouchMove(195, 265);
    Frame();
    EXPECT_NEAR(scrolledBy(), 600, 0.01f) << "the handle follows the pointer without a jump";
    TouchMove(195, 295);
    Frame();
    TouchUp(195, 295);
    Frame();

    // The first movement starts the drag, the second one moves the content.
    TouchDown(100, 100);
    // The frame comes before each movement, so the press and both movements are processed
    // separately. Going from 120 to 220 pulls the content down by 100, from 700 to 600.
    for (float y : {120, 220}) {
        Frame();
        TouchMove(100, y);
    }
    Frame();
    EXPECT_FLOAT_EQ(scrolledBy(), 600);
    TouchUp(100, 220);
    Frame();

    TouchDown(100, 220);
    Frame();
    const float stoppedAt = scrolledBy();
    // The frame after the release already moved the content on by inertia. This touch has to hold
    // it where it is.
    EXPECT_LT(stoppedAt, 600);
    Frame();
    EXPECT_EQ(scrolledBy(), stoppedAt) << "a touch stops the content";
}

TEST_F(ControlsTest, HorizontalListsFollowTheFingerAndReturnToTheirStart) {
    auto object = Make(R"({
        "name": "view", "at": ["box", 0, 0, 200, 100], "TouchArea": {},
        "ScrollView": { "Content": "content", "Vertical": false },
        "children": [ { "name": "content", "at": ["box", 0, 0, 500, 100] } ] })");
    auto drag = [&](float from, float to) {
        TouchDown(from, 50);
        Frame();
        // Movement and release fall into the same frame; the drag must still count. The 60 frames
        // afterwards let the content come to rest.
        TouchMove(to, 50);
        TouchUp(to, 50);
        for (int i = 0; i < 60; ++i) Frame();
        return object->Get<ScrollView>()->NormalizedPosition().x;
    };
    // Pulling to the right at the start goes past the edge, so the content returns to 0. The other
    // way, the range is 500 - 200 = 300 units, and 130 / 300 = 0.43.
    EXPECT_NEAR(drag(20, 150), 0, 0.01f);
    EXPECT_GT(drag(150, 20), 0.4f);
}

TEST_F(ControlsTest, ToggleGroupKeepsOneOnAndReportsEveryChange) {
    // "c" is off and listed before "a", the one that starts on. It has no TouchArea or listener,
    // so it would show up only by disturbing the other two.
    auto row = Make(R"({
        "name": "row", "at": ["box", 0, 0, 300, 100], "ToggleGroup": {},
        "children": [
            { "name": "c", "at": ["box", 200, 0, 100, 100], "Toggle": { "Group": "row" } },
            { "name": "a", "at": ["box", 0, 0, 100, 100], "TouchArea": {},
              "Toggle": { "Group": "row", "IsOn": true } },
            { "name": "b", "at": ["box", 100, 0, 100, 100], "TouchArea": {},
              "Toggle": { "Group": "row", "Mark": "mark" },
              "children": [ { "name": "mark", "at": "stretch", "Image": {} } ] }
        ] })");
    Ptr<Toggle> a = row->Find("a")->Get<Toggle>(), b = row->Find("b")->Get<Toggle>();
    for (const auto& toggle : {a, b}) {
        const std::string name = toggle->Object()->name;
        // `name` is captured by value because it ends with the loop pass, while the listener lives
        // on.
        toggle->OnValueChanged.Add([name](bool isOn) { eventLog += name + (isOn ? "+ " : "- "); });
    }

    EXPECT_EQ(b->Mark->GetTint().a, 0);
    b->Set(true);
    EXPECT_EQ(b->Mark->GetTint().a, 1);
    // Set reports at once, so the log is taken without stepping a frame. The toggle that goes off
    // reports before the one that goes on.
    EXPECT_EQ(std::exchange(eventLog, {}), "a- b+ ");

    Tap(150, 50);
    EXPECT_TRUE(b->IsOn) << "the last active toggle can't be switched off";

    TouchDown(50, 50);
    Frame();
    TouchMove(150, 50);
    TouchUp(150, 50);
    Frame();
    EXPECT_TRUE(b->IsOn) << "leaving a toggle before the release isn't a click";

    TouchDown(50, 50);
    Frame();
    TouchUp(50, 50);
    EXPECT_EQ(Frame(), "b- a+ ");

    // "b" is off by now, so without this the tap would switch it on.
    b->SetInteractable(false);
    Tap(150, 50);
    EXPECT_FALSE(b->IsOn);
}

TEST_F(ControlsTest, SliderSnapsToWholeNumbers) {
    auto object = Make(R"({
        "name": "slider", "at": ["box", 100, 0, 400, 40], "TouchArea": {},
        "Slider": { "Handle": "handle", "MinValue": 0, "MaxValue": 4, "WholeNumbers": true },
        "children": [ { "name": "handle", "at": ["left", 0, 0, 20, 40] } ] })");
    auto slider = object->Get<Slider>();
    std::vector<float> values;
    slider->OnValueChanged.Add([&values](float value) { values.push_back(value); });

    // 190 of 400 units from the left end is 190 / 400 * 4 = 1.9, which snaps to 2. The press alone
    // sets the value, without a drag.
    TouchDown(290, 20);  // near the middle of the slider
    Frame();
    TouchMove(600, 20);  // beyond its right end
    Frame();
    EXPECT_EQ(values, (std::vector<float>{2, 4}));
    EXPECT_FLOAT_EQ(slider->Handle->transform.AnchorMin().x, 1);

    // The finger is still down. Disabling the slider must also stop a drag in progress, which
    // would otherwise set the value to 0.
    slider->SetInteractable(false);
    TouchMove(100, 20);
    Frame();
    EXPECT_EQ(slider->Value, 4);
}

TEST_F(ControlsTest, TextInputRestrictsCharactersAndLength) {
    auto object = Make(R"({
        "name": "input", "at": ["box", 0, 0, 300, 50], "TouchArea": {},
        "TextInput": { "ValueText": "text", "Limit": 4, "ContentType": "Digits" },
        "children": [ { "name": "text", "at": "stretch", "Text": {} } ] })");
    auto input = object->Get<TextInput>();
    std::string ended;
    input->OnEndEdit.Add([&ended](std::string value) { ended = value; });

    Input::Type("7");
    Frame();
    EXPECT_EQ(input->GetValue(), "") << "typing has no effect before the field is selected";

    input->SetInteractable(false);
    Tap(100, 20);
    Input::Type("7");
    Frame();
    EXPECT_EQ(input->GetValue(), "");
    input->SetInteractable(true);

    Tap(100, 20);
    // The letters are dropped, leaving 12345, and the limit of 4 cuts this to 1234. Left then puts
    // the caret before the 4, so Backspace removes the 3.
    Input::Type("1ä2x345");
    Frame();
    EXPECT_EQ(input->GetValue(), "1234");
    Input::Press(Key::Left);
    Input::Press(Key::Backspace);
    Frame();
    EXPECT_EQ(input->GetValue(), "124");
    Tap(600, 600);  // outside the field
    EXPECT_EQ(ended, "124");

    input->ContentType = TextInput::Kind::Password;
    // Two characters of three bytes each in UTF-8 must give two dots, not six.
    input->SetValue("日本");
    EXPECT_EQ(input->ValueText->GetText(), "••");
    Tap(100, 20);
    EXPECT_EQ(input->ValueText->GetText(), "••");
    Input::Press(Key::SelectAll);
    Input::Press(Key::Cut);
    Frame();
    EXPECT_EQ(input->GetValue(), "日本") << "passwords aren't copied, so they can't be cut either";

    // In order: Backspace leaves 日, typing gives 日曜x, and the second Backspace removes the x. If
    // all text were handled before the keys, the two Backspaces would leave 日本 instead.
    Input::Press(Key::End);
    Input::Press(Key::Backspace);
    Input::Type("曜x");
    Input::Press(Key::Backspace);
    Input::Press(Key::Enter);
    Frame();
    Frame();
    EXPECT_EQ(ended, "日曜") << "characters and keys within one frame must keep their order";

    input->ContentType = TextInput::Kind::Any;
    Tap(100, 20);
    Input::Press(Key::Cut);  // cuts the whole value if nothing is selected
    // The emoji is one visible character but consists of five code points, three people and two
    // joiners. Together with FC that is more than 4, so it is left out as a whole instead of being
    // inserted in part.
    Input::Type("FC👨‍👩‍👧");
    Input::Press(Key::Enter);
    Frame();
    Frame();
    EXPECT_EQ(ended, "FC") << "an emoji that exceeds the limit isn't cut";
}

TEST_F(ControlsTest, TextInputCopiesPastesAndDeletes) {
    FakeDevice device;  // has a clipboard
    auto input = MakeInput(300);
    input->Limit = 4;
    input->SetValue("FC");
    Tap(100, 20);
    // Nothing is selected, so Copy takes the whole value. Pasting it at the end gives FCFC, which
    // reaches the limit of 4, and the x typed at the start is refused instead of pushing out the
    // last character.
    for (Key key : {Key::Copy, Key::End, Key::Paste, Key::Home}) Input::Press(key);
    Input::Type("x");
    Frame();
    EXPECT_EQ(input->GetValue(), "FCFC") << "the field is full";

    EXPECT_FALSE(input->Selection->ActiveSelf());
    Input::Press(Key::SelectAll);
    Frame();
    EXPECT_TRUE(input->Selection->ActiveSelf());
    EXPECT_NEAR(input->Selection->transform.Size().x, input->ValueText->PreferredWidth(), 1);
    // Everything is still selected here, so a paste that removed the selection first would lose
    // the value.
    device.copiedText = "";
    Input::Press(Key::Paste);
    Frame();
    EXPECT_EQ(input->GetValue(), "FCFC") << "an empty clipboard doesn't replace anything";

    Input::Press(Key::SelectAll);
    Input::Press(Key::Backspace);
    Frame();
    EXPECT_EQ(input->GetValue(), "");
    // The line break inside the text becomes a single space, and the one at the end disappears.
    device.copiedText = "a\r\nb\n";
    Input::Press(Key::Paste);
    Frame();
    EXPECT_EQ(input->GetValue(), "a b");

    input->SetValue("ID");
    input->ReadOnly = true;
    Tap(100, 20);
    Input::Press(Key::Backspace);
    Input::Type("x");
    Frame();
    EXPECT_EQ(input->GetValue(), "ID");
}

TEST_F(ControlsTest, TheTabKeySelectsTheNextInput) {
    Make(R"({
        "name": "first", "at": ["box", 0, 0, 300, 50], "TouchArea": {},
        "TextInput": { "InCapitals": true, "Next": "second" },
        "children": [
            { "name": "second", "at": ["box", 0, 100, 300, 50], "TouchArea": {}, "TextInput": {} } ] })");
    auto valueOf = [](const char* name) { return World::Find(name)->Get<TextInput>()->GetValue(); };

    // The existing "w" shows that typing continues at the end of the value when the field is
    // reached by Tab.
    World::Find("second")->Get<TextInput>()->SetValue("w");
    Tap(100, 20);
    // All of this is queued before the next frame. In order, the value becomes AC, AXC, AC and
    // AB7C with the caret before the C. What follows Tab must wait until the second field is
    // selected.
    Input::Type("ac");
    Input::Press(Key::Left);
    Input::Type("x");
    Input::Press(Key::Backspace);
    Input::Type("b7");
    Input::Press(Key::Tab);
    Input::Type("xy");
    for (int i = 0; i < 5; ++i) Frame();

    EXPECT_EQ(valueOf("first"), "AB7C");
    EXPECT_EQ(valueOf("second"), "wxy");
}

TEST_F(ControlsTest, TextInputScrollsToTheCaret) {
    auto input = MakeInput(120);
    Tap(100, 20);
    // Types 120 characters, of which the field keeps 100 although the test sets no limit. They
    // don't fit into 120 units, so only the end of the value is visible.
    for (int i = 0; i < 12; ++i) Input::Type("ten more +");
    Frame();
    EXPECT_EQ(input->GetValue().size(), 100);
    EXPECT_TRUE(input->GetValue().ends_with(input->ValueText->GetText()));
    EXPECT_GT(CaretOf(input), 100);
    EXPECT_LE(CaretOf(input), 120.5f);

    const std::string visibleText = input->ValueText->GetText();
    for (float x : {1, 60}) {
        Tap(x, 20);
        EXPECT_EQ(input->ValueText->GetText(), visibleText)
            << "a tap moves the caret but must not scroll the text";
        // The caret can only stand between characters, so it may be some units away from the tap.
        EXPECT_NEAR(CaretOf(input), x, 10);
    }

    Input::Press(Key::Home);
    Frame();
    EXPECT_TRUE(input->GetValue().starts_with(input->ValueText->GetText()));
    EXPECT_LT(CaretOf(input), 1);

    // After editing, the text shrinks until it fits. A tap at its end puts the caret there.
    Input::Press(Key::Enter);
    Frame();
    EXPECT_EQ(input->ValueText->GetText(), input->GetValue());
    // Near the right edge of the field. If the caret landed before the last character, Delete
    // would remove it and the size would drop to 99.
    Tap(119, 20);
    Input::Press(Key::Delete);
    Frame();
    EXPECT_EQ(input->GetValue().size(), 100) << "there must be nothing to delete after the caret";
}

TEST_F(ControlsTest, TextInputSupportsAllLanguages) {
    auto input = MakeInput(300);
    Tap(100, 20);
    Input::Type("שלום");
    Frame();
    EXPECT_NEAR(CaretOf(input), 0, 0.1f) << "the caret is at the left end of right-to-left text";
    // Right moves toward the start of right-to-left text, so the caret now stands between the
    // third and the fourth letter, and Backspace removes the third.
    Input::Press(Key::Right);
    Frame();
    EXPECT_GT(CaretOf(input), 5);
    Input::Press(Key::Backspace);
    Frame();
    EXPECT_EQ(input->GetValue(), "שלם");

    Input::Press(Key::End);
    Input::Type("👨‍👩‍👧");
    Input::Press(Key::Backspace);
    Frame();
    Frame();
    EXPECT_EQ(input->GetValue(), "שלם") << "backspace must delete a combined emoji as a whole";

    // Makes the line far longer than the field, so that Home has to scroll to its start.
    for (int i = 0; i < 20; ++i) Input::Type("שלום ");
    Input::Press(Key::Home);
    Frame();
    Frame();
    EXPECT_NEAR(CaretOf(input), 300, 30)
        << "the caret at the start of a long right-to-left line is at the right";
}

}  // namespace
