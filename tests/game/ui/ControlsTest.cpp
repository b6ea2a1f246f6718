/*
 * Tests the buttons, tabs and cycling labels of the interface by building small screens from JSON
 * and touching them. Make writes the screen's definition, instantiates it and runs two frames. The
 * controls then call methods of ControlsScreen by name, which append to two strings, so a test can
 * check both which events arrived and in what order. Standard buttons share a static flag that
 * blocks them briefly after a press, so tests that press them repeatedly must run some frames in
 * between.
 */
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/widgets/ButtonCaller.h"
#include "game/ui/widgets/MultiToggleButton.h"
#include "game/ui/widgets/SelectableStateColorReflector.h"
#include "game/ui/widgets/SwitchSet.h"
#include "tests/game/ui/TouchFixture.h"

namespace {

using game::ButtonCaller, game::SwitchSet;

// Receives the events of the controls. A digit in `switchEvents` is the tab reported by OnSwitch,
// and a "u" is a call of OnUpdate, so "u2u" means an update, a change to tab 2 and another update.
struct ControlsScreen : engine::Component {
    std::string pressed, switchEvents;
    void OnButton(int number) { pressed += std::to_string(number); }
    void OnSwitch(engine::Ptr<SwitchSet> set) { switchEvents += std::to_string(set->GetActive()); }
    void OnUpdate(engine::Ptr<SwitchSet>) { switchEvents += "u"; }
    // The handlers are listed here so that the JSON can refer to them by name. A new handler must
    // be added to this list.
    BOOST_DESCRIBE_CLASS(ControlsScreen, (engine::Component), (OnButton, OnSwitch, OnUpdate), (), ())
};
// Makes the component available under its name in the JSON.
REGISTER_COMPONENT(ControlsScreen)

class ControlsTest : public TouchFixture {
protected:
    // Creates a screen with these controls.
    void Make(const std::string& children) {
        files["Screen"] =
            R"({ "name": "Screen", "Canvas": {}, "ControlsScreen": {}, "children": [)" + children + "] }";
        screen = engine::Instantiate("Screen");
        Run(2);
    }
    // Returns a reference, as does SwitchEvents(), so a test can clear what was recorded so far.
    std::string& Pressed() { return screen->Get<ControlsScreen>()->pressed; }
    std::string& SwitchEvents() { return screen->Get<ControlsScreen>()->switchEvents; }

    ObjectPtr screen;
};

TEST_F(ControlsTest, APressBlocksAllStandardButtonsBriefly) {
    Make(
        R"({ "name": "One", "at": ["center", 0, 100, 0, 0], "ButtonCaller": { "OnClick": ["Screen", "OnButton", 1] } },
            { "name": "Two", "at": "center", "ButtonCaller": { "Button": "Label_Positive_S", "OnClick": ["Screen", "OnButton", 2] } })");

    Tap(screen->Find("One"));
    EXPECT_TRUE(ButtonCaller::IsRepeatedGuradBusy);

    // This tap comes while the flag set by button One is still active, so button Two ignores it.
    Tap(screen->Find("Two"));
    EXPECT_EQ(Pressed(), "1");

    Run(6);
    EXPECT_FALSE(ButtonCaller::IsRepeatedGuradBusy);

    // The time scale is global, so it is set back below.
    engine::Time::SetScale(0);  // buttons must be re-enabled even while the match is paused
    Tap(screen->Find("Two"));
    Run(6);
    Tap(screen->Find("Two"));
    engine::Time::SetScale(1);
    // One press of button One, then two of button Two while time stood still. If the block
    // depended on scaled time, the last tap would be lost and the result would be "12".
    EXPECT_EQ(Pressed(), "122");
}

TEST_F(ControlsTest, ButtonsShowPressedAndDisabledStates) {
    Make(R"({ "name": "On", "at": ["center", 0, 100, 0, 0], "ButtonCaller": { "SourceText": "Save" } },
            { "name": "Off", "at": "center", "ButtonCaller": { "Interactable": false, "OnClick": ["Screen", "OnButton", 1] } })");
    // Colors change over a few frames, so the tints are read after waiting.
    Run(5);
    auto tint = [&](const char* name) {
        return screen->Find(name)->Find("Label")->Get<engine::Text>()->GetTint().r;
    };
    // 0x96 is 150, so the label is darkened to about 0.59. Pressed and disabled buttons share this
    // value.
    constexpr float darkened = 0x96 / 255.0f;
    ObjectPtr on = screen->Find("On");
    ObjectPtr off = screen->Find("Off");
    EXPECT_EQ(on->Find("Label")->Get<engine::Text>()->GetText(), "Save");
    EXPECT_FLOAT_EQ(tint("On"), 1);
    EXPECT_NEAR(tint("Off"), darkened, 0.01);

    Press(on);
    Run(5);
    EXPECT_NEAR(tint("On"), darkened, 0.01);
    EXPECT_FLOAT_EQ(on->transform.LocalScale().x, 0.9f);

    // The size returns to normal immediately, without a frame in between, unlike the tint.
    Release(on);
    EXPECT_FLOAT_EQ(on->transform.LocalScale().x, 1);

    Run(10);
    Press(on);
    Run(5);
    // The button is inactive when the finger is lifted, so it can miss the release. It must
    // nevertheless look normal when it is shown again.
    on->SetActive(false);
    Release(on);
    on->SetActive(true);
    Run(5);
    EXPECT_FLOAT_EQ(tint("On"), 1) << "a button that was hidden while pressed still looks pressed";

    Run(10);
    // A disabled button doesn't shrink, and its OnClick isn't called after the release.
    Press(off);
    EXPECT_FLOAT_EQ(off->transform.LocalScale().x, 1);

    Release(off);
    EXPECT_EQ(Pressed(), "");
}

// Every button type has a prefab with a matching component: a Toggle or a Button.
TEST_F(ControlsTest, EveryButtonTypeHasAPrefab) {
    for (const auto& type : game::EnumMembers<ButtonCaller::ButtonType>()) {
        // Negative values have no prefab of their own.
        if (type.value < 0) continue;
        SCOPED_TRACE(type.name);
        ObjectPtr button =
            ButtonCaller::DirectCreatePrefab(static_cast<ButtonCaller::ButtonType>(type.value));
        ASSERT_TRUE(button);

        // The names of the types decide what is expected: the suffix "_Toggle" means a Toggle and
        // no Button, and the prefix "Icon_" means that there is no text. A new type has to follow
        // these conventions.
        const bool isToggle = type.name.ends_with("_Toggle");
        EXPECT_EQ(static_cast<bool>(button->Get<engine::Toggle>()), isToggle);
        EXPECT_EQ(static_cast<bool>(button->Get<engine::Button>()), !isToggle);

        const bool hasLabel = !type.name.starts_with("Icon_");
        // The label is expected as the last child. A button without children has none, and the
        // null check below handles that.
        ObjectPtr label = button->Children().empty() ? nullptr : button->Children().back();
        EXPECT_EQ(label && label->Get<engine::Text>(), hasLabel);
    }

    // A number that isn't a type gives a null object instead of an error.
    constexpr auto unknownType = static_cast<ButtonCaller::ButtonType>(9);
    EXPECT_FALSE(ButtonCaller::DirectCreatePrefab(unknownType));
}

TEST_F(ControlsTest, ExactlyOneTabIsSelected) {
    Make(R"({ "name": "Tabs", "at": "center", "RowLayout": {}, "SizeFitter": {}, "ToggleGroup": {},
              "SwitchSet": { "IsText": true, "SourceTextIDs": ["All", "Items", "Other"], "Active": 1,
                             "OnValueChanged": ["Screen", "OnSwitch"], "OnUpdateToggle": ["Screen", "OnUpdate"] } })");
    auto set = screen->Find("Tabs")->Get<SwitchSet>();
    // Returns one digit for each tab, 1 if it is selected.
    auto isOn = [&] {
        std::string state;
        for (int i = 0; i < 3; ++i) state += set->GetToggle(i)->IsOn ? '1' : '0';
        return state;
    };
    EXPECT_EQ(isOn(), "010");
    // Three tabs of 196 units minus two overlaps give 588 - 24 = 564.
    EXPECT_EQ(set->transform().Size(), glm::vec2(3 * 196 - 2 * 12, 64));  // the tabs overlap by 12 units
    // Selecting the initial tab isn't reported as a change.
    EXPECT_EQ(SwitchEvents(), "");

    Tap(screen->Find("switch2"));
    Tap(screen->Find("switch2"));
    EXPECT_EQ(isOn(), "001");
    // There is a single digit for two taps, so tapping the selected tab again neither deselects it
    // nor reports a change.
    EXPECT_EQ(SwitchEvents(), "u2u");

    // Removes the events of the taps, so the next check sees just those of SetActive.
    SwitchEvents().clear();
    set->SetActive(0);
    EXPECT_EQ(isOn(), "100");
    EXPECT_EQ(SwitchEvents(), "uu") << "SetActive only invokes OnUpdateToggle, not OnValueChanged";
}

// The long label is in the middle tab, so its size must spread to the tabs on both sides.
TEST_F(ControlsTest, ALongLabelReducesTheFontSizeOfAllTabs) {
    Make(R"({ "name": "Tabs", "at": "center", "RowLayout": {}, "SizeFitter": {}, "ToggleGroup": {},
              "SwitchSet": { "IsText": true, "SourceTextIDs": ["All", "Herausforderungen", "Other"] } })");
    auto set = screen->Find("Tabs")->Get<SwitchSet>();
    auto sizeOf = [&](int tab) {
        // Reads the size that the layout really uses after fitting the text.
        return set->GetToggle(tab)->Object()->GetInChildren<engine::Text>()->Layout().FontSize();
    };
    const float reducedSize = sizeOf(1);
    EXPECT_EQ(sizeOf(0), reducedSize);
    EXPECT_EQ(sizeOf(2), reducedSize);

    // The size must be calculated anew for the new texts; otherwise the tabs would keep the small
    // size of the long label.
    set->SetTexts({"One", "Two", "Three"});
    EXPECT_GT(sizeOf(1), reducedSize);
}

TEST_F(ControlsTest, MultiToggleButtonCyclesThroughItsLabels) {
    Make(R"({ "name": "Order", "at": ["center", 0, 0, 100, 50], "TouchArea": {}, "Text": {},
              "MultiToggleButton": { "TargetText": "Order", "IsText": true, "SourceTextIDs": ["New", "Old"] } })");
    auto text = screen->Find("Order")->Get<engine::Text>();
    // Starts with the label shown before any tap. Two taps on two labels then lead back to the
    // first, which shows that the button wraps around.
    std::string labels = text->GetText();
    for (int i = 0; i < 2; ++i) {
        Tap(screen->Find("Order"));
        labels += text->GetText();
    }

    EXPECT_EQ(labels, "NewOldNew");
}

}  // namespace
