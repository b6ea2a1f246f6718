#pragma once
#include "engine/ui/Selectable.h"

namespace engine {

class ScrollView;

// Shows how much of a scroll view is seen and where; its handle can be dragged. Vertical: 1 is the top.
class Scrollbar : public Component,
                  public PointerDownHandler,
                  public PressForDragHandler,
                  public DragHandler {
public:
    Ptr<SceneObject> Handle;
    bool Vertical = true;

    void Show(float position, float share);  // 0 to 1 each
    void OnPointerDown(PointerEvent& event) override;
    void OnPressForDrag(PointerEvent& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEvent& event) override;

private:
    friend class ScrollView;
    void Follow(glm::vec2 screenPoint);

    Ptr<ScrollView> view;
    float shownShare = 1;

    BOOST_DESCRIBE_CLASS(Scrollbar, (Component), (Handle, Vertical), (), ())
};

// An area whose content the finger moves, with inertia and elastic ends. The content lies under the viewport
// (the view's own rectangle without one); a scroll view that takes over a press gives the pressed element its
// pointer-up and no click. The event runs for every movement.
class ScrollView : public Component,
                   public PressForDragHandler,
                   public DragBeginHandler,
                   public DragHandler,
                   public DragEndHandler,
                   public WheelHandler {
public:
    enum class Ends { Elastic, Clamped, Free };

    Ptr<SceneObject> Content;
    Ptr<SceneObject> Viewport;
    Ptr<Scrollbar> HorizontalScrollbar;
    Ptr<Scrollbar> VerticalScrollbar;
    bool Horizontal = true;
    bool Vertical = true;
    Ends Movement = Ends::Elastic;
    float Elasticity = 0.1f;  // seconds in which an overshoot shrinks to about a tenth
    bool Inertia = true;
    float DecelerationRate = 0.135f;  // share of the speed that is left after a second
    float WheelStep = 60;
    Event<glm::vec2> OnValueChanged;

    // Share of the way that is scrolled: (0, 0) is the lower left end, (1, 1) the upper right one.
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
    virtual void MoveContent(glm::vec2 position);  // anchored position; axes that are off stay

private:
    struct Box {
        glm::vec2 min, max;
    };
    Ptr<SceneObject> View() const { return Viewport ? Viewport : Object(); }
    Box ViewBox() const;
    Box ContentBox() const;                      // in the viewport's coordinates
    glm::vec2 Overshoot(glm::vec2 delta) const;  // what to add so that no gap shows
    void ShowScrollbars();
    void Trace(glm::vec2 screenPoint);
    void ForgetOldPlaces();
    glm::vec2 FingerSpeed();

    struct FingerPlace {
        double time;
        glm::vec2 place;  // in the viewport
    };
    std::vector<FingerPlace> trace;  // of the last moment, which decides how fast the content flies on

    bool dragging = false;
    glm::vec2 velocity{0};
    glm::vec2 dragStart{0}, contentStart{0};
    glm::vec2 lastPosition{0};
    Box lastView{}, lastContent{};

    BOOST_DESCRIBE_NESTED_ENUM(Ends, Elastic, Clamped, Free)
    BOOST_DESCRIBE_CLASS(ScrollView, (Component),
                         (Content, Viewport, HorizontalScrollbar, VerticalScrollbar, Horizontal, Vertical,
                          Movement, Elasticity, Inertia, DecelerationRate, WheelStep, OnValueChanged),
                         (), ())
};

}  // namespace engine
