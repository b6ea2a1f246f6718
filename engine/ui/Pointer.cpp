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
    if (event.enteredObject == target && (target || !event.enteredObject.Raw())) return;
    Ptr<SceneObject> before = event.enteredObject;
    auto contains = [](const Ptr<SceneObject>& object, const Ptr<SceneObject>& of) {
        return of && of->IsUnder(object.Raw());
    };
    for (Ptr<SceneObject> o = before; o && !contains(o, target); o = o->Parent())
        Execute(o, &PointerExitHandler::OnPointerExit, event);
    event.enteredObject = target;
    std::vector<Ptr<SceneObject>> enteredObjects;
    for (Ptr<SceneObject> o = target; o && !contains(o, before); o = o->Parent()) enteredObjects.push_back(o);
    for (const auto& o : enteredObjects) Execute(o, &PointerEnterHandler::OnPointerEnter, event);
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

void Drag(PointerEvent& event) {
    if (!event.draggedObject) return;
    if (!event.isDragging) {
        if (event.useDragThreshold &&
            glm::distance(event.position, event.pressPosition) < PointerSystem::DragThreshold())
            return;
        if (IsDraggedByAnother(event)) {
            event.draggedObject = nullptr;
            event.mayClick = false;
            return;
        }
        event.isDragging = true;
        Execute(event.draggedObject, &DragBeginHandler::OnDragBegin, event);
    }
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
    if (pressedObject && event.mayClick && FindUpwards<PointerClickHandler>(event.hit) == pressedObject)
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
    Ptr<SceneObject> before = std::exchange(selectedObject, object);
    for (DeselectHandler* handler : HandlersOf<DeselectHandler>(before)) handler->OnDeselect();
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
