#include "game/home/PageScrollRect.h"

#include <algorithm>
#include <cmath>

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
    OnDisabled();
    items = itemList;
    for (const auto& item : items) item->SetParent(Content);
    for (const auto& indicator : PageIndicatorList) engine::Destroy(indicator->Object());
    PageIndicatorList.clear();
    for (int i = 0; IsIndicator && i < MaxIndex(); ++i) {
        auto toggle = engine::Instantiate(PageIndicatorPrefab, PageIndicatorParent)->Get<engine::Toggle>();
        toggle->SetInteractable(IndicatorClickable);
        PageIndicatorList.push_back(toggle);
    }
    if (items.empty()) return;
    CurrentIndex = ValidIndex(StartIndex);
    ScrollTo(static_cast<float>(CurrentIndex));
    SetIndicator(CurrentIndex);
    autoPaging.Stop();
    autoPaging = StartRoutine(AutoPaging());
}

engine::Routine PageScrollRect::AutoPaging() {
    while (AutoPagingTime > 0) {
        co_await engine::Seconds(AutoPagingTime);
        if (!IsMoving()) PagingPrev();
    }
}

float PageScrollRect::PageWidth() const { return transform().Size().x / static_cast<float>(ViewIndex); }

int PageScrollRect::ValidIndex(int index) const {
    if (IsLoop) return Mod(index, MaxIndex());
    return std::clamp(index, 0, std::max(0, MaxIndex() - ViewIndex));
}

void PageScrollRect::ScrollTo(float page) {
    scrollPosition = page;
    auto count = static_cast<float>(MaxIndex());
    for (int i = 0; i < MaxIndex(); ++i) {
        float offset = static_cast<float>(i) - page;
        if (IsLoop && CanMove()) offset -= std::floor((offset + 1) / count) * count;
        // The centre of the page, in the local space of this object.
        float x = (offset + 0.5f) * PageWidth() + transform().RectMin().x;
        items[static_cast<std::size_t>(i)]->transform.SetAnchoredPosition({x, 0});
    }
}

void PageScrollRect::SetIndicator(int index) {
    for (int i = 0; i < static_cast<int>(PageIndicatorList.size()); ++i)
        PageIndicatorList[static_cast<std::size_t>(i)]->SetSilently(i == index);
}

PageScrollRect::ObjectPtr PageScrollRect::GetIndicateItem(int index) const {
    return items.empty() ? nullptr : items[static_cast<std::size_t>(Mod(CurrentIndex + index, MaxIndex()))];
}

void PageScrollRect::PagingNext(int pagingNum, std::optional<float> animationTime) {
    Paging(-pagingNum, animationTime);
}
void PageScrollRect::PagingPrev(int pagingNum, std::optional<float> animationTime) {
    Paging(pagingNum, animationTime);
}

void PageScrollRect::Paging(int steps, std::optional<float> animationTime) {
    if (!CanMove() || IsAnimation || steps == 0) return;
    PickupEntryObject = GetIndicateItem(PickupIndex + steps);
    PickupExitObject = GetIndicateItem(PickupIndex);
    OnEnterPickUpIndex(PickupEntryObject);
    OnExitPickUpIndex(PickupExitObject);
    int target = IsLoop ? CurrentIndex + steps : ValidIndex(CurrentIndex + steps);
    float seconds = animationTime.value_or(PagingAnimationTime);
    MoveTo(static_cast<float>(target), seconds * static_cast<float>(std::abs(steps)));
}

void PageScrollRect::MoveTo(float page, float seconds) {
    IsAnimation = true;
    engine::Tween::Value(
        Object(), scrollPosition, page,
        {.seconds = seconds, .ease = engine::Ease::SineInOut, .onEnd = {this, &PageScrollRect::FinishMove}},
        {this, &PageScrollRect::ScrollTo});
}

void PageScrollRect::FinishMove() {
    int page = static_cast<int>(std::lround(scrollPosition));
    if (IsLoop) {
        // Call the callback with the page that has wrapped around to the other end of the strip.
        if (page > CurrentIndex) SetPrevItemAction(GetIndicateItem(-1));
        if (page < CurrentIndex) SetNextItemAction(GetIndicateItem(-2));
    }
    CurrentIndex = ValidIndex(page);
    ScrollTo(static_cast<float>(CurrentIndex));
    SetIndicator(CurrentIndex);
    IsAnimation = false;
    if (PickupEntryObject) ComplateEnterPickUpIndex(std::exchange(PickupEntryObject, nullptr));
    if (PickupExitObject) ComplateExitPickUpIndex(std::exchange(PickupExitObject, nullptr));
}

// Ignores touches that begin while the pages are moving.
void PageScrollRect::OnDragBegin(engine::PointerEvent& event) {
    IsClick = CanMove() && !IsAnimation;
    dragStart = TouchX(Object(), event);
    dragStartPage = scrollPosition;
}

void PageScrollRect::OnDrag(engine::PointerEvent& event) {
    if (!IsClick) return;
    IsDrag = true;
    lastDeltaX = event.delta.x;
    lastMoveTime = engine::Time::UnscaledNow();
    if (IsFollow) {
        float page = dragStartPage - (TouchX(Object(), event) - dragStart) / PageWidth();
        ScrollTo(IsLoop ? page : std::clamp(page, -0.3f, static_cast<float>(MaxIndex() - ViewIndex) + 0.3f));
        SetIndicator(ValidIndex(static_cast<int>(std::lround(scrollPosition))));
    } else if (float distance = event.position.x - event.pressPosition.x;
               !CanDrop && std::abs(distance) > PagingThreshold) {
        IsClick = IsDrag = false;
        Paging(distance > 0 ? -1 : 1, std::nullopt);
    }
}

void PageScrollRect::OnDragEnd(engine::PointerEvent& event) {
    if (!std::exchange(IsClick, false)) return;
    IsDrag = false;
    const bool hasStopped = engine::Time::UnscaledNow() - lastMoveTime > MaxRestTime;
    float distance = !IsFollow ? event.position.x - event.pressPosition.x : hasStopped ? 0 : lastDeltaX;
    bool isSwipe = std::abs(distance) >= (IsFollow ? SwipeThreshold : PagingThreshold);
    float page = std::round(scrollPosition);
    // A swipe moves the strip to the adjacent page, unless the strip has already been dragged to another
    // page.
    if (isSwipe && std::lround(page) == CurrentIndex) page += distance > 0 ? -1.0f : 1.0f;
    if (!IsLoop) page = std::clamp(page, 0.0f, static_cast<float>(MaxIndex() - ViewIndex));
    MoveTo(page, PagingAnimationTime);
}

void PageScrollRect::OnDisabled() { IsAnimation = IsDrag = IsClick = false; }

REGISTER_COMPONENT(PageScrollRect)

}  // namespace game
