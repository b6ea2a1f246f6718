/*
 * Turns pointer positions into a value, and the value into anchors of the fill and the handle.
 * Presses and drags reach SetFromPointer, which maps the screen point to a fraction of the track
 * and calls Set. Set lets SetSilently limit, store and show the value, then raises the event if
 * the value changed. OnEnabled and OnFieldsChanged refresh the display without an event.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Register.h"
#include "engine/ui/Canvas.h"

namespace engine {

int Slider::Axis() const {
    return Direction == FillDirection::LeftToRight || Direction == FillDirection::RightToLeft ? 0 : 1;
}

bool Slider::IsReversed() const {
    return Direction == FillDirection::RightToLeft || Direction == FillDirection::TopToBottom;
}

float Slider::NearestAllowed(float value) const {
    // The bounds are sorted because MinValue may be the larger one, and std::clamp requires its
    // lower bound first.
    value = std::clamp(value, std::min(MinValue, MaxValue), std::max(MinValue, MaxValue));
    return WholeNumbers ? std::round(value) : value;
}

float Slider::NormalizedValue() const {
    // Equal bounds would divide by zero. Descending ranges work too: 4 in a range from 10 to 0
    // gives -6 / -10 = 0.6.
    return MinValue == MaxValue ? 0 : std::clamp((Value - MinValue) / (MaxValue - MinValue), 0.0f, 1.0f);
}

void Slider::SetSilently(float value) {
    Value = NearestAllowed(value);
    ShowValue();
}

void Slider::Set(float value) {
    const float previous = Value;
    SetSilently(value);
    // Compares the limited value, so dragging on beyond the end of the track raises no further
    // events.
    if (Value != previous) OnValueChanged(Value);
}

void Slider::SetRange(float min, float max) {
    MinValue = min;
    MaxValue = max;
    Set(Value);
}

void Slider::ShowValue() {
    const int axis = Axis();
    // Position of the value on the track, from 0 (left or bottom) to 1 (right or top).
    const float position = IsReversed() ? 1 - NormalizedValue() : NormalizedValue();
    if (Fill) {
        // The fill spans the track except on the value's axis. A value of 0.25 from right to left
        // has position 0.75, so the fill covers 0.75 to 1.
        glm::vec2 min(0), max(1);
        if (IsReversed())
            min[axis] = position;
        else
            max[axis] = position;
        Fill->transform.SetAnchors(min, max);
    }
    if (Handle) {
        glm::vec2 min = Handle->transform.AnchorMin(), max = Handle->transform.AnchorMax();
        min[axis] = position;
        max[axis] = position;
        Handle->transform.SetAnchors(min, max);
    }
}

void Slider::OnEnabled() {
    Selectable::OnEnabled();
    SetSilently(Value);
}

void Slider::OnFieldsChanged() {
    Selectable::OnFieldsChanged();
    ShowValue();
}

void Slider::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    SetFromPointer(event.position);
}

void Slider::OnDrag(PointerEvent& event) { SetFromPointer(event.position); }

void Slider::SetFromPointer(glm::vec2 screenPoint) {
    if (!IsActiveAndEnabled() || !IsInteractable()) return;

    const Ptr<SceneObject> movingPart = Handle ? Handle : Fill;
    // The fraction is measured on the parent of the moving part, since the anchors set in
    // ShowValue are relative to that parent.
    const Ptr<SceneObject> track = movingPart ? movingPart->Parent() : Object();
    if (!track) return;
    const std::optional<glm::vec2> point = Canvas::ScreenToRect(track, screenPoint);
    const int axis = Axis();
    const float length = track->transform.Size()[axis];
    if (!point || length <= 0) return;

    float fraction = std::clamp(((*point)[axis] - track->transform.RectMin()[axis]) / length, 0.0f, 1.0f);
    if (IsReversed()) fraction = 1 - fraction;
    Set(MinValue + fraction * (MaxValue - MinValue));
}

REGISTER_COMPONENT(Slider)

}  // namespace engine
