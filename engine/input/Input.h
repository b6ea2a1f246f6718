#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <vector>

namespace engine {

// A finger on the screen. The mouse counts as finger 0 while its primary button is pressed. Positions are in
// screen pixels from the lower left corner.
struct Touch {
    enum class Phase { Began, Moved, Stationary, Ended };
    int finger = 0;
    Phase phase = Phase::Began;
    glm::vec2 position{0};
    glm::vec2 delta{0};  // movement since the last frame, in pixels
};

enum class Key {
    Back,
    Enter,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Home,
    End,
    Copy,
    Paste,
    Cut,
    SelectAll,
    A
};

// Touch, mouse and keyboard input, which is updated once per frame. The input comes from the window or from
// automated tests.
class Input {
public:
    // Queue input for the next frame. If a finger goes down and up between two frames, the two events are
    // handled in separate frames.
    static void TouchDown(int finger, glm::vec2 position);
    static void TouchMove(int finger, glm::vec2 position);
    static void TouchUp(int finger, glm::vec2 position);
    static void Wheel(glm::vec2 position, glm::vec2 amount);
    static void Press(Key key);
    static void Type(std::string text);

    // Sets the state of the secondary mouse button immediately, not in the next frame. UI elements ignore
    // this button.
    static void SetSecondaryButton(bool isHeld);

    // The state of the input devices in the current frame.
    static const std::vector<Touch>& Touches();
    static glm::vec2 PointerPosition();  // most recent position of finger 0 or the mouse
    static bool IsSecondaryButtonHeld();
    // A key counts as pressed in the frame in which it goes down, and whenever it repeats while it is held.
    static bool IsPressed(Key key);
    static const std::vector<Key>& PressedKeys();
    static const std::string& TypedText();
    struct WheelTurn {
        glm::vec2 position;  // position of the mouse pointer
        glm::vec2 amount;    // number of wheel notches, horizontally and vertically
    };
    static const std::vector<WheelTurn>& WheelTurns();

    // Applies the queued input. Runs at the start of every frame (Stage::Input).
    static void BeginFrame();
    static void Clear();
};

}  // namespace engine
