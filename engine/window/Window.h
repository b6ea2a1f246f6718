#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <string>
#include <vector>

namespace engine {

// The game's only window. It displays the frames and forwards input events. Tests use an offscreen window,
// which needs no display.
class Window {
public:
    enum class Kind { OnScreen, Offscreen };

    // Loads the graphics driver on another thread, which shortens the startup. Nothing else may access the
    // display until Open is called.
    static void Prepare(const std::string& title, Kind kind);
    // Returns false and logs the reason if there is no display or it doesn't support OpenGL ES 3.
    static bool Open(const std::string& title, glm::ivec2 size, Kind kind);
    static void Close();  // closes the window, but not the connection to the display
    static void SetIcon(const std::vector<std::uint8_t>& imageFile);  // an encoded image, see Bitmap::Decode
    // Shows an error message and waits until the player closes it. Doesn't need an open window. Has no effect
    // without a display.
    static void ShowError(const std::string& title, const std::string& message);

    // Forwards all pending events to Input. Returns false if the player or the game has requested to quit.
    static bool PollEvents();
    static bool IsVisible();  // neither hidden nor minimized
    static void Present();    // displays the rendered frame

    // Enables or disables text input. While it is enabled, phones show their on-screen keyboard.
    static void SetTextInput(bool on);
    // Sets the screen position at which the IME displays the text being composed.
    static void SetTextInputPosition(glm::vec2 position);
};

}  // namespace engine
