#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Register.h"
#include "engine/ui/Canvas.h"

namespace engine {

float Slider::Clamped(float value) const {
    value = std::clamp(value, std::min(MinValue, MaxValue), std::max(MinValue, MaxValue));
    return WholeNumbers ? std::round(value) : value;
}

float Slider::NormalizedValue() const {
    return MinValue == MaxValue ? 0 : std::clamp((Value - MinValue) / (MaxValue - MinValue), 0.0f, 1.0f);
}

void Slider::SetSilently(float value) {
    Value = Clamped(value);
    ShowValue();
}

void Slider::Set(float value) {
    float before = Value;
    SetSilently(value);
    if (Value != before) OnValueChanged(Value);
}

void Slider::SetRange(float min, float max) {
    MinValue = min;
    MaxValue = max;
    Set(Value);
}

void Slider::ShowValue() {
    bool horizontal = Direction == FillDirection::LeftToRight || Direction == FillDirection::RightToLeft;
    bool isReversed = Direction == FillDirection::RightToLeft || Direction == FillDirection::TopToBottom;
    int axis = horizontal ? 0 : 1;
    float fraction = NormalizedValue();
    if (Fill) {
        glm::vec2 min(0), max(1);
        (isReversed ? min : max)[axis] = isReversed ? 1 - fraction : fraction;
        Fill->transform.SetAnchors(min, max);
    }
    if (Handle) {
        glm::vec2 min = Handle->transform.AnchorMin(), max = Handle->transform.AnchorMax();
        min[axis] = max[axis] = isReversed ? 1 - fraction : fraction;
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
    Follow(event.position);
}

void Slider::OnDrag(PointerEvent& event) { Follow(event.position); }

void Slider::Follow(glm::vec2 screenPoint) {
    if (!IsActiveAndEnabled() || !IsInteractable()) return;
    Ptr<SceneObject> part = Handle ? Handle : Fill;
    Ptr<SceneObject> track = part ? part->Parent() : Object();
    if (!track) return;
    auto local = Canvas::ScreenToRect(track, screenPoint);
    if (!local) return;
    bool horizontal = Direction == FillDirection::LeftToRight || Direction == FillDirection::RightToLeft;
    int axis = horizontal ? 0 : 1;
    float length = track->transform.Size()[axis];
    if (length <= 0) return;
    float fraction = std::clamp(((*local)[axis] - track->transform.RectMin()[axis]) / length, 0.0f, 1.0f);
    if (Direction == FillDirection::RightToLeft || Direction == FillDirection::TopToBottom)
        fraction = 1 - fraction;
    Set(MinValue + fraction * (MaxValue - MinValue));
}

REGISTER_COMPONENT(Slider)

}  // namespace engine
