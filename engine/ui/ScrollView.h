#pragma once
#include <optional>

#include "engine/ui/Selectable.h"

namespace engine {

class ScrollView;

// A scroll bar with a draggable handle. The handle's size and position show which part of a scroll view's
// content is visible. For vertical bars, position 1 is the top.
class Scrollbar : public Component,
                  public PointerDownHandler,
                  public PressForDragHandler,
                  public DragHandler,
                  public WheelHandler {
public:
    Ptr<SceneObject> Handle;
    bool Vertical = true;

    // Moves the handle to the scroll position, from 0 to 1, and sets its length to the visible fraction of
    // the content.
    void ShowVisiblePart(float position, float fraction);
    void OnPointerDown(PointerEvent& event) override;
    void OnPressForDrag(PointerEvent& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

private:
    friend class ScrollView;
    int Axis() const { return Vertical ? 1 : 0; }
    std::optional<float> PositionOnTrack(glm::vec2 screenPoint) const;  // from 0 to 1
    void ScrollToPointer(glm::vec2 screenPoint);

    Ptr<ScrollView> view;
    float visibleFraction = 1;
    // Distance from the middle of the handle to the point where it was grabbed, as a fraction of the track.
    // 0 if the press began outside the handle, which moves its middle to the pointer.
    float grabOffset = 0;

    BOOST_DESCRIBE_CLASS(Scrollbar, (Component), (Handle, Vertical), (), ())
};

// Scrolls its content when it is dragged, with inertia and elastic ends. Content must be a child of Viewport
// or, if there is no viewport, of the scroll view itself. OnValueChanged is raised when the content moves,
// and when the content or the viewport is resized.
class ScrollView : public Component,
                   public PressForDragHandler,
                   public DragBeginHandler,
                   public DragHandler,
                   public DragEndHandler,
                   public WheelHandler {
public:
    enum class Overscroll { Elastic, Clamped, Free };

    Ptr<SceneObject> Content;
    Ptr<SceneObject> Viewport;
    Ptr<Scrollbar> HorizontalScrollbar;
    Ptr<Scrollbar> VerticalScrollbar;
    bool Horizontal = true;
    bool Vertical = true;
    Overscroll Movement = Overscroll::Elastic;
    float Elasticity = 0.1f;  // seconds until only a tenth of an overshoot is left
    bool Inertia = true;
    float DecelerationRate = 0.135f;  // fraction of the speed that remains after one second
    float WheelStep = 60;             // reference pixels per notch of the mouse wheel
    Event<glm::vec2> OnValueChanged;

    // Scroll position, from (0, 0) at the lower left to (1, 1) at the upper right.
    glm::vec2 NormalizedPosition() const;
    void SetVerticalPosition(float position);
    void SetHorizontalPosition(float position);

    glm::vec2 Velocity() const { return velocity; }
    void StopMovement() { velocity = glm::vec2(0); }

    void OnCreated() override;
    void OnDisabled() override;
    void OnPressForDrag(PointerEvent& event) override;
    void OnDragBegin(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnDragEnd(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;
    void OnLateFrame() override;

protected:
    // Sets the content's anchored position along the scrollable axes.
    virtual void MoveContent(glm::vec2 position);

private:
    struct Box {
        glm::vec2 min, max;
        bool operator==(const Box&) const = default;
    };
    Ptr<SceneObject> View() const { return Viewport ? Viewport : Object(); }
    Box ViewBox() const;
    Box ContentBox() const;  // in the viewport's coordinates
    void SetPositionAlong(int axis, float position);
    // Returns how far the content would have to move back after this movement to avoid being scrolled past
    // its end.
    glm::vec2 OvershootAfter(glm::vec2 movement) const;
    // Moves the content while no finger drags it: back to its edge after an overshoot, or on with inertia.
    void Glide(float seconds);
    void ShowScrollbars();
    void AddFingerSample(glm::vec2 screenPoint);
    void DropOldSamples();
    glm::vec2 FingerVelocity();  // along the scrollable axes

    struct FingerSample {
        double time;
        glm::vec2 position;  // position of the finger in the viewport's coordinates
    };
    // Recent finger positions, which determine the scroll speed after release.
    std::vector<FingerSample> fingerSamples;

    bool isDragging = false;
    glm::vec2 velocity{0};
    // Positions at the start of the drag: of the finger in the viewport's coordinates, and of the content.
    glm::vec2 fingerStart{0}, contentStart{0};
    // State when OnValueChanged was last raised.
    glm::vec2 lastPosition{0};
    Box lastViewBox{}, lastContentBox{};

    BOOST_DESCRIBE_NESTED_ENUM(Overscroll, Elastic, Clamped, Free)
    BOOST_DESCRIBE_CLASS(ScrollView, (Component),
                         (Content, Viewport, HorizontalScrollbar, VerticalScrollbar, Horizontal, Vertical,
                          Movement, Elasticity, Inertia, DecelerationRate, WheelStep, OnValueChanged),
                         (), ())
};

}  // namespace engine
