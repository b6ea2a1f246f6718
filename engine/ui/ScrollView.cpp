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

constexpr double flickTime = 0.1;  // seconds over which the speed of the finger is taken

// Beyond an end the content follows the finger less and less.
float Rubber(float overshoot, float size) {
    return (1 - 1 / (std::abs(overshoot) * 0.55f / size + 1)) * size * (overshoot < 0 ? -1.0f : 1.0f);
}

}  // namespace

void Scrollbar::Show(float position, float share) {
    shownShare = std::clamp(share, 0.05f, 1.0f);
    if (!Handle) return;
    Handle->SetActive(shownShare < 1);  // where all is seen there is nothing to show
    if (auto way = Get<Graphic>()) way->SetEnabled(shownShare < 1);
    int axis = Vertical ? 1 : 0;
    glm::vec2 min(0), max(1);
    min[axis] = std::clamp(position, 0.0f, 1.0f) * (1 - shownShare);
    max[axis] = min[axis] + shownShare;
    Handle->transform.SetAnchors(min, max);
}

void Scrollbar::OnPointerDown(PointerEvent& event) { Follow(event.position); }
void Scrollbar::OnDrag(PointerEvent& event) { Follow(event.position); }

void Scrollbar::Follow(glm::vec2 screenPoint) {
    Ptr<SceneObject> way = Handle ? Handle->Parent() : Object();
    auto local = Canvas::ScreenToRect(way, screenPoint);
    if (!view || !local || shownShare >= 1) return;
    int axis = Vertical ? 1 : 0;
    float share =
        ((*local)[axis] - way->transform.RectMin()[axis]) / std::max(1.0f, way->transform.Size()[axis]);
    float position = std::clamp((share - shownShare / 2) / (1 - shownShare), 0.0f, 1.0f);
    view->StopMovement();
    Vertical ? view->SetVerticalPosition(position) : view->SetHorizontalPosition(position);
}

void ScrollView::OnCreated() {
    for (const auto& bar : {HorizontalScrollbar, VerticalScrollbar})
        if (bar) bar->view = Ptr<ScrollView>(this);
}

void ScrollView::OnDisabled() {
    dragging = false;
    velocity = glm::vec2(0);
}

ScrollView::Box ScrollView::ViewBox() const {
    const Transform& view = View()->transform;
    return {view.RectMin(), view.RectMax()};
}

ScrollView::Box ScrollView::ContentBox() const {
    const Transform& content = Content->transform;
    glm::vec2 place = content.LocalPosition(), scale = content.LocalScale();
    return {place + content.RectMin() * scale, place + content.RectMax() * scale};
}

glm::vec2 ScrollView::Overshoot(glm::vec2 delta) const {
    glm::vec2 offset(0);
    if (Movement == Ends::Free) return offset;
    Box view = ViewBox(), content = ContentBox();
    for (int axis = 0; axis < 2; ++axis) {
        if (!(axis == 0 ? Horizontal : Vertical)) continue;
        float low = view.min[axis] - (content.min[axis] + delta[axis]);
        float high = view.max[axis] - (content.max[axis] + delta[axis]);
        // Content smaller than the view rests at its start: left, and top.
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
    trace.clear();
    Trace(event.position);
}

void ScrollView::Trace(glm::vec2 screenPoint) {
    if (auto local = Canvas::ScreenToRect(View(), screenPoint))
        trace.push_back({Time::UnscaledNow(), *local});
    ForgetOldPlaces();
}

// The first place that stays is the one where the finger was when the time began that counts.
void ScrollView::ForgetOldPlaces() {
    while (trace.size() > 1 && trace[1].time <= Time::UnscaledNow() - flickTime) trace.erase(trace.begin());
}

glm::vec2 ScrollView::FingerSpeed() {
    ForgetOldPlaces();
    if (trace.empty()) return glm::vec2(0);
    const double time =
        std::clamp<double>(Time::UnscaledNow() - trace.front().time, Time::UnscaledDelta(), flickTime);
    const glm::vec2 way = trace.back().place - trace.front().place;
    return time > 0 ? glm::vec2(Horizontal ? way.x : 0, Vertical ? way.y : 0) / static_cast<float>(time)
                    : glm::vec2(0);
}

void ScrollView::OnDragBegin(PointerEvent& event) {
    auto local = Canvas::ScreenToRect(View(), event.position);
    if (!local || !Content) return;
    dragStart = *local;
    contentStart = Content->transform.AnchoredPosition();
    dragging = true;
}

void ScrollView::OnDrag(PointerEvent& event) {
    auto local = Canvas::ScreenToRect(View(), event.position);
    if (!dragging || !local) return;
    Trace(event.position);
    glm::vec2 position = contentStart + *local - dragStart;
    glm::vec2 offset = Overshoot(position - Content->transform.AnchoredPosition());
    position += offset;
    if (Movement == Ends::Elastic) {
        glm::vec2 size = glm::max(View()->transform.Size(), glm::vec2(1));
        for (int axis = 0; axis < 2; ++axis)
            if (offset[axis] != 0) position[axis] -= Rubber(offset[axis], size[axis]);
    }
    MoveContent(position);
}

void ScrollView::OnDragEnd(PointerEvent&) {
    if (std::exchange(dragging, false) && Inertia) velocity = FingerSpeed();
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
    if (!dragging && delta > 0 && (offset != glm::vec2(0) || velocity != glm::vec2(0))) {
        glm::vec2 position = Content->transform.AnchoredPosition();
        for (int axis = 0; axis < 2; ++axis) {
            if (Movement == Ends::Elastic && offset[axis] != 0) {
                float share = 1 - std::exp(-2.3f * delta / std::max(0.001f, Elasticity));
                position[axis] += std::abs(offset[axis]) < 0.5f ? offset[axis] : offset[axis] * share;
                velocity[axis] = 0;
            } else if (Inertia) {
                velocity[axis] *= std::pow(DecelerationRate, delta);
                if (std::abs(velocity[axis]) < 1) velocity[axis] = 0;
                position[axis] += velocity[axis] * delta;
            } else {
                velocity[axis] = 0;
            }
        }
        if (Movement == Ends::Clamped)
            position += Overshoot(position - Content->transform.AnchoredPosition());
        MoveContent(position);
    }
    glm::vec2 now = Content->transform.AnchoredPosition();
    Box view = ViewBox(), content = ContentBox();
    bool moved = now != lastPosition;
    if (moved || view.min != lastView.min || view.max != lastView.max || content.min != lastContent.min ||
        content.max != lastContent.max) {
        lastPosition = now;
        lastView = view;
        lastContent = content;
        ShowScrollbars();
        OnValueChanged(NormalizedPosition());
    }
}

void ScrollView::ShowScrollbars() {
    glm::vec2 position = NormalizedPosition();
    glm::vec2 seen =
        (lastView.max - lastView.min) / glm::max(lastContent.max - lastContent.min, glm::vec2(1));
    if (HorizontalScrollbar) HorizontalScrollbar->Show(position.x, seen.x);
    if (VerticalScrollbar) VerticalScrollbar->Show(position.y, seen.y);
}

REGISTER_COMPONENT(Scrollbar)
REGISTER_COMPONENT(ScrollView)

}  // namespace engine
