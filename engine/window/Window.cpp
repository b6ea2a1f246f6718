#include "engine/window/Window.h"

#include <SDL.h>

#include <algorithm>
#include <future>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Screen.h"
#include "engine/core/Workers.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "engine/resources/Texture.h"

namespace engine {
namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
std::future<std::string> driver;  // with the reason when there is none

bool Fail(const char* what) {
    LogError(std::string(what) + ": " + SDL_GetError());
    Window::Close();
    return false;
}

// Without a driver the display refuses what the library tries, and the display's own handler would end the
// program. Ignored, the library tells that there is no context.
void OutliveDisplayErrors() {
    using Handler = int (*)(void*, void*);
    void* display = SDL_LoadObject("libX11.so.6");
    if (void* set = display ? SDL_LoadFunction(display, "XSetErrorHandler") : nullptr)
        reinterpret_cast<Handler (*)(Handler)>(set)([](void*, void*) { return 0; });
}

void MeasureScreen() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    if (width > 0 && height > 0) Screen::SetSize({width, height});
}

// From the window's units, which count from the top, to pixels from the lower left corner.
glm::vec2 ToScreen(int x, int y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    glm::vec2 size = Screen::Size();
    return {x * size.x / width, size.y - y * size.y / height};
}

glm::ivec2 FromScreen(glm::vec2 place) {
    glm::ivec2 units{1};
    SDL_GetWindowSize(window, &units.x, &units.y);
    return glm::vec2(place.x, Screen::Size().y - place.y) * glm::vec2(units) / glm::vec2(Screen::Size());
}

glm::vec2 ToScreen(const SDL_TouchFingerEvent& finger) {
    return glm::vec2(finger.x, 1 - finger.y) * Screen::Size();
}

void TakeKey(const SDL_Keysym& key, bool isRepeated) {
    bool command = key.mod & (KMOD_CTRL | KMOD_GUI);
    switch (key.sym) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            if (!isRepeated) Input::Press(Key::Back);  // one held too long would leave every screen
            break;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            Input::Press(Key::Enter);
            break;
        case SDLK_TAB:
            Input::Press(Key::Tab);
            break;
        case SDLK_BACKSPACE:
            Input::Press(Key::Erase);
            break;
        case SDLK_DELETE:
            Input::Press(Key::EraseForward);
            break;
        case SDLK_LEFT:
            Input::Press(Key::Left);
            break;
        case SDLK_RIGHT:
            Input::Press(Key::Right);
            break;
        case SDLK_HOME:
            Input::Press(Key::Home);
            break;
        case SDLK_END:
            Input::Press(Key::End);
            break;
        case SDLK_c:
            if (command) Input::Press(Key::Copy);
            break;
        case SDLK_x:
            if (command) Input::Press(Key::Cut);
            break;
        case SDLK_v:
            if (command) Input::Press(Key::Paste);
            break;
        case SDLK_a:
            if (command)
                Input::Press(Key::SelectAll);
            else if (!SDL_IsTextInputActive())
                Input::Press(Key::A);
            break;
        default:
            break;
    }
}

void Take(const SDL_Event& event) {
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID)
                Input::PutDown(0, ToScreen(event.button.x, event.button.y));
            if (event.button.button == SDL_BUTTON_RIGHT) Input::HoldSecondButton(true);
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.which != SDL_TOUCH_MOUSEID)
                Input::Move(0, ToScreen(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID)
                Input::LiftUp(0, ToScreen(event.button.x, event.button.y));
            if (event.button.button == SDL_BUTTON_RIGHT) Input::HoldSecondButton(false);
            break;
        case SDL_MOUSEWHEEL: {
            int x = 0, y = 0;
            SDL_GetMouseState(&x, &y);
            Input::Wheel(ToScreen(x, y), {event.wheel.preciseX, event.wheel.preciseY});
            break;
        }
        case SDL_FINGERDOWN:
            Input::PutDown(static_cast<int>(event.tfinger.fingerId), ToScreen(event.tfinger));
            break;
        case SDL_FINGERMOTION:
            Input::Move(static_cast<int>(event.tfinger.fingerId), ToScreen(event.tfinger));
            break;
        case SDL_FINGERUP:
            Input::LiftUp(static_cast<int>(event.tfinger.fingerId), ToScreen(event.tfinger));
            break;
        case SDL_KEYDOWN:
            TakeKey(event.key.keysym, event.key.repeat);
            break;
        case SDL_TEXTINPUT:
            Input::Type(event.text.text);
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) MeasureScreen();
            if (event.window.event == SDL_WINDOWEVENT_EXPOSED) Renderer::Forget();
            break;
        default:
            break;
    }
}

bool MakeWindow(const std::string& title, const SDL_Rect& area, int samples) {
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    context = nullptr;
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
    window = SDL_CreateWindow(title.c_str(), area.x, area.y, area.w, area.h,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (window) context = SDL_GL_CreateContext(window);
    return window && context;
}

// The same shape in the middle of what is left of the screen beside its bars and the window's own frame, and
// at least half as wide as that: a fine screen would make it tiny.
SDL_Rect WithinScreen(glm::ivec2 size) {
    constexpr int frame = 40;
    SDL_Rect free;
    if (SDL_GetDisplayUsableBounds(0, &free) || free.w <= 0 || free.h <= frame)
        return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y};
    free.h -= frame;
    const float wanted = std::max(1.0f, free.w / 2.0f / size.x);
    size = glm::vec2(size) * std::min({wanted, float(free.w) / size.x, float(free.h) / size.y});
    return {free.x + (free.w - size.x) / 2, free.y + (free.h - size.y) / 2, size.x, size.y};
}

}  // namespace

void Window::Prepare(const std::string& title, Kind kind) {
    if (driver.valid()) return;
    if (kind == Kind::Offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that brings the window forward counts
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");      // the input method shows what it makes a word of
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return;
    // Without a display the library takes this driver by itself, and nobody would see the game.
    if (kind == Kind::OnScreen && !SDL_GetHint(SDL_HINT_VIDEODRIVER) &&
        SDL_GetCurrentVideoDriver() == std::string("offscreen")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        SDL_SetError("none answers");
        return;
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);  // shadows
    OutliveDisplayErrors();
    // Held until the program ends: what the driver keeps can't be reached any more once it is unloaded.
    driver = OnWorker([] {
        static const bool isHeld = SDL_GL_LoadLibrary(nullptr) == 0;
        return isHeld ? "" : std::string("no OpenGL ES 3: ") + SDL_GetError();
    });
}

bool Window::Open(const std::string& title, glm::ivec2 size, Kind kind) {
    Prepare(title, kind);
    if (!driver.valid()) return Fail("no display");
    if (const std::string error = driver.get(); !error.empty()) {
        LogError(error);
        return false;
    }
    const SDL_Rect area = kind == Kind::OnScreen ? WithinScreen(size) : SDL_Rect{0, 0, size.x, size.y};
    // Smooth edges where a card draws them; a processor would need twice the time and 30 MB for them.
    if (!MakeWindow(title, area, 0) || (!Renderer::IsProcessor() && !MakeWindow(title, area, 4)))
        MakeWindow(title, area, 0);
    if (!window) return Fail("no window");
    if (!context) return Fail("no OpenGL ES 3");
    SDL_GL_SetSwapInterval(0);  // the game's own clock sets the pace
    SDL_StopTextInput();
    if (kind == Kind::OnScreen) SDL_SetWindowMinimumSize(window, 640, 360);
    MeasureScreen();
    Renderer::Start();
    return true;
}

void Window::Close() {
    Renderer::Stop();
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    context = nullptr;
    window = nullptr;  // the display itself stays open until the program ends
}

void Window::SetIcon(const std::vector<std::uint8_t>& picture) {
    auto icon = Picture::Decode(picture);
    if (!icon || !window) return;
    icon->Divide();
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon->pixels.data(), icon->width, icon->height,
                                                              32, icon->width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

bool Window::TakeEvents() {
    SDL_Event event;
    bool goOn = true;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) goOn = false;
        Take(event);
    }
    return goOn;
}

bool Window::IsSeen() {
    return window && !(SDL_GetWindowFlags(window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED));
}

void Window::Show() {
    if (window) SDL_GL_SwapWindow(window);
}

void Window::SetTyping(bool on) {
    if (window) on ? SDL_StartTextInput() : SDL_StopTextInput();
}

void Window::SetTypingPlace(glm::vec2 place) {
    if (!window) return;
    static glm::ivec2 told;
    const glm::ivec2 from = FromScreen(place);
    if (from == std::exchange(told, from)) return;
    const SDL_Rect area{from.x, from.y, 1, 1};
    SDL_SetTextInputRect(&area);
}

}  // namespace engine
