#include "engine/ui/Pointer.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <map>

#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"

namespace engine {
namespace {

std::map<int, PointerSystem::Raycaster> raycasters;  // by order, frontmost first
std::map<int, PointerEvent> pointers;                // keyed by Touch::finger
Ptr<SceneObject> selectedObject;

// Sends OnPointerExit to the objects that the pointer has left, then OnPointerEnter to those that it has
// entered. Children receive each event before their parents.
void SetEnteredObject(PointerEvent& event, const Ptr<SceneObject>& entered) {
    const Ptr<SceneObject> previous = event.enteredObject;
    auto contains = [](const Ptr<SceneObject>& ancestor, const Ptr<SceneObject>& object) {
        return object && object->IsUnder(ancestor.Raw());
    };
    for (Ptr<SceneObject> object = previous; object && !contains(object, entered); object = object->Parent())
        CallHandlers(object, &PointerExitHandler::OnPointerExit, event);
    event.enteredObject = entered;

    // Collects the objects before calling any handler, because handlers may move objects in the tree.
    std::vector<Ptr<SceneObject>> enteredObjects;
    for (Ptr<SceneObject> object = entered; object && !contains(object, previous); object = object->Parent())
        enteredObjects.push_back(object);
    for (const auto& object : enteredObjects)
        CallHandlers(object, &PointerEnterHandler::OnPointerEnter, event);
}

void HandlePress(PointerEvent& event) {
    event.mayClick = true;
    event.isDragging = false;
    event.useDragThreshold = true;
    event.pressPosition = event.position;
    event.pressHit = event.hit;
    event.pressTime = Time::UnscaledNow();
    SetEnteredObject(event, event.hit);

    // A press outside the selected element deselects it.
    if (selectedObject && FindReceiver<SelectHandler>(event.hit) != selectedObject)
        PointerSystem::Select(nullptr);

    event.pressedObject = SendEvent(event.hit, &PointerDownHandler::OnPointerDown, event);
    if (!event.pressedObject) event.pressedObject = FindReceiver<PointerClickHandler>(event.hit);
    event.draggedObject = FindReceiver<DragHandler>(event.hit);
    if (event.draggedObject) CallHandlers(event.draggedObject, &PressForDragHandler::OnPressForDrag, event);
}

// An object can be dragged by only one finger at a time.
bool IsDraggedByAnotherFinger(const PointerEvent& event) {
    return std::ranges::any_of(pointers, [&event](const auto& pointer) {
        const PointerEvent& other = pointer.second;
        return other.finger != event.finger && other.isDragging && other.draggedObject == event.draggedObject;
    });
}

// Turns the press into a drag if the finger has moved far enough. Returns false if no drag has begun.
bool TryBeginDrag(PointerEvent& event) {
    const float distance = glm::distance(event.position, event.pressPosition);
    if (event.useDragThreshold && distance < PointerSystem::DragThreshold()) return false;
    if (IsDraggedByAnotherFinger(event)) {
        event.draggedObject = nullptr;
        event.mayClick = false;
        return false;
    }

    event.isDragging = true;
    CallHandlers(event.draggedObject, &DragBeginHandler::OnDragBegin, event);
    return true;
}

void HandleMovement(PointerEvent& event) {
    if (!event.draggedObject) return;
    if (!event.isDragging && !TryBeginDrag(event)) return;

    // Dragging another object, such as the list around a button, ends the press without a click.
    if (event.pressedObject != event.draggedObject) {
        Ptr<SceneObject> pressedObject = std::exchange(event.pressedObject, nullptr);
        event.mayClick = false;
        CallHandlers(pressedObject, &PointerUpHandler::OnPointerUp, event);
    }
    CallHandlers(event.draggedObject, &DragHandler::OnDrag, event);
}

void HandleRelease(PointerEvent& event) {
    Ptr<SceneObject> pressedObject = std::exchange(event.pressedObject, nullptr);
    CallHandlers(pressedObject, &PointerUpHandler::OnPointerUp, event);

    // Some buttons shrink while pressed, and OnPointerUp restores their size. Repeat the hit test, so that a
    // release near the edge still counts as a click.
    if (pressedObject && !event.isDragging) event.hit = PointerSystem::FrontmostAt(event.position);
    const bool isClick =
        pressedObject && event.mayClick && FindReceiver<PointerClickHandler>(event.hit) == pressedObject;
    if (isClick) CallHandlers(pressedObject, &PointerClickHandler::OnPointerClick, event);
    event.mayClick = false;

    if (event.isDragging) CallHandlers(event.draggedObject, &DragEndHandler::OnDragEnd, event);
    event.isDragging = false;
    event.draggedObject = nullptr;
    SetEnteredObject(event, nullptr);
}

void HandleTouch(const Touch& touch) {
    PointerEvent& event = pointers[touch.finger];
    event.finger = touch.finger;
    event.position = touch.position;
    event.delta = touch.delta;
    event.hit = PointerSystem::FrontmostAt(touch.position);
    if (touch.phase == Touch::Phase::Began) {
        HandlePress(event);
        return;
    }

    SetEnteredObject(event, event.hit);
    if (touch.delta != glm::vec2(0)) HandleMovement(event);
    if (touch.phase == Touch::Phase::Ended) {
        HandleRelease(event);
        pointers.erase(touch.finger);
    }
}

}  // namespace

void PointerSystem::AddRaycaster(int order, Raycaster raycaster) { raycasters[order] = std::move(raycaster); }

std::vector<Ptr<SceneObject>> PointerSystem::ObjectsAt(glm::vec2 point) {
    std::vector<Ptr<SceneObject>> hits;
    for (const auto& [order, raycaster] : raycasters) raycaster(point, hits);
    return hits;
}

Ptr<SceneObject> PointerSystem::FrontmostAt(glm::vec2 point) {
    auto hits = ObjectsAt(point);
    return hits.empty() ? nullptr : hits.front();
}

const Ptr<SceneObject>& PointerSystem::Selected() { return selectedObject; }

void PointerSystem::Select(const Ptr<SceneObject>& object) {
    if (selectedObject == object) return;
    const Ptr<SceneObject> previous = std::exchange(selectedObject, object);
    for (DeselectHandler* handler : HandlersOf<DeselectHandler>(previous)) handler->OnDeselect();
    for (SelectHandler* handler : HandlersOf<SelectHandler>(object)) handler->OnSelect();
}

bool PointerSystem::IsOverElement(int finger) {
    auto found = pointers.find(finger);
    return found != pointers.end() && found->second.enteredObject;
}

void PointerSystem::RunFrame() {
    for (const Touch& touch : std::vector(Input::Touches()))
        RunCatchingErrors("a pointer event", [&] { HandleTouch(touch); });

    for (const Input::WheelTurn& turn : Input::WheelTurns()) {
        PointerEvent event;
        event.position = turn.position;
        event.wheel = turn.amount;
        event.hit = FrontmostAt(turn.position);
        RunCatchingErrors("a wheel event", [&] { SendEvent(event.hit, &WheelHandler::OnWheel, event); });
    }
}

void PointerSystem::Clear() {
    pointers.clear();
    selectedObject = nullptr;
}

}  // namespace engine
