#pragma once
#include <optional>
#include <vector>

#include "engine/core/Action.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Toggle.h"

namespace game {

// A horizontal strip of pages that can be dragged, snaps to whole pages, and can also turn pages
// automatically. If the strip loops, pages that leave the view on one side reappear on the other. This
// requires one page more than are visible; with fewer pages, the strip doesn't move.
class PageScrollRect : public engine::Component,
                       public engine::PressForDragHandler,
                       public engine::DragBeginHandler,
                       public engine::DragHandler,
                       public engine::DragEndHandler {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using ItemAction = engine::Action<ObjectPtr>;

    float SwipeThreshold = 5;  // minimum length of a swipe, in screen pixels between the last two events
    int PickupIndex = 0;       // pick-up position, relative to the current page
    float PagingAnimationTime = 0.3f;
    bool IsLoop = false;
    bool CanDrop = true;   // without IsFollow: turn the page on release instead of during the drag
    bool IsFollow = true;  // pages follow the finger
    // Without IsFollow: minimum length of a drag that turns the page, in screen pixels.
    float PagingThreshold = 5;
    float AutoPagingTime = 1.5;  // seconds between automatic page turns; 0 to disable
    int ViewIndex = 1;           // number of visible pages
    int StartIndex = 0;
    bool IsIndicator = true;
    bool IndicatorClickable = true;

    // SetNextItemAction and SetPrevItemAction are called with pages that have moved to the other end of a
    // looping strip. The other callbacks are called with pages that start or finish moving to the pick-up
    // position or away from it.
    ItemAction SetNextItemAction, SetPrevItemAction;
    ItemAction OnEnterPickUpIndex, OnExitPickUpIndex, ComplateEnterPickUpIndex, ComplateExitPickUpIndex;

    void Initialize(const std::vector<ObjectPtr>& itemList, std::optional<int> startIndex = std::nullopt,
                    std::optional<bool> isLoop = std::nullopt);

    // "Next" is the page with the lower index: all pages move to the right.
    void PagingNext(int pagingNum = 1, std::optional<float> animationTime = std::nullopt);
    void PagingPrev(int pagingNum = 1, std::optional<float> animationTime = std::nullopt);

    int GetCurrentIndex() const { return CurrentIndex; }
    ObjectPtr GetIndicateItem(int index) const;  // page at a position relative to the current page
    bool IsMoving() const { return IsAnimation || IsDrag; }

    void OnPressForDrag(engine::PointerEvent&) override {}
    void OnDragBegin(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnDragEnd(engine::PointerEvent& event) override;
    void OnDisabled() override;

private:
    int MaxIndex() const { return static_cast<int>(items.size()); }
    bool CanMove() const { return MaxIndex() > ViewIndex; }
    float PageWidth() const;
    int ValidIndex(int index) const;
    void ScrollTo(float page);  // fractional values are positions between two pages
    void SetIndicator(int index);
    void Paging(int steps, std::optional<float> animationTime);
    void MoveTo(float page, float seconds);
    void FinishMove();
    engine::Routine AutoPaging();

    ObjectPtr Content;
    ObjectPtr PageIndicatorParent;
    std::string PageIndicatorPrefab;  // prefab of a toggle

    std::vector<ObjectPtr> items;
    std::vector<engine::Ptr<engine::Toggle>> PageIndicatorList;
    int CurrentIndex = 0;
    float scrollPosition = 0;  // in pages; can be out of range while a looping strip is moving
    bool IsAnimation = false, IsDrag = false, IsClick = false;
    float dragStart = 0, dragStartPage = 0;
    float lastMove = 0;  // last distance the finger moved, in screen pixels
    double lastMoveTime = 0;
    ObjectPtr PickupEntryObject, PickupExitObject;
    engine::RoutineHandle autoPaging;

    BOOST_DESCRIBE_CLASS(PageScrollRect, (engine::Component),
                         (SwipeThreshold, PickupIndex, PagingAnimationTime, IsLoop, CanDrop, IsFollow,
                          PagingThreshold, AutoPagingTime, ViewIndex, StartIndex, IsIndicator,
                          IndicatorClickable),
                         (), (Content, PageIndicatorParent, PageIndicatorPrefab, items, PageIndicatorList))
};

}  // namespace game
