#include "engine/ui/Pointer.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <map>

#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"

namespace engine {
namespace {

std::map<int, PointerSystem::Raycaster> raycasters;
std::map<int, PointerEvent> pointers;  // keyed by Touch::finger
Ptr<SceneObject> selectedObject;

// Sends OnPointerExit to the objects that the pointer has left, then OnPointerEnter to those that it has
// entered. Children receive each event before their parents.
void UpdateEntered(PointerEvent& event, const Ptr<SceneObject>& target) {
    // A reference to a destroyed object is equal to null, but it must still be replaced.
    const Ptr<SceneObject> previous = event.enteredObject;
    const bool isPreviousDestroyed = !previous && previous.Raw();
    if (previous == target && !isPreviousDestroyed) return;

    auto contains = [](const Ptr<SceneObject>& ancestor, const Ptr<SceneObject>& object) {
        return object && object->IsUnder(ancestor.Raw());
    };
    for (Ptr<SceneObject> object = previous; object && !contains(object, target); object = object->Parent())
        Execute(object, &PointerExitHandler::OnPointerExit, event);
    event.enteredObject = target;

    // Collects the objects before calling any handler, because handlers may move objects in the tree.
    std::vector<Ptr<SceneObject>> enteredObjects;
    for (Ptr<SceneObject> object = target; object && !contains(object, previous); object = object->Parent())
        enteredObjects.push_back(object);
    for (const auto& object : enteredObjects) Execute(object, &PointerEnterHandler::OnPointerEnter, event);
}

void Press(PointerEvent& event) {
    event.mayClick = true;
    event.isDragging = false;
    event.useDragThreshold = true;
    event.pressPosition = event.position;
    event.pressHit = event.hit;
    event.pressTime = Time::UnscaledNow();
    UpdateEntered(event, event.hit);

    // A press outside the selected element deselects it.
    if (selectedObject && FindUpwards<SelectHandler>(event.hit) != selectedObject)
        PointerSystem::Select(nullptr);

    event.pressedObject = ExecuteUpwards(event.hit, &PointerDownHandler::OnPointerDown, event);
    if (!event.pressedObject) event.pressedObject = FindUpwards<PointerClickHandler>(event.hit);
    event.draggedObject = FindUpwards<DragHandler>(event.hit);
    if (event.draggedObject) Execute(event.draggedObject, &PressForDragHandler::OnPressForDrag, event);
}

// An object can be dragged by only one finger at a time.
bool IsDraggedByAnother(const PointerEvent& event) {
    return std::ranges::any_of(pointers, [&event](const auto& pointer) {
        const PointerEvent& other = pointer.second;
        return other.finger != event.finger && other.isDragging && other.draggedObject == event.draggedObject;
    });
}

// Turns the press into a drag if the finger has moved far enough. Returns false if no drag has begun.
bool TryBeginDrag(PointerEvent& event) {
    const float distance = glm::distance(event.position, event.pressPosition);
    if (event.useDragThreshold && distance < PointerSystem::DragThreshold()) return false;
    if (IsDraggedByAnother(event)) {
        event.draggedObject = nullptr;
        event.mayClick = false;
        return false;
    }

    event.isDragging = true;
    Execute(event.draggedObject, &DragBeginHandler::OnDragBegin, event);
    return true;
}

void Drag(PointerEvent& event) {
    if (!event.draggedObject) return;
    if (!event.isDragging && !TryBeginDrag(event)) return;

    if (event.pressedObject != event.draggedObject) {
        Ptr<SceneObject> pressedObject = std::exchange(event.pressedObject, nullptr);
        event.mayClick = false;
        Execute(pressedObject, &PointerUpHandler::OnPointerUp, event);
    }
    Execute(event.draggedObject, &DragHandler::OnDrag, event);
}

void Release(PointerEvent& event) {
    Ptr<SceneObject> pressedObject = std::exchange(event.pressedObject, nullptr);
    Execute(pressedObject, &PointerUpHandler::OnPointerUp, event);

    // Some buttons shrink while pressed, and OnPointerUp restores their size. Repeat the hit test, so that a
    // release near the edge still counts as a click.
    if (pressedObject && !event.isDragging) event.hit = PointerSystem::Hit(event.position);
    const bool isClick =
        pressedObject && event.mayClick && FindUpwards<PointerClickHandler>(event.hit) == pressedObject;
    if (isClick)
        Execute(pressedObject, &PointerClickHandler::OnPointerClick, event);
    else if (event.isDragging)
        ExecuteUpwards(event.hit, &DropHandler::OnDrop, event);
    event.mayClick = false;

    if (event.isDragging) Execute(event.draggedObject, &DragEndHandler::OnDragEnd, event);
    event.isDragging = false;
    event.draggedObject = nullptr;
    UpdateEntered(event, nullptr);
}

void Handle(const Touch& touch) {
    PointerEvent& event = pointers[touch.finger];
    event.finger = touch.finger;
    event.position = touch.position;
    event.delta = touch.delta;
    event.hit = PointerSystem::Hit(touch.position);
    if (touch.phase == Touch::Phase::Began) {
        Press(event);
        return;
    }

    UpdateEntered(event, event.hit);
    if (touch.delta != glm::vec2(0)) Drag(event);
    if (touch.phase == Touch::Phase::Ended) {
        Release(event);
        pointers.erase(touch.finger);
    }
}

}  // namespace

void PointerSystem::AddRaycaster(int order, Raycaster raycaster) { raycasters[order] = std::move(raycaster); }

std::vector<Ptr<SceneObject>> PointerSystem::HitAll(glm::vec2 point) {
    std::vector<Ptr<SceneObject>> hits;
    for (const auto& [order, raycaster] : raycasters) raycaster(point, hits);
    return hits;
}

Ptr<SceneObject> PointerSystem::Hit(glm::vec2 point) {
    auto hits = HitAll(point);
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
        RunCatchingErrors("a pointer event", [&] { Handle(touch); });

    for (const Input::WheelTurn& turn : Input::WheelTurns()) {
        PointerEvent event;
        event.position = turn.position;
        event.wheel = turn.amount;
        event.hit = Hit(turn.position);
        RunCatchingErrors("a wheel event", [&] { ExecuteUpwards(event.hit, &WheelHandler::OnWheel, event); });
    }
}

void PointerSystem::Clear() {
    pointers.clear();
    selectedObject = nullptr;
}

}  // namespace engine
