#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace engine {
namespace {

constexpr double velocityWindow = 0.1;  // seconds over which the finger's speed is measured

// Returns how far the content moves if a finger drags it past its edge by `overshoot`. The resistance
// increases with the distance.
float RubberBand(float overshoot, float size) {
    return (1 - 1 / (std::abs(overshoot) * 0.55f / size + 1)) * size * (overshoot < 0 ? -1.0f : 1.0f);
}

}  // namespace

void Scrollbar::Show(float position, float fraction) {
    visibleFraction = std::clamp(fraction, 0.05f, 1.0f);
    if (!Handle) return;
    Handle->SetActive(visibleFraction < 1);  // the scroll bar is hidden if all of the content is visible
    if (auto track = Get<Graphic>()) track->SetEnabled(visibleFraction < 1);
    int axis = Vertical ? 1 : 0;
    glm::vec2 min(0), max(1);
    min[axis] = std::clamp(position, 0.0f, 1.0f) * (1 - visibleFraction);
    max[axis] = min[axis] + visibleFraction;
    Handle->transform.SetAnchors(min, max);
}

void Scrollbar::OnPointerDown(PointerEvent& event) { Follow(event.position); }
void Scrollbar::OnDrag(PointerEvent& event) { Follow(event.position); }

void Scrollbar::Follow(glm::vec2 screenPoint) {
    Ptr<SceneObject> track = Handle ? Handle->Parent() : Object();
    auto local = Canvas::ScreenToRect(track, screenPoint);
    if (!view || !local || visibleFraction >= 1) return;
    int axis = Vertical ? 1 : 0;
    float fraction =
        ((*local)[axis] - track->transform.RectMin()[axis]) / std::max(1.0f, track->transform.Size()[axis]);
    float position = std::clamp((fraction - visibleFraction / 2) / (1 - visibleFraction), 0.0f, 1.0f);
    view->StopMovement();
    Vertical ? view->SetVerticalPosition(position) : view->SetHorizontalPosition(position);
}

void ScrollView::OnCreated() {
    for (const auto& bar : {HorizontalScrollbar, VerticalScrollbar})
        if (bar) bar->view = Ptr<ScrollView>(this);
}

void ScrollView::OnDisabled() {
    isDragging = false;
    velocity = glm::vec2(0);
}

ScrollView::Box ScrollView::ViewBox() const {
    const Transform& view = View()->transform;
    return {view.RectMin(), view.RectMax()};
}

ScrollView::Box ScrollView::ContentBox() const {
    const Transform& content = Content->transform;
    glm::vec2 position = content.LocalPosition(), scale = content.LocalScale();
    return {position + content.RectMin() * scale, position + content.RectMax() * scale};
}

glm::vec2 ScrollView::Overshoot(glm::vec2 delta) const {
    glm::vec2 offset(0);
    if (Movement == Overscroll::Free) return offset;
    Box view = ViewBox(), content = ContentBox();
    for (int axis = 0; axis < 2; ++axis) {
        if (!(axis == 0 ? Horizontal : Vertical)) continue;
        float low = view.min[axis] - (content.min[axis] + delta[axis]);
        float high = view.max[axis] - (content.max[axis] + delta[axis]);
        // Content that is smaller than the view is aligned to the upper left corner.
        if (axis == 0)
            offset.x = low < -0.001f ? low : high > 0.001f ? std::min(high, low) : 0;
        else
            offset.y = high > 0.001f ? high : low < -0.001f ? std::max(low, high) : 0;
    }
    return offset;
}

void ScrollView::MoveContent(glm::vec2 position) {
    glm::vec2 before = Content->transform.AnchoredPosition();
    if (!Horizontal) position.x = before.x;
    if (!Vertical) position.y = before.y;
    if (position != before) Content->transform.SetAnchoredPosition(position);
}

glm::vec2 ScrollView::NormalizedPosition() const {
    Box view = ViewBox(), content = ContentBox();
    glm::vec2 position(0);
    for (int axis = 0; axis < 2; ++axis) {
        float hidden = (content.max[axis] - content.min[axis]) - (view.max[axis] - view.min[axis]);
        if (hidden <= 0.01f)
            position[axis] = axis == 1 ? 1 : 0;
        else
            position[axis] = (view.min[axis] - content.min[axis]) / hidden;
    }
    return position;
}

void ScrollView::SetHorizontalPosition(float position) {
    Box view = ViewBox(), content = ContentBox();
    float hidden = std::max(0.0f, (content.max.x - content.min.x) - (view.max.x - view.min.x));
    float shift = view.min.x - position * hidden - content.min.x;
    Content->transform.SetAnchoredPosition(Content->transform.AnchoredPosition() + glm::vec2(shift, 0));
    velocity.x = 0;
}

void ScrollView::SetVerticalPosition(float position) {
    Box view = ViewBox(), content = ContentBox();
    float hidden = (content.max.y - content.min.y) - (view.max.y - view.min.y);
    float shift = hidden > 0 ? view.min.y - position * hidden - content.min.y : view.max.y - content.max.y;
    Content->transform.SetAnchoredPosition(Content->transform.AnchoredPosition() + glm::vec2(0, shift));
    velocity.y = 0;
}

void ScrollView::OnPressForDrag(PointerEvent& event) {
    velocity = glm::vec2(0);
    fingerSamples.clear();
    AddFingerSample(event.position);
}

void ScrollView::AddFingerSample(glm::vec2 screenPoint) {
    if (auto local = Canvas::ScreenToRect(View(), screenPoint))
        fingerSamples.push_back({Time::UnscaledNow(), *local});
    DropOldSamples();
}

// Removes the samples that are older than velocityWindow, but keeps the latest of them as the start of the
// measurement.
void ScrollView::DropOldSamples() {
    while (fingerSamples.size() > 1 && fingerSamples[1].time <= Time::UnscaledNow() - velocityWindow)
        fingerSamples.erase(fingerSamples.begin());
}

glm::vec2 ScrollView::FingerVelocity() {
    DropOldSamples();
    if (fingerSamples.empty()) return glm::vec2(0);
    const double time = std::clamp<double>(Time::UnscaledNow() - fingerSamples.front().time,
                                           Time::UnscaledDelta(), velocityWindow);
    const glm::vec2 movement = fingerSamples.back().position - fingerSamples.front().position;
    return time > 0
               ? glm::vec2(Horizontal ? movement.x : 0, Vertical ? movement.y : 0) / static_cast<float>(time)
               : glm::vec2(0);
}

void ScrollView::OnDragBegin(PointerEvent& event) {
    auto local = Canvas::ScreenToRect(View(), event.position);
    if (!local || !Content) return;
    dragStart = *local;
    contentStart = Content->transform.AnchoredPosition();
    isDragging = true;
}

void ScrollView::OnDrag(PointerEvent& event) {
    auto local = Canvas::ScreenToRect(View(), event.position);
    if (!isDragging || !local) return;
    AddFingerSample(event.position);
    glm::vec2 position = contentStart + *local - dragStart;
    glm::vec2 offset = Overshoot(position - Content->transform.AnchoredPosition());
    position += offset;
    if (Movement == Overscroll::Elastic) {
        glm::vec2 size = glm::max(View()->transform.Size(), glm::vec2(1));
        for (int axis = 0; axis < 2; ++axis)
            if (offset[axis] != 0) position[axis] -= RubberBand(offset[axis], size[axis]);
    }
    MoveContent(position);
}

void ScrollView::OnDragEnd(PointerEvent&) {
    if (std::exchange(isDragging, false) && Inertia) velocity = FingerVelocity();
}

void ScrollView::OnWheel(PointerEvent& event) {
    if (!Content) return;
    glm::vec2 step = glm::vec2(event.wheel.x, -event.wheel.y) * WheelStep;
    if (!Vertical) step.x = step.x != 0 ? step.x : step.y;
    glm::vec2 position = Content->transform.AnchoredPosition() + step;
    MoveContent(position + Overshoot(step));
}

void ScrollView::OnLateFrame() {
    if (!Content) return;
    float delta = Time::UnscaledDelta();
    glm::vec2 offset = Overshoot(glm::vec2(0));
    if (!isDragging && delta > 0 && (offset != glm::vec2(0) || velocity != glm::vec2(0))) {
        glm::vec2 position = Content->transform.AnchoredPosition();
        for (int axis = 0; axis < 2; ++axis) {
            if (Movement == Overscroll::Elastic && offset[axis] != 0) {
                float fraction = 1 - std::exp(-2.3f * delta / std::max(0.001f, Elasticity));
                position[axis] += std::abs(offset[axis]) < 0.5f ? offset[axis] : offset[axis] * fraction;
                velocity[axis] = 0;
            } else if (Inertia) {
                velocity[axis] *= std::pow(DecelerationRate, delta);
                if (std::abs(velocity[axis]) < 1) velocity[axis] = 0;
                position[axis] += velocity[axis] * delta;
            } else {
                velocity[axis] = 0;
            }
        }
        if (Movement == Overscroll::Clamped)
            position += Overshoot(position - Content->transform.AnchoredPosition());
        MoveContent(position);
    }
    glm::vec2 now = Content->transform.AnchoredPosition();
    Box view = ViewBox(), content = ContentBox();
    bool hasMoved = now != lastPosition;
    if (hasMoved || view.min != lastViewBox.min || view.max != lastViewBox.max ||
        content.min != lastContentBox.min || content.max != lastContentBox.max) {
        lastPosition = now;
        lastViewBox = view;
        lastContentBox = content;
        ShowScrollbars();
        OnValueChanged(NormalizedPosition());
    }
}

void ScrollView::ShowScrollbars() {
    glm::vec2 position = NormalizedPosition();
    glm::vec2 visibleFraction =
        (lastViewBox.max - lastViewBox.min) / glm::max(lastContentBox.max - lastContentBox.min, glm::vec2(1));
    if (HorizontalScrollbar) HorizontalScrollbar->Show(position.x, visibleFraction.x);
    if (VerticalScrollbar) VerticalScrollbar->Show(position.y, visibleFraction.y);
}

REGISTER_COMPONENT(Scrollbar)
REGISTER_COMPONENT(ScrollView)

}  // namespace engine
