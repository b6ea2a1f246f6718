#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Register.h"
#include "engine/ui/Canvas.h"

namespace engine {

float Slider::Fitted(float value) const {
    value = std::clamp(value, std::min(MinValue, MaxValue), std::max(MinValue, MaxValue));
    return WholeNumbers ? std::round(value) : value;
}

float Slider::Share() const {
    return MinValue == MaxValue ? 0 : std::clamp((Value - MinValue) / (MaxValue - MinValue), 0.0f, 1.0f);
}

void Slider::SetSilently(float value) {
    Value = Fitted(value);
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
    bool horizontal = Direction == Way::LeftToRight || Direction == Way::RightToLeft;
    bool reverse = Direction == Way::RightToLeft || Direction == Way::TopToBottom;
    int axis = horizontal ? 0 : 1;
    float share = Share();
    if (Fill) {
        glm::vec2 min(0), max(1);
        (reverse ? min : max)[axis] = reverse ? 1 - share : share;
        Fill->transform.SetAnchors(min, max);
    }
    if (Handle) {
        glm::vec2 min = Handle->transform.AnchorMin(), max = Handle->transform.AnchorMax();
        min[axis] = max[axis] = reverse ? 1 - share : share;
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
    Ptr<SceneObject> way = part ? part->Parent() : Object();
    if (!way) return;
    auto local = Canvas::ScreenToRect(way, screenPoint);
    if (!local) return;
    bool horizontal = Direction == Way::LeftToRight || Direction == Way::RightToLeft;
    int axis = horizontal ? 0 : 1;
    float length = way->transform.Size()[axis];
    if (length <= 0) return;
    float share = std::clamp(((*local)[axis] - way->transform.RectMin()[axis]) / length, 0.0f, 1.0f);
    if (Direction == Way::RightToLeft || Direction == Way::TopToBottom) share = 1 - share;
    Set(MinValue + share * (MaxValue - MinValue));
}

REGISTER_COMPONENT(Slider)

}  // namespace engine
