/*
 * Follows a press through Type: touching the cell makes it Pressed, holding it longer than
 * CheckTime makes it LongPress, and the handler that uses the press sets it back to None, so one
 * press can't trigger both actions. The lock against a second finger is shared by all cells, so
 * the cell that takes it has to give it back.
 */
#include "game/ui/lists/GridItemTouch.h"

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/UISoundType.h"
#include "game/ui/lists/CustomScroll.h"
#include "game/ui/widgets/ButtonCaller.h"

namespace game {

void GridItemTouch::SetUp(engine::Action<> tap, engine::Action<> longPress) {
    Type = EventType::None;
    onTap = std::move(tap);
    onLongPress = std::move(longPress);
}

void GridItemTouch::OnPointerDown(engine::PointerEvent&) {
    if (!CanLongTouchForMultiTap) return;
    CanLongTouchForMultiTap = false;
    isHeld = true;
    Type = EventType::Pressed;
    StartTime = engine::Time::Now();
}

void GridItemTouch::OnPointerUp(engine::PointerEvent& event) {
    CanLongTouchForMultiTap = true;
    isHeld = false;
    // Cancels the tap after a drag. A zero start position means that CustomScroll has no gesture
    // on record, so there is no distance to measure.
    if (CustomScroll::TouchStartPos != glm::vec2(0) && !CustomScroll::IsWithinTap(event.position))
        Type = EventType::None;
}

// Releases the cell, because OnPointerUp isn't called if a pressed cell is deactivated.
void GridItemTouch::OnDisabled() {
    // Only the pressed cell may free the lock; otherwise disabling some other cell would allow a
    // second press.
    if (isHeld) CanLongTouchForMultiTap = true;
    isHeld = false;
    Type = EventType::None;
}

// Detects long presses. Each takes effect one frame after it has been detected.
void GridItemTouch::OnFrame() {
    if (!onLongPress) return;
    if (Type == EventType::Pressed && engine::Time::Now() - StartTime > CustomScroll::CheckTime) {
        Type = EventType::LongPress;
    } else if (Type == EventType::LongPress) {
        Type = EventType::None;
        // Type is already None here, so a long press that meets a busy guard is dropped, not
        // delayed.
        if (ButtonCaller::IsRepeatedGuradBusy) return;
        ButtonCaller::RepeatedGurad();
        onLongPress();
    }
}

void GridItemTouch::OnPointerClick(engine::PointerEvent&) {
    if (!IconButton->IsEnabled() || Type != EventType::Pressed) return;
    Type = EventType::None;
    if (!onTap || MaskImage->IsActiveAndEnabled()) return;
    UISoundTypeExtensions::Play(UISoundType::Tap);
    onTap();
}

void GridItemTouch::SetActiveSelectFrame(bool isState, int selectedNum) {
    const bool isNumbered = selectedNum > 0;
    SelectFrameObjectSquad->SetActive(isState && !isNumbered);
    SelectFrameObjectRoster->SetActive(isState && isNumbered);
    if (isState && isNumbered) RosterSelectNumText->SetText(std::to_string(selectedNum));
}

void GridItemTouch::SetIconPossibleTouch(bool isState) {
    ColorReflector->SetEnabled(isState);
    MaskImage->SetEnabled(!isState);
}

REGISTER_COMPONENT(GridItemTouch)

}  // namespace game
