/*
 * Feeds made-up SDL events to an offscreen window and checks what arrives in Input, Screen and
 * SDL's own state. An event takes the same path each time: it is pushed to SDL's queue,
 * PollEvents() translates it, and Input::BeginFrame() makes the result visible to the test. The
 * window is 200 by 100 pixels; SDL counts y from the top, but touches count it from the bottom.
 * Window, Screen and Input are global, so the fixture opens or clears them before each test and
 * restores them afterwards.
 */
#include "engine/window/Window.h"

#include <SDL_events.h>
#include <SDL_video.h>
#include <gtest/gtest.h>

#include "engine/core/Screen.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/ui/TextInput.h"

using namespace engine;

namespace {

class WindowTest : public testing::Test {
protected:
    void SetUp() override {
        Window::Open("test", {200, 100}, Window::Kind::Offscreen);
        ASSERT_EQ(Screen::Size(), glm::vec2(200, 100));
        // Opening the window may queue events of its own. They are handled and cleared here, so
        // that tests see only what they send.
        Window::PollEvents();
        Input::Clear();
    }
    void TearDown() override {
        Input::Clear();
        Window::Close();
        Screen::SetSize(Screen::ReferenceSize);
    }

    // Gives each event a frame of its own, so the input that a test then reads comes from this
    // event alone.
    static void Receive(SDL_Event event) {
        SDL_PushEvent(&event);
        EXPECT_TRUE(Window::PollEvents());
        Input::BeginFrame();
    }
    static void ExpectTouch(int finger, Touch::Phase phase, glm::vec2 position) {
        // Must be an ASSERT, because the next line reads the first touch.
        ASSERT_EQ(Input::Touches().size(), 1);
        const Touch& touch = Input::Touches()[0];
        EXPECT_EQ(touch.finger, finger);
        EXPECT_EQ(touch.phase, phase);
        EXPECT_EQ(touch.position, position);
    }
};

TEST_F(WindowTest, KeysEditTextAndGoBack) {
    using Keys = std::vector<Key>;
    const Uint16 control = KMOD_LCTRL;
    // Each case lists the keys expected for the first press and for the repeats while the key is
    // held. Escape doesn't repeat, so holding it goes back only once. In the last two cases the
    // key sits where V is on a US keyboard: a Cyrillic letter there still pastes, but on a Latin
    // layout the symbol "k" decides, and nothing happens.
    struct {
        SDL_Keysym key;
        Keys pressed, repeated;
    } cases[] = {
        {{.sym = SDLK_ESCAPE}, {Key::Back}, {}},
        {{.sym = SDLK_RETURN}, {Key::Enter}, {Key::Enter}},
        {{.sym = SDLK_BACKSPACE}, {Key::Backspace}, {Key::Backspace}},
        {{.sym = SDLK_DELETE}, {Key::Delete}, {Key::Delete}},
        {{.sym = SDLK_LEFT}, {Key::Left}, {Key::Left}},
        {{.sym = SDLK_RIGHT}, {Key::Right}, {Key::Right}},
        {{.sym = SDLK_HOME}, {Key::Home}, {Key::Home}},
        {{.sym = SDLK_END}, {Key::End}, {Key::End}},
        {{.sym = SDLK_TAB}, {Key::Tab}, {Key::Tab}},
        {{.sym = SDLK_a, .mod = control}, {Key::SelectAll}, {Key::SelectAll}},
        {{.sym = SDLK_v}, {}, {}},
        {{.sym = SDLK_v, .mod = control}, {Key::Paste}, {Key::Paste}},
        {{.sym = SDLK_c, .mod = control}, {Key::Copy}, {Key::Copy}},
        {{.sym = SDLK_x, .mod = control}, {Key::Cut}, {Key::Cut}},
        {{.scancode = SDL_SCANCODE_V, .sym = U'м', .mod = control}, {Key::Paste}, {Key::Paste}},
        {{.scancode = SDL_SCANCODE_V, .sym = SDLK_k, .mod = control}, {}, {}},
    };

    for (const auto& c : cases) {
        Receive({.key = {.type = SDL_KEYDOWN, .keysym = c.key}});
        EXPECT_EQ(Input::PressedKeys(), c.pressed) << SDL_GetKeyName(c.key.sym);

        Receive({.key = {.type = SDL_KEYDOWN, .repeat = 1, .keysym = c.key}});
        EXPECT_EQ(Input::PressedKeys(), c.repeated) << SDL_GetKeyName(c.key.sym);
    }

    Receive({.text = {.type = SDL_TEXTINPUT, .text = "Ü"}});
    EXPECT_EQ(Input::TypedText(), "Ü");

    // Pushed without polling, so that the key and its text arrive in the same frame. The text that
    // belongs to a shortcut must not be typed into a field.
    SDL_Event shortcut{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = U'м', .mod = control}}};
    SDL_PushEvent(&shortcut);
    Receive({.text = {.type = SDL_TEXTINPUT, .text = "м"}});
    EXPECT_EQ(Input::TypedText(), "");
}

// Phones show their keyboard while text input is active.
TEST_F(WindowTest, TextInputIsActiveWhileThePlayerEditsAField) {
    const Ptr<TextInput> field = SceneObject::NewRect("field", nullptr)->AddComponent<TextInput>();
    // An empty event is enough, as the test only needs the click to start editing.
    PointerEvent tap;
    field->OnPointerClick(tap);
    EXPECT_TRUE(SDL_IsTextInputActive());
    field->OnDeselect();
    EXPECT_FALSE(SDL_IsTextInputActive());
    DestroyNow(field->Object());
}

TEST_F(WindowTest, TheScreenSaverIsOnlyDisabledOnRequest) {
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    TheDevice().display->KeepAwake(true);
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    TheDevice().display->KeepAwake(false);
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
}

TEST_F(WindowTest, TheScreenHasTheSizeOfTheWindow) {
    // Changing the size only affects SDL's window. Screen follows when PollEvents() handles the
    // resulting event.
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 300, 150);
    Window::PollEvents();
    EXPECT_EQ(Screen::Size(), glm::vec2(300, 150));
}

TEST_F(WindowTest, TheMouseAndFingersTouchTheScreen) {
    // The position (50, 30) from the top becomes (50, 70) from the bottom, because the window is
    // 100 high.
    auto button = [](Uint32 type, Uint8 button) {
        return SDL_Event{.button = {.type = type, .button = button, .x = 50, .y = 30}};
    };
    Receive(button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT));
    EXPECT_TRUE(Input::Touches().empty());

    Receive(button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT));
    // The left mouse button acts as finger 0.
    ExpectTouch(0, Touch::Phase::Began, {50, 70});

    Receive({.motion = {.type = SDL_MOUSEMOTION, .x = 60, .y = 30}});
    ExpectTouch(0, Touch::Phase::Moved, {60, 70});
    // The mouse went from x = 50 to x = 60 at the same height.
    EXPECT_EQ(Input::Touches()[0].delta, glm::vec2(10, 0));

    Receive(button(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT));
    // The touch ends at the position of the button event, x = 50, and not at that of the last
    // motion, x = 60.
    ExpectTouch(0, Touch::Phase::Ended, {50, 70});

    Receive(button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT));
    // The button is still down here, and no release will arrive while another window has the
    // focus.
    Receive({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}});
    ASSERT_EQ(Input::Touches().size(), 1);
    EXPECT_EQ(Input::Touches()[0].phase, Touch::Phase::Ended) << "switching windows ends a drag";

    Receive({.wheel = {.type = SDL_MOUSEWHEEL, .preciseX = 1, .preciseY = 2}});
    ASSERT_EQ(Input::WheelTurns().size(), 1);
    EXPECT_EQ(Input::WheelTurns()[0].amount, glm::vec2(1, 2));

    // SDL gives finger positions as fractions of the window: 0.25 * 200 = 50, and (1 - 0.25) * 100
    // = 75.
    Receive({.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 3, .x = 0.25f, .y = 0.25f}});
    ExpectTouch(3, Touch::Phase::Began, {50, 75});

    Receive({.tfinger = {.type = SDL_FINGERMOTION, .fingerId = 3, .x = 0.5f, .y = 0.25f}});
    ExpectTouch(3, Touch::Phase::Moved, {100, 75});

    Receive({.tfinger = {.type = SDL_FINGERUP, .fingerId = 3, .x = 0.5f, .y = 0.25f}});
    ExpectTouch(3, Touch::Phase::Ended, {100, 75});
}

}  // namespace
