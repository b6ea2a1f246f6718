#pragma once
#include <optional>
#include <vector>

#include "engine/core/Action.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Toggle.h"

namespace game {

// A strip of pages that the finger moves, that rests on whole pages and goes on by itself. Looping, it has no
// ends: each page stands where it is nearest, so that a strip needs only one page more than are seen at once.
// One with fewer stands still.
class PageScrollRect : public engine::Component,
                       public engine::PressForDragHandler,
                       public engine::DragBeginHandler,
                       public engine::DragHandler,
                       public engine::DragEndHandler {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using ItemAction = engine::Action<ObjectPtr>;

    float SwipeThreshold = 5;  // screen pixels of the last movement that make letting go a swipe
    int PickupIndex = 0;       // the place whose pages are reported, counted from the page shown
    float PagingAnimationTime = 0.3f;
    bool IsLoop = false;
    bool CanDrop = true;         // without IsFollow: pages when the finger is lifted, not on its way
    bool IsFollow = true;        // the pages follow the finger
    float PagingThreshold = 5;   // screen pixels of the whole way that page
    float AutoPagingTime = 1.5;  // seconds; 0: never by itself
    int ViewIndex = 1;           // pages seen at once
    int StartIndex = 0;
    bool IsIndicator = true;
    bool IndicatorClickable = true;

    // Pages that came to the other end of a looping strip, and pages on their way into the pick-up place and
    // out of it.
    ItemAction SetNextItemAction, SetPrevItemAction;
    ItemAction OnEnterPickUpIndex, OnExitPickUpIndex, ComplateEnterPickUpIndex, ComplateExitPickUpIndex;

    void Initialize(const std::vector<ObjectPtr>& itemList, std::optional<int> startIndex = std::nullopt,
                    std::optional<bool> isLoop = std::nullopt);

    // Next leads towards lower pages: all move to the right.
    void PagingNext(int pagingNum = 1, std::optional<float> animationTime = std::nullopt);
    void PagingPrev(int pagingNum = 1, std::optional<float> animationTime = std::nullopt);

    int GetCurrentIndex() const { return CurrentIndex; }
    ObjectPtr GetIndicateItem(int index) const;  // the page at a place, counted from the page shown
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
    int Fitted(int index) const;
    void Place(float page);  // shows this page first; between two of them a part of both
    void SetIndicator(int index);
    void Paging(int steps, std::optional<float> animationTime);
    void MoveTo(float page, float seconds);
    void Arrive();
    engine::Routine AutoPaging();

    ObjectPtr Content;
    ObjectPtr PageIndicatorParent;
    std::string PageIndicatorPrefab;  // a toggle

    std::vector<ObjectPtr> items;
    std::vector<engine::Ptr<engine::Toggle>> PageIndicatorList;
    int CurrentIndex = 0;
    float shown = 0;  // in pages; beyond the ends while a looping strip moves
    bool IsAnimation = false, IsDrag = false, IsClick = false;
    float dragStart = 0, dragStartPage = 0;
    float lastMove = 0;  // of the finger, in screen pixels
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
