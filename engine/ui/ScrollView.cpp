/*
 * Moves the content of a scroll view in response to drags, the wheel and scroll bars, and keeps
 * the bars in step with it. A press stops the content and starts a series of finger samples, a
 * drag places the content relative to where both were when it began, and the release turns the
 * samples into a velocity. OnLateFrame then lets the content glide or spring back, compares its
 * position and boxes with those last reported, and on a difference updates the bars and raises
 * OnValueChanged. The bars act through the view pointer that OnCreated gives them.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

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
    constexpr float initialRatio = 0.55f;  // ratio between the movements of the content and the finger
    // Approaches `size` but never reaches it. With a size of 200, an overshoot of 100 gives (1 - 1
    // / 1.275) * 200, about 43.
    const float distance = (1 - 1 / (std::abs(overshoot) * initialRatio / size + 1)) * size;
    return overshoot < 0 ? -distance : distance;
}

// Returns how far the content moves back towards its edge in this time. `elasticity` is the time in seconds
// until a tenth of the overshoot is left.
float SpringBack(float overshoot, float seconds, float elasticity) {
    constexpr float invisibleOvershoot = 0.5f;
    // The exponential never reaches the edge by itself, so the last half unit is covered in one
    // step.
    if (std::abs(overshoot) < invisibleOvershoot) return overshoot;
    constexpr float logarithmOfTen = 2.3f;
    return overshoot * (1 - std::exp(-logarithmOfTen * seconds / std::max(0.001f, elasticity)));
}

}  // namespace

void Scrollbar::ShowVisiblePart(float position, float fraction) {
    constexpr float minFraction = 0.05f;  // keeps the handle large enough to be touched
    visibleFraction = std::clamp(fraction, minFraction, 1.0f);
    if (!Handle) return;

    const bool isNeeded = visibleFraction < 1;
    Handle->SetActive(isNeeded);
    if (auto trackGraphic = Get<Graphic>()) trackGraphic->SetEnabled(isNeeded);

    glm::vec2 min(0), max(1);
    // The handle's start has only the rest of the track to move in: position 0.5 and fraction 0.2
    // give anchors from 0.4 to 0.6. Clamping keeps the handle on the track while the content is
    // past its edge.
    min[Axis()] = std::clamp(position, 0.0f, 1.0f) * (1 - visibleFraction);
    max[Axis()] = min[Axis()] + visibleFraction;
    Handle->transform.SetAnchors(min, max);
}

void Scrollbar::OnPointerDown(PointerEvent& event) {
    grabOffset = 0;
    const std::optional<float> pointer = PositionOnTrack(event.position);
    if (pointer && Handle) {
        const glm::vec2 middle = (Handle->transform.AnchorMin() + Handle->transform.AnchorMax()) / 2.0f;
        const float distance = *pointer - middle[Axis()];
        const bool isOnHandle = std::abs(distance) <= visibleFraction / 2;
        if (isOnHandle) grabOffset = distance;
    }
    // On the handle, grabOffset cancels the distance to its middle, so the press alone does not
    // shift it.
    ScrollToPointer(event.position);
}

void Scrollbar::OnDrag(PointerEvent& event) { ScrollToPointer(event.position); }

void Scrollbar::OnWheel(PointerEvent& event) {
    if (view) view->OnWheel(event);
}

std::optional<float> Scrollbar::PositionOnTrack(glm::vec2 screenPoint) const {
    // The handle's anchors are fractions of its parent, so the pointer must be measured against
    // the same rectangle.
    const Ptr<SceneObject> track = Handle ? Handle->Parent() : Object();
    const std::optional<glm::vec2> point = Canvas::ScreenToRect(track, screenPoint);
    if (!point) return std::nullopt;
    const float trackLength = std::max(1.0f, track->transform.Size()[Axis()]);
    return ((*point)[Axis()] - track->transform.RectMin()[Axis()]) / trackLength;
}

void Scrollbar::ScrollToPointer(glm::vec2 screenPoint) {
    const std::optional<float> pointer = PositionOnTrack(screenPoint);
    // A fraction of 1 leaves nothing to scroll and would cause a division by zero below.
    if (!view || !pointer || visibleFraction >= 1) return;

    // Reverses the calculation in ShowVisiblePart. Pointer 0.6, grabOffset 0.1 and fraction 0.2
    // give a start of 0.4 and a position of 0.4 / 0.8 = 0.5.
    const float handleStart = *pointer - grabOffset - visibleFraction / 2;
    const float position = std::clamp(handleStart / (1 - visibleFraction), 0.0f, 1.0f);

    view->StopMovement();
    if (Vertical)
        view->SetVerticalPosition(position);
    else
        view->SetHorizontalPosition(position);
}

void ScrollView::OnCreated() {
    for (const auto& bar : {HorizontalScrollbar, VerticalScrollbar})
        if (bar) bar->view = Ptr<ScrollView>(this);
}

void ScrollView::OnDisabled() {
    // CallHandlers skips disabled components, so OnDragEnd may not arrive. A drag left open would
    // keep OnLateFrame from calling Glide.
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
    // Rotation of the content is not taken into account.
    return {position + content.RectMin() * scale, position + content.RectMax() * scale};
}

glm::vec2 ScrollView::OvershootAfter(glm::vec2 movement) const {
    glm::vec2 overshoot(0);
    if (Movement == Overscroll::Free) return overshoot;

    // The distances from the corners of the content to those of the view. There is a gap at the left or lower
    // edge of the view if `toLowerLeft` is negative, and at the right or upper edge if `toUpperRight` is
    // positive.
    const Box view = ViewBox(), content = ContentBox();
    // Example for x: in a view from 0 to 100, content that would start at 20 gives toLowerLeft
    // -20, so it has to move back by -20.
    const glm::vec2 toLowerLeft = view.min - (content.min + movement);
    const glm::vec2 toUpperRight = view.max - (content.max + movement);
    constexpr float tolerance = 0.001f;

    // Content that is smaller than the view is aligned to the upper left corner.
    if (Horizontal && toLowerLeft.x < -tolerance)
        overshoot.x = toLowerLeft.x;
    else if (Horizontal && toUpperRight.x > tolerance)
        overshoot.x = std::min(toUpperRight.x, toLowerLeft.x);
    // The upper edge is tested first here, because short content belongs at the top. In a view
    // from 0 to 100, content from 70 to 110 gives max(-70, -10) = -10, which puts its top at 100.
    if (Vertical && toUpperRight.y > tolerance)
        overshoot.y = toUpperRight.y;
    else if (Vertical && toLowerLeft.y < -tolerance)
        overshoot.y = std::max(toLowerLeft.y, toUpperRight.y);
    return overshoot;
}

// Drags, the wheel and Glide pass through here, but SetPositionAlong writes the transform
// directly, so an override does not see its changes.
void ScrollView::MoveContent(glm::vec2 position) {
    const glm::vec2 previous = Content->transform.AnchoredPosition();
    if (!Horizontal) position.x = previous.x;
    if (!Vertical) position.y = previous.y;
    if (position != previous) Content->transform.SetAnchoredPosition(position);
}

glm::vec2 ScrollView::NormalizedPosition() const {
    const Box view = ViewBox(), content = ContentBox();
    // The length that does not fit into the view. Content from -50 to 250 in a view from 0 to 100
    // hides 200, so its position is 50 / 200 = 0.25. Past the edges the result lies outside 0 to
    // 1.
    const glm::vec2 hidden = (content.max - content.min) - (view.max - view.min);
    glm::vec2 position(0, 1);  // the upper left, where content that fits into the view is aligned
    for (int axis = 0; axis < 2; ++axis)
        if (hidden[axis] > 0.01f) position[axis] = (view.min[axis] - content.min[axis]) / hidden[axis];
    return position;
}

void ScrollView::SetHorizontalPosition(float position) { SetPositionAlong(0, position); }
void ScrollView::SetVerticalPosition(float position) { SetPositionAlong(1, position); }

void ScrollView::SetPositionAlong(int axis, float position) {
    const Box view = ViewBox(), content = ContentBox();
    const float hidden = (content.max[axis] - content.min[axis]) - (view.max[axis] - view.min[axis]);
    // Content that fits into the view is aligned to the upper left.
    float shift = axis == 0 ? view.min.x - content.min.x : view.max.y - content.max.y;
    // Solves the formula in NormalizedPosition for the content's lower edge: position 0.25 with
    // 200 hidden puts it 50 before the view's edge.
    if (hidden > 0) shift = view.min[axis] - position * hidden - content.min[axis];

    glm::vec2 anchoredPosition = Content->transform.AnchoredPosition();
    anchoredPosition[axis] += shift;
    Content->transform.SetAnchoredPosition(anchoredPosition);
    // Otherwise inertia would carry the content away from the new position. A drag in progress
    // still replaces it at the next movement, as OnDrag calculates from contentStart.
    velocity[axis] = 0;
}

void ScrollView::OnPressForDrag(PointerEvent& event) {
    velocity = glm::vec2(0);
    fingerSamples.clear();
    AddFingerSample(event.position);
}

void ScrollView::AddFingerSample(glm::vec2 screenPoint) {
    if (auto fingerInView = Canvas::ScreenToRect(View(), screenPoint))
        fingerSamples.push_back({Time::UnscaledNow(), *fingerInView});
    DropOldSamples();
}

// Removes the samples that are older than velocityWindow, but keeps the latest of them as the start of the
// measurement.
void ScrollView::DropOldSamples() {
    // For samples 0.25, 0.15 and 0.05 seconds old, only the first is removed: the second spans the
    // start of the window.
    while (fingerSamples.size() > 1 && fingerSamples[1].time <= Time::UnscaledNow() - velocityWindow)
        fingerSamples.erase(fingerSamples.begin());
}

glm::vec2 ScrollView::FingerVelocity() {
    // Time may have passed since the last movement. If the finger has rested for the whole window,
    // a single sample remains and the speed is 0.
    DropOldSamples();
    if (fingerSamples.empty()) return glm::vec2(0);

    const double seconds = std::clamp<double>(Time::UnscaledNow() - fingerSamples.front().time,
                                              Time::UnscaledDelta(), velocityWindow);
    if (seconds <= 0) return glm::vec2(0);

    glm::vec2 movement = fingerSamples.back().position - fingerSamples.front().position;
    if (!Horizontal) movement.x = 0;
    if (!Vertical) movement.y = 0;
    return movement / static_cast<float>(seconds);
}

void ScrollView::OnDragBegin(PointerEvent& event) {
    const auto fingerInView = Canvas::ScreenToRect(View(), event.position);
    if (!fingerInView || !Content) return;
    // Recorded now and not at the press, so the content does not jump by the distance moved before
    // the drag began.
    fingerStart = *fingerInView;
    contentStart = Content->transform.AnchoredPosition();
    isDragging = true;
}

void ScrollView::OnDrag(PointerEvent& event) {
    const auto fingerInView = Canvas::ScreenToRect(View(), event.position);
    if (!isDragging || !fingerInView) return;
    AddFingerSample(event.position);

    // Calculated from the start of the drag instead of adding up steps, so the resistance does not
    // accumulate and the content returns with the finger.
    glm::vec2 position = contentStart + *fingerInView - fingerStart;
    const glm::vec2 overshoot = OvershootAfter(position - Content->transform.AnchoredPosition());
    // This puts the content exactly at its edge, where it stays if Movement is Clamped.
    position += overshoot;
    // Elastic content can be dragged past its end, but it follows the finger only partly.
    if (Movement == Overscroll::Elastic) {
        const glm::vec2 size = glm::max(View()->transform.Size(), glm::vec2(1));
        for (int axis = 0; axis < 2; ++axis)
            if (overshoot[axis] != 0) position[axis] -= RubberBand(overshoot[axis], size[axis]);
    }
    MoveContent(position);
}

void ScrollView::OnDragEnd(PointerEvent&) {
    if (isDragging && Inertia) velocity = FingerVelocity();
    isDragging = false;
}

void ScrollView::OnWheel(PointerEvent& event) {
    if (!Content) return;
    // A positive wheel.y lowers the content, which reveals what lies above.
    glm::vec2 movement = glm::vec2(event.wheel.x, -event.wheel.y) * WheelStep;
    if (!Vertical && movement.x == 0)
        movement.x = movement.y;  // an ordinary wheel also scrolls horizontal lists
    const glm::vec2 position = Content->transform.AnchoredPosition() + movement;
    // The wheel stops at the edge even in elastic mode: with 20 pixels left, a step of 60 moves
    // the content by 20.
    MoveContent(position + OvershootAfter(movement));
}

void ScrollView::OnLateFrame() {
    if (!Content) return;
    const float seconds = Time::UnscaledDelta();
    // This also runs between a press and the start of its drag, so an overshoot springs back while
    // the finger is still.
    if (!isDragging && seconds > 0) Glide(seconds);

    const glm::vec2 position = Content->transform.AnchoredPosition();
    const Box view = ViewBox(), content = ContentBox();
    if (position == lastPosition && view == lastViewBox && content == lastContentBox) return;

    // Stored before the calls below: ShowScrollbars reads these boxes, and if a listener moves the
    // content, the next frame detects it.
    lastPosition = position;
    lastViewBox = view;
    lastContentBox = content;
    ShowScrollbars();
    OnValueChanged(NormalizedPosition());
}

void ScrollView::Glide(float seconds) {
    const glm::vec2 overshoot = OvershootAfter(glm::vec2(0));
    if (overshoot == glm::vec2(0) && velocity == glm::vec2(0)) return;

    constexpr float minSpeed = 1;  // in reference pixels per second
    glm::vec2 position = Content->transform.AnchoredPosition();
    for (int axis = 0; axis < 2; ++axis) {
        // Inertia may carry elastic content past its edge; from the next frame on, the spring
        // replaces the velocity on that axis.
        if (Movement == Overscroll::Elastic && overshoot[axis] != 0) {
            position[axis] += SpringBack(overshoot[axis], seconds, Elasticity);
            velocity[axis] = 0;
        } else if (Inertia) {
            // The power makes the slowdown independent of the frame rate: at a rate of 0.135, a
            // speed of 1000 falls to 135 after one second, however many frames that takes.
            velocity[axis] *= std::pow(DecelerationRate, seconds);
            if (std::abs(velocity[axis]) < minSpeed) velocity[axis] = 0;
            position[axis] += velocity[axis] * seconds;
        } else {
            velocity[axis] = 0;
        }
    }
    if (Movement == Overscroll::Clamped)
        position += OvershootAfter(position - Content->transform.AnchoredPosition());
    MoveContent(position);
}

void ScrollView::ShowScrollbars() {
    glm::vec2 position = NormalizedPosition();
    // The lower limit of 1 avoids a division by zero for empty content. ShowVisiblePart reduces
    // fractions above 1.
    glm::vec2 visibleFraction =
        (lastViewBox.max - lastViewBox.min) / glm::max(lastContentBox.max - lastContentBox.min, glm::vec2(1));
    if (HorizontalScrollbar) HorizontalScrollbar->ShowVisiblePart(position.x, visibleFraction.x);
    if (VerticalScrollbar) VerticalScrollbar->ShowVisiblePart(position.y, visibleFraction.y);
}

REGISTER_COMPONENT(Scrollbar)
REGISTER_COMPONENT(ScrollView)

}  // namespace engine
