#include "game/ui/lists/CustomScroll.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace game {

bool CustomScroll::IsWithinTap(glm::vec2 screenPoint) {
    // On very large screens, a drag begins later. Until then, the gesture must still count as a tap.
    const float maxDistance = std::max(CheckDistance, engine::PointerSystem::DragThreshold());
    return std::abs(screenPoint.x - TouchStartPos.x) <= maxDistance &&
           std::abs(screenPoint.y - TouchStartPos.y) <= maxDistance;
}

// Starts a new gesture. Resets the state of the previous gesture, because OnDragEnd doesn't do so after a
// tap.
void CustomScroll::OnPressForDrag(engine::PointerEvent& event) {
    IsCheckLongTouchPrivate = IsLongTouchExternl;
    IsLongTouch = false;
    StartTime = engine::Time::Now();
    TouchStartPos = event.position;
    ScrollView::OnPressForDrag(event);
    FirstRaycastResult = engine::PointerSystem::Selected() ? event.hit : nullptr;
}

void CustomScroll::OnFrame() {
    if (IsCheckLongTouchPrivate && engine::Time::Now() - StartTime > CheckTime) IsLongTouch = true;
}

// Scrolls the list. As soon as the finger has moved too far for a tap, the gesture can't become a long press
// any more, and the pressed row is released.
void CustomScroll::OnDrag(engine::PointerEvent& event) {
    if (IsLongTouch) return;
    ScrollView::OnDrag(event);
    if (IsWithinTap(event.position)) return;
    IsCheckLongTouchPrivate = false;
    if (!FirstRaycastResult) return;
    NotifyEvent(event, NotifyEventType::DragOut);
    FirstRaycastResult = nullptr;
}

// Ends the gesture. If it was a tap, clicks the pressed row.
void CustomScroll::OnDragEnd(engine::PointerEvent& event) {
    IsCheckLongTouchPrivate = IsLongTouch = false;
    ScrollView::OnDragEnd(event);
    if (FirstRaycastResult && IsWithinTap(event.position)) NotifyEvent(event, NotifyEventType::Click);
    FirstRaycastResult = nullptr;
    TouchStartPos = glm::vec2(0);
}

void CustomScroll::NotifyEvent(const engine::PointerEvent& source, NotifyEventType type) {
    engine::PointerEvent event = source;
    event.hit = event.pressHit = FirstRaycastResult;
    event.mayClick = true;
    if (type == NotifyEventType::Click)
        engine::SendEvent(FirstRaycastResult, &engine::PointerClickHandler::OnPointerClick, event);
    else
        engine::SendEvent(FirstRaycastResult, &engine::PointerUpHandler::OnPointerUp, event);
}

REGISTER_COMPONENT(CustomScroll)

}  // namespace game
