#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <vector>

namespace engine {

// What the player does with fingers and keys, frame by frame. The window feeds it, and so do scripts that
// play the game. Positions are screen pixels from the lower left corner; a mouse is finger 0.
struct Touch {
    enum class Phase { Began, Moved, Stationary, Ended };
    int finger = 0;
    Phase phase = Phase::Began;
    glm::vec2 position{0};
    glm::vec2 delta{0};  // since the last frame
};

enum class Key {
    Back,
    Enter,
    Tab,
    Erase,
    EraseForward,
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

class Input {
public:
    // Fed between frames; a finger that goes down and up between two frames is seen for one frame each.
    static void PutDown(int finger, glm::vec2 position);
    static void Move(int finger, glm::vec2 position);
    static void LiftUp(int finger, glm::vec2 position);
    static void Wheel(glm::vec2 position, glm::vec2 amount);
    static void HoldSecondButton(bool isHeld);  // the mouse's other one, which no element feels
    static void Press(Key key);
    static void Type(std::string text);

    // This frame's state.
    static const std::vector<Touch>& Touches();
    static glm::vec2 PointerPosition();  // of the first finger, where it was last
    static bool IsSecondButtonHeld();
    static bool IsPressed(Key key);
    static const std::vector<Key>& Keys();
    static const std::string& Typed();
    struct WheelTurn {
        glm::vec2 position, amount;
    };
    static const std::vector<WheelTurn>& WheelTurns();

    // Takes what was fed into the frame; runs first in each (Stage::Input).
    static void BeginFrame();
    static void Clear();
};

}  // namespace engine
