#pragma once
#include <functional>
#include <glm/vec2.hpp>
#include <vector>

#include "engine/core/SceneObject.h"
#include "engine/core/Screen.h"

// Pointer events of UI elements and 3D objects. A component that wants one derives from its handler; an event
// goes to the nearest object, from the one that was hit upwards, that has such a handler.
namespace engine {

struct PointerEvent {
    int finger = 0;
    glm::vec2 position{0}, pressPosition{0}, delta{0}, wheel{0};  // screen pixels
    Ptr<SceneObject> hit;                                         // frontmost object under the pointer now
    Ptr<SceneObject> pressHit;                                    // the one that was hit at the press
    Ptr<SceneObject> pressed;  // who handles the press, and so may get the click
    Ptr<SceneObject> dragged;  // who handles the drag
    Ptr<SceneObject> entered;  // innermost object that was told of the pointer's entering
    bool dragging = false;
    bool mayClick = false;
    bool useDragThreshold = true;
    double pressTime = 0;
};

struct PointerDownHandler {
    virtual void OnPointerDown(PointerEvent& event) = 0;
};
struct PointerUpHandler {
    virtual void OnPointerUp(PointerEvent& event) = 0;
};
struct PointerClickHandler {
    virtual void OnPointerClick(PointerEvent& event) = 0;
};
struct PointerEnterHandler {
    virtual void OnPointerEnter(PointerEvent& event) = 0;
};
struct PointerExitHandler {
    virtual void OnPointerExit(PointerEvent& event) = 0;
};
struct PressForDragHandler {
    virtual void OnPressForDrag(PointerEvent& event) = 0;
};  // a press that may become a drag
struct DragBeginHandler {
    virtual void OnDragBegin(PointerEvent& event) = 0;
};
struct DragHandler {
    virtual void OnDrag(PointerEvent& event) = 0;
};
struct DragEndHandler {
    virtual void OnDragEnd(PointerEvent& event) = 0;
};
struct DropHandler {
    virtual void OnDrop(PointerEvent& event) = 0;
};  // something was dragged here and let go
struct WheelHandler {
    virtual void OnWheel(PointerEvent& event) = 0;
};
struct SelectHandler {
    virtual void OnSelect() = 0;
};
struct DeselectHandler {
    virtual void OnDeselect() = 0;
};

// The object's enabled components with that handler.
template <class Handler>
std::vector<Handler*> HandlersOf(const Ptr<SceneObject>& object) {
    std::vector<Handler*> found;
    if (object && object->ActiveInHierarchy())
        for (const auto& component : object->Components())
            if (auto* handler = dynamic_cast<Handler*>(component.Raw());
                handler && component->IsActiveAndEnabled())
                found.push_back(handler);
    return found;
}

template <class Handler>
Ptr<SceneObject> NearestWith(Ptr<SceneObject> object) {
    while (object && HandlersOf<Handler>(object).empty()) object = object->Parent();
    return object;
}

// Runs the handler by hand on that object; true when it has one. A handler may end its object.
template <class Handler, class... Args>
bool Execute(Ptr<SceneObject> object, void (Handler::*operation)(Args&...), Args&... args) {
    if (!object || !object->ActiveInHierarchy()) return false;
    bool found = false;
    for (const Ptr<Component>& component : std::vector(object->Components())) {
        auto* handler = dynamic_cast<Handler*>(component.Raw());
        if (!handler || !component->IsActiveAndEnabled()) continue;
        found = true;
        (handler->*operation)(args...);
    }
    return found;
}
// …or on the nearest object that has one, which is returned.
template <class Handler, class... Args>
Ptr<SceneObject> ExecuteUpwards(const Ptr<SceneObject>& object, void (Handler::*operation)(Args&...),
                                Args&... args) {
    Ptr<SceneObject> target = NearestWith<Handler>(object);
    if (target) Execute(target, operation, args...);
    return target;
}

// Turns the input of a frame into pointer events, in this order: enter and exit, down, select, press for
// drag; then drag begin (the pressed element gets its pointer-up and no click when another takes the drag),
// drag; at the end up, click or drop, drag end.
class PointerSystem {
public:
    // Finds what lies under a screen point, frontmost first. UI comes before 3D objects.
    using Raycaster = std::function<void(glm::vec2 point, std::vector<Ptr<SceneObject>>& hits)>;
    static void AddRaycaster(int order, Raycaster raycaster);
    static std::vector<Ptr<SceneObject>> HitAll(glm::vec2 point);
    static Ptr<SceneObject> Hit(glm::vec2 point);

    static const Ptr<SceneObject>& Selected();
    static void Select(const Ptr<SceneObject>& object);

    static bool IsOverElement(int finger);  // whether that finger is over anything
    // How many pixels a finger may slip before its press becomes a drag: the same length on every screen.
    static float DragThreshold() { return 10 * Screen::Size().y / Screen::ReferenceSize.y; }

    static void RunFrame();
    static void Clear();
};

}  // namespace engine
