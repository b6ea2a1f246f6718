#include "engine/window/Window.h"

#include <SDL.h>

#include <algorithm>
#include <csignal>
#include <future>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Screen.h"
#include "engine/core/ThreadPool.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "engine/resources/Texture.h"

namespace engine {
namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
// The result of loading the graphics driver: an error message, or an empty string if successful. Valid
// between Window::Prepare and Window::Open.
std::future<std::string> driverError;

// Logs an error, closes the window and returns false.
bool Fail(const char* message) {
    LogError(std::string(message) + ": " + SDL_GetError());
    Window::Close();
    return false;
}

// Makes Xlib ignore errors. Without a graphics driver, the X server rejects some of SDL's requests, and the
// default error handler would terminate the program before SDL can report the problem.
void IgnoreDisplayErrors() {
    using ErrorHandler = int (*)(void* display, void* event);
    using SetErrorHandler = ErrorHandler (*)(ErrorHandler);
    void* xlib = SDL_LoadObject("libX11.so.6");
    if (!xlib) return;
    void* function = SDL_LoadFunction(xlib, "XSetErrorHandler");
    if (!function) return;
    const auto setErrorHandler = reinterpret_cast<SetErrorHandler>(function);
    setErrorHandler([](void*, void*) { return 0; });
}

// Sets the screen size to the size of the window in pixels.
void MeasureScreen() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    if (width > 0 && height > 0) Screen::SetSize({width, height});
}

// Converts SDL's window coordinates, whose origin is the top left corner, to pixels from the lower left
// corner.
glm::vec2 ToScreen(int x, int y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    glm::vec2 size = Screen::Size();
    return {x * size.x / width, size.y - y * size.y / height};
}

// Converts in the opposite direction.
glm::ivec2 ToWindow(glm::vec2 screenPosition) {
    glm::ivec2 windowSize{1};
    SDL_GetWindowSize(window, &windowSize.x, &windowSize.y);
    return glm::vec2(screenPosition.x, Screen::Size().y - screenPosition.y) * glm::vec2(windowSize) /
           glm::vec2(Screen::Size());
}

glm::vec2 ToScreen(const SDL_TouchFingerEvent& finger) {
    return glm::vec2(finger.x, 1 - finger.y) * Screen::Size();
}

bool IsCharacter(const SDL_Keysym& key) { return !(key.sym & SDLK_SCANCODE_MASK); }

// Returns true for shortcuts such as Ctrl+V. Together with Alt, Ctrl can also type characters such as @.
bool IsShortcut(const SDL_Keysym& key) {
    return key.mod & (KMOD_CTRL | KMOD_GUI) && !(key.mod & KMOD_ALT) && IsCharacter(key);
}

// Returns the key that a shortcut refers to. In keyboard layouts with another script, such as Cyrillic or
// Greek, this is the Latin letter at the same position.
SDL_Keycode ShortcutKey(const SDL_Keysym& key) {
    constexpr SDL_Keycode lastAsciiCharacter = 0x7F;
    const bool isLetter = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
    const bool isOtherScript = IsCharacter(key) && key.sym > lastAsciiCharacter;
    return isLetter && isOtherScript ? SDLK_a + (key.scancode - SDL_SCANCODE_A) : key.sym;
}

void HandleKey(const SDL_Keysym& key, bool isRepeated) {
    const bool isCommand = IsShortcut(key);
    switch (isCommand ? ShortcutKey(key) : key.sym) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            // Ignores key repeat, so holding the back key doesn't close one screen after another.
            if (!isRepeated) Input::Press(Key::Back);
            break;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            Input::Press(Key::Enter);
            break;
        case SDLK_TAB:
            Input::Press(Key::Tab);
            break;
        case SDLK_BACKSPACE:
            Input::Press(Key::Backspace);
            break;
        case SDLK_DELETE:
            Input::Press(Key::Delete);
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
            if (isCommand) Input::Press(Key::Copy);
            break;
        case SDLK_x:
            if (isCommand) Input::Press(Key::Cut);
            break;
        case SDLK_v:
            if (isCommand) Input::Press(Key::Paste);
            break;
        case SDLK_a:
            if (isCommand)
                Input::Press(Key::SelectAll);
            else if (!SDL_IsTextInputActive())
                Input::Press(Key::A);
            break;
        default:
            break;
    }
}

constexpr int mouseFinger = 0;  // finger ID of the left mouse button

void HandleMouseButton(const SDL_MouseButtonEvent& event) {
    const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
    if (event.button == SDL_BUTTON_RIGHT) Input::SetSecondaryButton(isDown);

    const bool isTouch = event.which == SDL_TOUCH_MOUSEID;  // SDL also sends a finger event
    if (event.button != SDL_BUTTON_LEFT || isTouch) return;
    const glm::vec2 position = ToScreen(event.x, event.y);
    if (isDown)
        Input::TouchDown(mouseFinger, position);
    else
        Input::TouchUp(mouseFinger, position);
}

glm::vec2 MousePosition() {
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    return ToScreen(x, y);
}

void HandleWindowEvent(Uint8 event) {
    if (event == SDL_WINDOWEVENT_SIZE_CHANGED) MeasureScreen();
    if (event == SDL_WINDOWEVENT_EXPOSED) Renderer::Invalidate();
    // If the player switches to another window during a drag, SDL may not report that the button is released.
    if (event == SDL_WINDOWEVENT_FOCUS_LOST) Input::TouchUp(mouseFinger, MousePosition());
}

void HandleEvent(const SDL_Event& event) {
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            HandleMouseButton(event.button);
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.which != SDL_TOUCH_MOUSEID)
                Input::TouchMove(mouseFinger, ToScreen(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEWHEEL:
            Input::Wheel(MousePosition(), {event.wheel.preciseX, event.wheel.preciseY});
            break;
        case SDL_FINGERDOWN:
            Input::TouchDown(static_cast<int>(event.tfinger.fingerId), ToScreen(event.tfinger));
            break;
        case SDL_FINGERMOTION:
            Input::TouchMove(static_cast<int>(event.tfinger.fingerId), ToScreen(event.tfinger));
            break;
        case SDL_FINGERUP:
            Input::TouchUp(static_cast<int>(event.tfinger.fingerId), ToScreen(event.tfinger));
            break;
        case SDL_KEYDOWN:
            HandleKey(event.key.keysym, event.key.repeat);
            break;
        case SDL_TEXTINPUT:
            Input::Type(event.text.text);
            break;
        case SDL_WINDOWEVENT:
            HandleWindowEvent(event.window.event);
            break;
        default:
            break;
    }
}

// Creates the window, or replaces it by one with another number of samples per pixel (0: no multisampling).
// It isn't shown yet, so players never see a window that is replaced.
bool CreateHiddenWindow(const std::string& title, const SDL_Rect& area, int samples) {
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    context = nullptr;
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
    window = SDL_CreateWindow(title.c_str(), area.x, area.y, area.w, area.h,
                              SDL_WINDOW_HIDDEN | SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE |
                                  SDL_WINDOW_ALLOW_HIGHDPI);
    if (window) context = SDL_GL_CreateContext(window);
    return window && context;
}

// Multisampling is only used with a GPU. In software rendering, it would double the rendering time and use
// 30 MB of memory.
void CreateWithSuitableSampling(const std::string& title, const SDL_Rect& area) {
    constexpr int noMultisampling = 0;
    constexpr int gpuSamples = 4;
    bool isCreated = CreateHiddenWindow(title, area, noMultisampling);
    // Only an existing window tells whether there is a GPU.
    if (isCreated && !Renderer::IsSoftware()) isCreated = CreateHiddenWindow(title, area, gpuSamples);
    if (!isCreated) CreateHiddenWindow(title, area, noMultisampling);
}

// Returns the bounds of a window in the centre of the display. `size` is scaled up if it is less than half as
// wide as the display, and scaled down if it doesn't fit.
SDL_Rect FitToDisplay(glm::ivec2 size) {
    constexpr int titleBarHeight = 40;  // an estimate, in pixels
    SDL_Rect usableArea;
    const bool isUsableAreaKnown =
        SDL_GetDisplayUsableBounds(0, &usableArea) == 0 && usableArea.w > 0 && usableArea.h > titleBarHeight;
    if (!isUsableAreaKnown) return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y};
    usableArea.h -= titleBarHeight;

    const float enlargement = std::max(1.0f, usableArea.w / 2.0f / size.x);
    const float maxScale = std::min(float(usableArea.w) / size.x, float(usableArea.h) / size.y);
    size = glm::vec2(size) * std::min(enlargement, maxScale);
    return {
        .x = usableArea.x + (usableArea.w - size.x) / 2,
        .y = usableArea.y + (usableArea.h - size.y) / 2,
        .w = size.x,
        .h = size.y,
    };
}

void SetHints(const std::string& title, Window::Kind kind) {
    if (kind == Window::Kind::Offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());
    // Task bars and application switchers display this name. The default is the name of the executable.
    constexpr int keepExistingValue = 0;
    SDL_setenv("SDL_VIDEO_X11_WMCLASS", title.c_str(), keepExistingValue);  // also applies to Wayland
    // By default, SDL asks the window manager to turn off the effects of the whole desktop.
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // unless the game calls Display::KeepAwake
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // also handle the click that activates the window
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");      // the IME displays the text being composed
}

// Returns false and sets the SDL error if there is no display.
bool ConnectToDisplay(Window::Kind kind) {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;

    // SDL falls back to the offscreen driver if there is no display. This is treated as an error, because the
    // game would run invisibly.
    const bool isOffscreen = SDL_GetCurrentVideoDriver() == std::string("offscreen");
    const bool isOffscreenExpected =
        kind == Window::Kind::Offscreen || SDL_GetHint(SDL_HINT_VIDEODRIVER) != nullptr;
    if (!isOffscreen || isOffscreenExpected) return true;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    SDL_SetError("no display server is available");
    return false;
}

void SetContextAttributes() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);  // for shadows
}

// Returns an error message, or an empty string if successful.
std::string LoadDriver() {
    // Keeps the graphics driver loaded until the program exits. If it were unloaded earlier, leak checkers
    // would report the memory that it never frees.
    static const bool isLoaded = SDL_GL_LoadLibrary(nullptr) == 0;
    return isLoaded ? "" : std::string("can't use OpenGL ES 3: ") + SDL_GetError();
}

// Connects to the display again, this time without the GPU's driver: Mesa then renders on the CPU.
bool SwitchToSoftwareRendering(Window::Kind kind) {
    Window::Close();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    constexpr int replaceExistingValue = 1;
    SDL_setenv("LIBGL_ALWAYS_SOFTWARE", "1", replaceExistingValue);
    if (!ConnectToDisplay(kind)) return false;
    SetContextAttributes();
    return true;
}

}  // namespace

void Window::Prepare(const std::string& title, Kind kind) {
    const bool isPrepared = driverError.valid();
    if (isPrepared) return;
    SetHints(title, kind);
    if (!ConnectToDisplay(kind)) return;
    SetContextAttributes();
    IgnoreDisplayErrors();
    driverError = RunOnThreadPool(LoadDriver);
}

bool Window::Open(const std::string& title, glm::ivec2 size, Kind kind) {
    Prepare(title, kind);
    const bool isPrepared = driverError.valid();
    if (!isPrepared) return Fail("can't connect to a display");
    const std::string error = driverError.get();
    if (!error.empty()) {
        LogError(error);
        return false;
    }

    const SDL_Rect area = kind == Kind::OnScreen ? FitToDisplay(size) : SDL_Rect{0, 0, size.x, size.y};
    CreateWithSuitableSampling(title, area);
    // Old GPUs, and those of some virtual machines, only support OpenGL ES 2.
    if (!context && SwitchToSoftwareRendering(kind)) CreateWithSuitableSampling(title, area);
    if (!window) return Fail("can't create a window");
    if (!context) return Fail("can't use OpenGL ES 3");

    SDL_GL_SetSwapInterval(0);  // no vertical sync, because the frame loop limits the frame rate
    SDL_StopTextInput();
    SDL_ShowWindow(window);
    // On Wayland, this has no effect before the window is shown.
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
    window = nullptr;
}

void Window::SetIcon(const std::vector<std::uint8_t>& imageFile) {
    auto icon = Bitmap::Decode(imageFile);
    if (!icon || !window) return;
    icon->Unpremultiply();
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon->pixels.data(), icon->width, icon->height,
                                                              32, icon->width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

void Window::ShowError(const std::string& title, const std::string& message) {
    // SDL turns this signal into an event, which its message box ignores. Scripts couldn't end the game.
    std::signal(SIGTERM, SIG_DFL);
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), message.c_str(), window);
}

bool Window::PollEvents() {
    SDL_Event event;
    bool keepsRunning = true;
    bool isAfterShortcut = false;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) keepsRunning = false;
        // In layouts with another script, SDL also reports the letter of a shortcut as typed text.
        const bool isShortcutLetter = isAfterShortcut && event.type == SDL_TEXTINPUT;
        if (!isShortcutLetter) HandleEvent(event);
        isAfterShortcut = event.type == SDL_KEYDOWN && IsShortcut(event.key.keysym);
    }
    return keepsRunning;
}

bool Window::IsVisible() {
    return window && !(SDL_GetWindowFlags(window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED));
}

void Window::Present() {
    if (window) SDL_GL_SwapWindow(window);
}

void Window::SetTextInput(bool on) {
    if (!window) return;
    if (on)
        SDL_StartTextInput();
    else
        SDL_StopTextInput();
}

void Window::SetTextInputPosition(glm::vec2 position) {
    if (!window) return;
    static glm::ivec2 previousPosition;
    const glm::ivec2 newPosition = ToWindow(position);
    if (newPosition == previousPosition) return;
    previousPosition = newPosition;

    const SDL_Rect area{.x = newPosition.x, .y = newPosition.y, .w = 1, .h = 1};
    SDL_SetTextInputRect(&area);
}

}  // namespace engine
