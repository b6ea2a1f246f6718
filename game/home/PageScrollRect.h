#pragma once
#include <optional>
#include <vector>

#include "engine/core/Action.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Toggle.h"

namespace game {

// A horizontal strip of pages. The player can drag it, and it then snaps to a whole page. It can also turn
// its pages automatically. If the strip loops, pages that leave the view on one side reappear on the other.
// The strip only moves if it has more pages than are visible at a time.
class PageScrollRect : public engine::Component,
                       public engine::PressForDragHandler,
                       public engine::DragBeginHandler,
                       public engine::DragHandler,
                       public engine::DragEndHandler {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using ItemAction = engine::Action<ObjectPtr>;

    // A drag counts as a swipe if the finger moved at least this far in the last move event, in screen
    // pixels.
    float SwipeThreshold = 5;
    int PickupIndex = 0;  // offset of the highlighted page from the first visible page
    float PagingAnimationTime = 0.3f;
    bool IsLoop = false;

    bool IsFollow = true;  // the pages follow the finger during a drag
    // If IsFollow is false, a drag turns the page if it is longer than PagingThreshold (in screen pixels):
    // when the finger is lifted if CanDrop is true, otherwise immediately.
    bool CanDrop = true;
    float PagingThreshold = 5;

    float AutoPagingTime = 1.5;  // seconds between automatic page turns; 0: never
    int ViewIndex = 1;           // the number of visible pages, not an index
    int StartIndex = 0;
    bool IsIndicator = true;
    bool IndicatorClickable = true;

    // Called with a page that has wrapped around to the other end of a looping strip.
    ItemAction SetNextItemAction, SetPrevItemAction;
    // Called with the page that becomes the highlighted one (Enter) and with the previous one (Exit): On…
    // when the pages start to move, Complate… when they have stopped.
    ItemAction OnEnterPickUpIndex, OnExitPickUpIndex, ComplateEnterPickUpIndex, ComplateExitPickUpIndex;

    void Initialize(const std::vector<ObjectPtr>& itemList, std::optional<int> startIndex = std::nullopt,
                    std::optional<bool> isLoop = std::nullopt);

    // Scroll by `pagingNum` pages. Despite their names, PagingNext scrolls to a lower page index, and
    // PagingPrev to a higher one.
    void PagingNext(int pagingNum = 1, std::optional<float> animationTime = std::nullopt);
    void PagingPrev(int pagingNum = 1, std::optional<float> animationTime = std::nullopt);

    int GetCurrentIndex() const { return CurrentIndex; }
    int MaxIndex() const { return PageCount(); }  // despite its name, the number of pages
    ObjectPtr GetIndicateItem(int index) const;   // returns a page; `index` is relative to the current one
    bool IsMoving() const { return IsAnimation || IsDrag; }

    void OnPressForDrag(engine::PointerEvent&) override {}
    void OnDragBegin(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnDragEnd(engine::PointerEvent& event) override;
    void OnDisabled() override { ResetMoveState(); }

private:
    int PageCount() const { return static_cast<int>(items.size()); }
    int MaxScroll() const { return PageCount() - ViewIndex; }  // scroll position at the end of the strip
    bool CanMove() const { return MaxScroll() > 0; }
    float PageWidth() const;
    int ValidIndex(int index) const;
    void ScrollTo(float page);  // a fractional value is a position between two pages
    void CreateIndicators();
    void SetIndicator(int index);
    void Paging(int steps, std::optional<float> animationTime);
    void MoveTo(float page, float seconds);
    void FinishMove();
    void ResetMoveState();
    void ChangePage(int page);
    void FollowFinger(const engine::PointerEvent& event);
    void TurnDraggedPage();
    std::optional<int> SwipeSteps(const engine::PointerEvent& event) const;
    engine::Routine AutoPaging();

    ObjectPtr Content;
    ObjectPtr PageIndicatorParent;
    std::string PageIndicatorPrefab;  // prefab of a toggle, instantiated for each page

    std::vector<ObjectPtr> items;
    std::vector<engine::Ptr<engine::Toggle>> PageIndicatorList;
    int CurrentIndex = 0;
    float scrollPosition = 0;  // in pages; temporarily out of range when the pages wrap around
    bool IsAnimation = false, IsDrag = false;
    bool IsClick = false;        // true during a touch that can drag the strip
    bool IsDragPaiging = false;  // true if the current drag has moved a looping strip by a page
    float dragStart = 0, dragStartPage = 0;
    glm::vec2 lastMove{0};  // finger movement in the last move event, in screen pixels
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
