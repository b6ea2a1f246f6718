#include "engine/input/Input.h"

#include <algorithm>
#include <deque>
#include <optional>
#include <utility>

namespace engine {
namespace {

struct QueuedTouch {
    enum class Kind { Down, Move, Up } kind;
    int finger;
    glm::vec2 position;
};

// A pressed key or typed text.
struct KeyStroke {
    std::optional<Key> key;
    std::string text;
};

std::deque<QueuedTouch> queuedTouches;
std::deque<KeyStroke> queuedStrokes;
std::vector<Key> pressedKeys;
std::string typedText;
std::vector<Input::WheelTurn> queuedWheelTurns, wheelTurns;
std::vector<Touch> touches;
glm::vec2 pointerPosition{0};
bool isSecondaryButtonHeld = false;

Touch* FindTouch(int finger) {
    auto found =
        std::find_if(touches.begin(), touches.end(), [finger](const Touch& t) { return t.finger == finger; });
    return found == touches.end() ? nullptr : &*found;
}

// Returns true if the event must wait for the next frame. Each finger can only go down or up once per frame,
// and only moves in later frames than the one in which it went down.
bool MustWaitForNextFrame(const QueuedTouch& event) {
    const Touch* touch = FindTouch(event.finger);
    if (!touch) return false;
    if (touch->phase == Touch::Phase::Began) return true;
    return touch->phase == Touch::Phase::Ended && event.kind != QueuedTouch::Kind::Move;
}

void ApplyTouch(const QueuedTouch& event) {
    if (event.finger == 0) pointerPosition = event.position;

    Touch* touch = FindTouch(event.finger);
    if (event.kind == QueuedTouch::Kind::Down) {
        if (!touch) touch = &touches.emplace_back();
        *touch = {.finger = event.finger, .phase = Touch::Phase::Began, .position = event.position};
        return;
    }

    // Mouse movements without a pressed button only update the pointer position.
    if (!touch || touch->phase == Touch::Phase::Ended) return;
    const bool isUp = event.kind == QueuedTouch::Kind::Up;
    touch->phase = isUp ? Touch::Phase::Ended : Touch::Phase::Moved;
    touch->delta += event.position - touch->position;
    touch->position = event.position;
}

// In each frame, text fields process pressed keys before typed text. To keep the order, a key that is pressed
// after typing text waits for the next frame.
void TakeQueuedStrokes() {
    pressedKeys.clear();
    typedText.clear();
    for (; !queuedStrokes.empty(); queuedStrokes.pop_front()) {
        const KeyStroke& stroke = queuedStrokes.front();
        if (stroke.key && !typedText.empty()) return;
        if (stroke.key) pressedKeys.push_back(*stroke.key);
        typedText += stroke.text;
    }
}

}  // namespace

void Input::TouchDown(int finger, glm::vec2 position) {
    queuedTouches.push_back({QueuedTouch::Kind::Down, finger, position});
}
void Input::TouchMove(int finger, glm::vec2 position) {
    queuedTouches.push_back({QueuedTouch::Kind::Move, finger, position});
}
void Input::TouchUp(int finger, glm::vec2 position) {
    queuedTouches.push_back({QueuedTouch::Kind::Up, finger, position});
}
void Input::Wheel(glm::vec2 position, glm::vec2 amount) { queuedWheelTurns.push_back({position, amount}); }
void Input::SetSecondaryButton(bool isHeld) { isSecondaryButtonHeld = isHeld; }
void Input::Press(Key key) { queuedStrokes.push_back({.key = key}); }
void Input::Type(std::string text) { queuedStrokes.push_back({.text = std::move(text)}); }

const std::vector<Touch>& Input::Touches() { return touches; }
glm::vec2 Input::PointerPosition() { return pointerPosition; }
bool Input::IsSecondaryButtonHeld() { return isSecondaryButtonHeld; }
bool Input::IsPressed(Key key) {
    return std::find(pressedKeys.begin(), pressedKeys.end(), key) != pressedKeys.end();
}
const std::vector<Key>& Input::PressedKeys() { return pressedKeys; }
const std::string& Input::TypedText() { return typedText; }
const std::vector<Input::WheelTurn>& Input::WheelTurns() { return wheelTurns; }

void Input::BeginFrame() {
    std::erase_if(touches, [](const Touch& t) { return t.phase == Touch::Phase::Ended; });
    for (Touch& touch : touches) {
        touch.phase = Touch::Phase::Stationary;
        touch.delta = glm::vec2(0);
    }

    while (!queuedTouches.empty() && !MustWaitForNextFrame(queuedTouches.front())) {
        ApplyTouch(queuedTouches.front());
        queuedTouches.pop_front();
    }

    TakeQueuedStrokes();
    wheelTurns.swap(queuedWheelTurns);
    queuedWheelTurns.clear();
}

void Input::Clear() {
    queuedTouches.clear();
    queuedStrokes.clear();
    queuedWheelTurns.clear();
    touches.clear();
    BeginFrame();  // replaces the input of the current frame with the empty queues
}

}  // namespace engine
