#pragma once
#include <functional>
#include <glm/vec2.hpp>
#include <vector>

#include "engine/core/SceneObject.h"
#include "engine/core/Screen.h"

// Pointer events for UI elements. A component receives an event by deriving from the event's handler class,
// such as PointerDownHandler. An event is sent to the frontmost object under the pointer or, if that has no
// handler for it, to the nearest ancestor that has one.
namespace engine {

// The state of a finger or the mouse pointer, which is passed to the event handlers.
struct PointerEvent {
    int finger = 0;
    glm::vec2 position{0}, pressPosition{0}, delta{0};  // screen pixels
    glm::vec2 wheel{0};                                 // movement of the mouse wheel, in notches
    Ptr<SceneObject> hit;                               // frontmost object under the pointer
    Ptr<SceneObject> pressHit;       // frontmost object under the pointer when the press started
    Ptr<SceneObject> pressedObject;  // object that handles the press and may receive the click
    Ptr<SceneObject> draggedObject;  // object that handles the drag
    Ptr<SceneObject> enteredObject;  // innermost object that the pointer has entered
    bool isDragging = false;
    bool mayClick = false;         // true if releasing the pointer over pressedObject counts as a click
    bool useDragThreshold = true;  // false: a drag begins with the first movement
    double pressTime = 0;          // in unscaled time (see Time.h)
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
// Called at the start of every press on a draggable object, before it is known whether the press becomes a
// drag.
struct PressForDragHandler {
    virtual void OnPressForDrag(PointerEvent& event) = 0;
};
struct DragBeginHandler {
    virtual void OnDragBegin(PointerEvent& event) = 0;
};
struct DragHandler {
    virtual void OnDrag(PointerEvent& event) = 0;
};
struct DragEndHandler {
    virtual void OnDragEnd(PointerEvent& event) = 0;
};
struct WheelHandler {
    virtual void OnWheel(PointerEvent& event) = 0;
};
struct SelectHandler {
    virtual void OnSelect() = 0;
};
struct DeselectHandler {
    virtual void OnDeselect() = 0;
};

// Returns the object's enabled components that derive from Handler.
template <class Handler>
std::vector<Handler*> HandlersOf(const Ptr<SceneObject>& object) {
    std::vector<Handler*> found;
    if (!object || !object->ActiveInHierarchy()) return found;
    for (const auto& component : object->Components()) {
        auto* handler = dynamic_cast<Handler*>(component.Raw());
        if (handler && component->IsActiveAndEnabled()) found.push_back(handler);
    }
    return found;
}

// Returns the object that receives an event for `object`: itself or the nearest ancestor that has a Handler.
// Returns null if there is none.
template <class Handler>
Ptr<SceneObject> FindReceiver(Ptr<SceneObject> object) {
    while (object && HandlersOf<Handler>(object).empty()) object = object->Parent();
    return object;
}

// Calls the object's own handlers, but not those of its ancestors. Returns false if there are none. A handler
// may destroy the object.
template <class Handler, class... Args>
bool CallHandlers(Ptr<SceneObject> object, void (Handler::*operation)(Args&...), Args&... args) {
    if (!object || !object->ActiveInHierarchy()) return false;
    bool hasHandler = false;
    for (const Ptr<Component>& component : std::vector(object->Components())) {
        auto* handler = dynamic_cast<Handler*>(component.Raw());
        if (!handler || !component->IsActiveAndEnabled()) continue;
        hasHandler = true;
        (handler->*operation)(args...);
    }
    return hasHandler;
}
// Sends an event to the object or, if that has no handler for it, to the nearest ancestor that has one.
// Returns the object that received the event, or null.
template <class Handler, class... Args>
Ptr<SceneObject> SendEvent(const Ptr<SceneObject>& object, void (Handler::*operation)(Args&...),
                           Args&... args) {
    Ptr<SceneObject> receiver = FindReceiver<Handler>(object);
    if (receiver) CallHandlers(receiver, operation, args...);
    return receiver;
}

// Converts the input of each frame into pointer events, in this order:
//   press:    OnPointerEnter, OnDeselect, OnPointerDown, OnSelect, OnPressForDrag
//   movement: OnPointerExit, OnPointerEnter, OnDragBegin, OnDrag
//   release:  OnPointerUp, OnPointerClick, OnDragEnd, OnPointerExit
// If a button is pressed and then the list around it is dragged, the button gets OnPointerUp when the drag
// begins, and no OnPointerClick.
class PointerSystem {
public:
    // A function that appends the objects at a screen point to `hits`, frontmost first.
    using Raycaster = std::function<void(glm::vec2 point, std::vector<Ptr<SceneObject>>& hits)>;
    // Objects found by this raycaster are in front of those found by raycasters with a higher `order`.
    static void AddRaycaster(int order, Raycaster raycaster);
    static std::vector<Ptr<SceneObject>> ObjectsAt(glm::vec2 point);  // frontmost first
    static Ptr<SceneObject> FrontmostAt(glm::vec2 point);             // null if there is no object

    static const Ptr<SceneObject>& Selected();
    static void Select(const Ptr<SceneObject>& object);

    static bool IsOverElement(int finger);  // true if the finger touches a UI element
    // Distance in pixels that a finger must move to turn a press into a drag. Proportional to the height of
    // the screen.
    static float DragThreshold() { return 10 * Screen::Size().y / Screen::ReferenceSize.y; }

    static void RunFrame();
    static void Clear();
};

}  // namespace engine
