#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <string>
#include <vector>

namespace engine {

// The window that shows the game and feeds its input, or the same picture without a screen. There is one.
class Window {
public:
    enum class Kind { OnScreen, Offscreen };

    // Begins to load the driver, on another thread: that takes as long as all else at the start. Until Open
    // nothing else may be asked of the display.
    static void Prepare(const std::string& title, Kind kind);
    // False, with a line in the log, when there is no display or no OpenGL ES 3.
    static bool Open(const std::string& title, glm::ivec2 size, Kind kind);
    static void Close();
    static void SetIcon(const std::vector<std::uint8_t>& picture);  // a file of any common format

    // Takes the events since the last call into Input; false once the player or the game wants to quit.
    static bool TakeEvents();
    static bool IsSeen();  // not hidden or made small
    static void Show();    // what was drawn

    // Typing goes to the game while this is on; phones show their keyboard then.
    static void SetTyping(bool on);
    // An input method shows below this place of the screen what isn't a word yet.
    static void SetTypingPlace(glm::vec2 place);
};

}  // namespace engine
