#include "game/home/PageScrollRect.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/anim/Tween.h"
#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"

namespace game {
namespace {

// If the finger rests for longer than this before it is lifted, the gesture isn't a swipe. In seconds.
constexpr double MaxRestTime = 0.06;

int Mod(int value, int count) { return ((value % count) + count) % count; }

float TouchX(const engine::Ptr<engine::SceneObject>& object, const engine::PointerEvent& event) {
    auto point = engine::Canvas::ScreenToRect(object, event.position);
    return point ? point->x : 0;
}

}  // namespace

void PageScrollRect::Initialize(const std::vector<ObjectPtr>& itemList, std::optional<int> startIndex,
                                std::optional<bool> isLoop) {
    StartIndex = startIndex.value_or(StartIndex);
    IsLoop = isLoop.value_or(IsLoop);
    engine::Tween::StopAll(Object());
    ResetMoveState();

    items = itemList;
    for (const auto& item : items) item->SetParent(Content);
    CreateIndicators();
    if (items.empty()) return;

    CurrentIndex = ValidIndex(StartIndex);
    ScrollTo(static_cast<float>(CurrentIndex));
    SetIndicator(CurrentIndex);
    autoPaging.Stop();
    autoPaging = StartRoutine(AutoPaging());
}

// Replaces the page indicators with new ones, one for each page.
void PageScrollRect::CreateIndicators() {
    for (const auto& indicator : PageIndicatorList) engine::Destroy(indicator->Object());
    PageIndicatorList.clear();
    if (!IsIndicator) return;

    for (int i = 0; i < PageCount(); ++i) {
        auto toggle = engine::Instantiate(PageIndicatorPrefab, PageIndicatorParent)->Get<engine::Toggle>();
        toggle->SetInteractable(IndicatorClickable);
        PageIndicatorList.push_back(toggle);
    }
}

engine::Routine PageScrollRect::AutoPaging() {
    while (AutoPagingTime > 0) {
        co_await engine::Seconds(AutoPagingTime);
        if (!IsMoving()) PagingPrev();  // despite its name, turns to the next page
    }
}

float PageScrollRect::PageWidth() const {
    const auto visiblePages = static_cast<float>(ViewIndex);
    return transform().Size().x / visiblePages;
}

int PageScrollRect::ValidIndex(int index) const {
    if (IsLoop) return Mod(index, PageCount());
    return std::clamp(index, 0, std::max(0, MaxScroll()));
}

void PageScrollRect::ScrollTo(float page) {
    scrollPosition = page;
    const auto pageCount = static_cast<float>(PageCount());
    for (int i = 0; i < PageCount(); ++i) {
        // The distance from the left edge of the view, in pages. A looping strip begins one page to the left
        // of the view, and pages that move further to the left wrap around to its other end.
        float offset = static_cast<float>(i) - page;
        if (IsLoop && CanMove()) offset -= std::floor((offset + 1) / pageCount) * pageCount;

        const float centre = (offset + 0.5f) * PageWidth() + transform().RectMin().x;
        items[static_cast<std::size_t>(i)]->transform.SetAnchoredPosition({centre, 0});
    }
}

void PageScrollRect::SetIndicator(int index) {
    for (int i = 0; i < static_cast<int>(PageIndicatorList.size()); ++i)
        PageIndicatorList[static_cast<std::size_t>(i)]->SetSilently(i == index);
}

PageScrollRect::ObjectPtr PageScrollRect::GetIndicateItem(int index) const {
    return items.empty() ? nullptr : items[static_cast<std::size_t>(Mod(CurrentIndex + index, PageCount()))];
}

void PageScrollRect::PagingNext(int pagingNum, std::optional<float> animationTime) {
    Paging(-pagingNum, animationTime);
}
void PageScrollRect::PagingPrev(int pagingNum, std::optional<float> animationTime) {
    Paging(pagingNum, animationTime);
}

// Scrolls by `steps` pages, to a higher page index if `steps` is positive.
void PageScrollRect::Paging(int steps, std::optional<float> animationTime) {
    if (!CanMove() || IsAnimation || steps == 0) return;

    PickupEntryObject = GetIndicateItem(PickupIndex + steps);
    PickupExitObject = GetIndicateItem(PickupIndex);
    OnEnterPickUpIndex(PickupEntryObject);
    OnExitPickUpIndex(PickupExitObject);

    const int target = IsLoop ? CurrentIndex + steps : ValidIndex(CurrentIndex + steps);
    const float secondsPerPage = animationTime.value_or(PagingAnimationTime);
    MoveTo(static_cast<float>(target), secondsPerPage * static_cast<float>(std::abs(steps)));
}

void PageScrollRect::MoveTo(float page, float seconds) {
    IsAnimation = true;
    engine::Tween::Value(
        Object(), scrollPosition, page,
        {.seconds = seconds, .ease = engine::Ease::SineInOut, .onEnd = {this, &PageScrollRect::FinishMove}},
        {this, &PageScrollRect::ScrollTo});
}

// Makes a page the current one. In a looping strip, `page` may be outside the valid range.
void PageScrollRect::ChangePage(int page) {
    if (IsLoop) {
        // Call the callback with the page that has wrapped around to the other end of the strip.
        constexpr int firstPage = -1, lastPage = -2;  // relative to the current page, modulo the page count
        if (page > CurrentIndex) SetPrevItemAction(GetIndicateItem(firstPage));
        if (page < CurrentIndex) SetNextItemAction(GetIndicateItem(lastPage));
    }
    CurrentIndex = ValidIndex(page);
    SetIndicator(CurrentIndex);
}

void PageScrollRect::FinishMove() {
    ChangePage(static_cast<int>(std::lround(scrollPosition)));
    ScrollTo(static_cast<float>(CurrentIndex));
    IsAnimation = false;

    const ObjectPtr entered = std::exchange(PickupEntryObject, nullptr);
    const ObjectPtr exited = std::exchange(PickupExitObject, nullptr);
    if (entered) ComplateEnterPickUpIndex(entered);
    if (exited) ComplateExitPickUpIndex(exited);
}

// Ignores touches that begin while the pages are moving.
void PageScrollRect::OnDragBegin(engine::PointerEvent& event) {
    IsClick = CanMove() && !IsAnimation;
    IsDragPaiging = false;
    dragStart = TouchX(Object(), event);
    dragStartPage = scrollPosition;
}

void PageScrollRect::OnDrag(engine::PointerEvent& event) {
    if (!IsClick) return;
    IsDrag = true;
    lastMove = event.delta;
    lastMoveTime = engine::Time::UnscaledNow();

    if (IsFollow) {
        FollowFinger(event);
    } else if (!CanDrop) {
        const float distance = event.position.x - event.pressPosition.x;
        if (std::abs(distance) <= PagingThreshold) return;
        IsClick = false;
        IsDrag = false;
        Paging(distance > 0 ? -1 : 1, std::nullopt);
    }
}

void PageScrollRect::FollowFinger(const engine::PointerEvent& event) {
    const float page = dragStartPage - (TouchX(Object(), event) - dragStart) / PageWidth();
    if (!IsLoop) {
        constexpr float overscroll = 0.3f;  // how far the strip can be dragged beyond its ends, in pages
        ScrollTo(std::clamp(page, -overscroll, static_cast<float>(MaxScroll()) + overscroll));
        return;
    }
    ScrollTo(page);
    while (std::abs(scrollPosition - static_cast<float>(CurrentIndex)) >= 1) TurnDraggedPage();
}

// Makes the adjacent page the current one, after a looping strip has been dragged by the width of a page.
void PageScrollRect::TurnDraggedPage() {
    IsDragPaiging = true;
    const int page = CurrentIndex + (scrollPosition > static_cast<float>(CurrentIndex) ? 1 : -1);
    ChangePage(page);

    // At the end of the strip, the index of the current page starts again.
    const auto wrappedPages = static_cast<float>(CurrentIndex - page);
    dragStartPage += wrappedPages;
    scrollPosition += wrappedPages;
}

// A swipe moves the strip to an adjacent page, unless the drag has already done so. Otherwise, the strip
// snaps to a page.
void PageScrollRect::OnDragEnd(engine::PointerEvent& event) {
    if (!IsClick) return;
    IsClick = false;
    IsDrag = false;

    const std::optional<int> swipeSteps = IsDragPaiging ? std::nullopt : SwipeSteps(event);
    if (swipeSteps) return Paging(*swipeSteps, std::nullopt);

    const int nearestPage = std::clamp(static_cast<int>(std::lround(scrollPosition)), 0, MaxScroll());
    MoveTo(static_cast<float>(IsLoop ? CurrentIndex : nearestPage), PagingAnimationTime);
}

// Returns by how many pages a swipe moves the strip: -1 or 1, or 0 if the swipe is vertical. Returns nothing
// if the drag doesn't end with a swipe.
std::optional<int> PageScrollRect::SwipeSteps(const engine::PointerEvent& event) const {
    const bool hasStopped = engine::Time::UnscaledNow() - lastMoveTime > MaxRestTime;
    const glm::vec2 move = hasStopped ? glm::vec2(0) : lastMove;
    if (IsFollow && glm::length(move) < SwipeThreshold) return std::nullopt;

    const float distance = event.position.x - event.pressPosition.x;
    if (move.x >= SwipeThreshold || distance > PagingThreshold) return -1;
    if (move.x <= -SwipeThreshold || distance < -PagingThreshold) return 1;
    return 0;
}

// Marks the strip as not moving. Doesn't stop a running animation.
void PageScrollRect::ResetMoveState() {
    IsAnimation = false;
    IsDrag = false;
    IsClick = false;
}

REGISTER_COMPONENT(PageScrollRect)

}  // namespace game
