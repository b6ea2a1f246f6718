#include "engine/input/Input.h"

#include <algorithm>
#include <deque>
#include <optional>
#include <utility>

namespace engine {
namespace {

struct Fed {
    enum class Kind { Down, Move, Up } kind;
    int finger;
    glm::vec2 position;
};

struct Stroke {
    std::optional<Key> key;
    std::string text;
};

std::deque<Fed> fed;
std::deque<Stroke> fedStrokes;
std::vector<Key> keys;
std::string typed;
std::vector<Input::WheelTurn> fedTurns, turns;
std::vector<Touch> touches;
glm::vec2 pointerPosition{0};
bool isSecondButtonHeld = false;

Touch* FindTouch(int finger) {
    auto found =
        std::find_if(touches.begin(), touches.end(), [finger](const Touch& t) { return t.finger == finger; });
    return found == touches.end() ? nullptr : &*found;
}

// False when the finger already did something else this frame: the rest waits for the next one.
bool Apply(const Fed& event, std::vector<int>& busy) {
    bool isBusy = std::find(busy.begin(), busy.end(), event.finger) != busy.end();
    Touch* touch = FindTouch(event.finger);
    if (event.kind == Fed::Kind::Down) {
        if (isBusy) return false;
        if (!touch) touch = &touches.emplace_back();
        *touch = {event.finger, Touch::Phase::Began, event.position, glm::vec2(0)};
        busy.push_back(event.finger);
    } else if (event.kind == Fed::Kind::Move) {
        if (touch && touch->phase == Touch::Phase::Began) return false;
        if (touch && touch->phase != Touch::Phase::Ended) {  // a mouse goes on without its button
            touch->phase = Touch::Phase::Moved;
            touch->delta += event.position - touch->position;
            touch->position = event.position;
        }
    } else {
        if (isBusy) return false;
        if (touch) {
            touch->phase = Touch::Phase::Ended;
            touch->delta += event.position - touch->position;
            touch->position = event.position;
            busy.push_back(event.finger);
        }
    }
    if (event.finger == 0) pointerPosition = event.position;
    return true;
}

// A frame has its keys first and then its text: a key that came behind a text waits for the next one.
void TakeStrokes() {
    keys.clear();
    typed.clear();
    for (; !fedStrokes.empty(); fedStrokes.pop_front()) {
        const Stroke& stroke = fedStrokes.front();
        if (stroke.key && !typed.empty()) return;
        if (stroke.key) keys.push_back(*stroke.key);
        typed += stroke.text;
    }
}

}  // namespace

void Input::PutDown(int finger, glm::vec2 position) { fed.push_back({Fed::Kind::Down, finger, position}); }
void Input::Move(int finger, glm::vec2 position) { fed.push_back({Fed::Kind::Move, finger, position}); }
void Input::LiftUp(int finger, glm::vec2 position) { fed.push_back({Fed::Kind::Up, finger, position}); }
void Input::Wheel(glm::vec2 position, glm::vec2 amount) { fedTurns.push_back({position, amount}); }
void Input::HoldSecondButton(bool isHeld) { isSecondButtonHeld = isHeld; }
void Input::Press(Key key) { fedStrokes.push_back({key, {}}); }
void Input::Type(std::string text) { fedStrokes.push_back({{}, std::move(text)}); }

const std::vector<Touch>& Input::Touches() { return touches; }
glm::vec2 Input::PointerPosition() { return pointerPosition; }
bool Input::IsSecondButtonHeld() { return isSecondButtonHeld; }
bool Input::IsPressed(Key key) { return std::find(keys.begin(), keys.end(), key) != keys.end(); }
const std::vector<Key>& Input::Keys() { return keys; }
const std::string& Input::Typed() { return typed; }
const std::vector<Input::WheelTurn>& Input::WheelTurns() { return turns; }

void Input::BeginFrame() {
    std::erase_if(touches, [](const Touch& t) { return t.phase == Touch::Phase::Ended; });
    for (Touch& touch : touches) touch.phase = Touch::Phase::Stationary, touch.delta = glm::vec2(0);
    std::vector<int> busy;
    while (!fed.empty() && Apply(fed.front(), busy)) fed.pop_front();
    TakeStrokes();
    turns.swap(fedTurns);
    fedTurns.clear();
}

void Input::Clear() {
    fed.clear();
    fedStrokes.clear();
    touches.clear();
    BeginFrame();
    BeginFrame();
}

}  // namespace engine
