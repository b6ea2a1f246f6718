#pragma once
#include "engine/ui/Selectable.h"

namespace engine {

// A value between two ends, shown by how far the fill reaches and where the handle stands, both of which lie
// in a rectangle as long as the slider's way. Dragging sets it while the slider is interactable.
class Slider : public Selectable, public DragHandler, public PressForDragHandler {
public:
    enum class Way { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

    float MinValue = 0;
    float MaxValue = 1;
    float Value = 0;  // as content sets it; code calls Set
    bool WholeNumbers = false;
    Way Direction = Way::LeftToRight;
    Ptr<SceneObject> Fill;
    Ptr<SceneObject> Handle;
    Event<float> OnValueChanged;

    void Set(float value);
    void SetSilently(float value);
    void SetRange(float min, float max);  // keeps the value inside
    float Share() const;                  // 0 to 1; 0 when the ends are equal

    void OnEnabled() override;
    void OnFieldsChanged() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPressForDrag(PointerEvent& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEvent& event) override;

private:
    float Fitted(float value) const;
    void ShowValue();
    void Follow(glm::vec2 screenPoint);

    BOOST_DESCRIBE_NESTED_ENUM(Way, LeftToRight, RightToLeft, BottomToTop, TopToBottom)
    BOOST_DESCRIBE_CLASS(Slider, (Selectable),
                         (MinValue, MaxValue, Value, WholeNumbers, Direction, Fill, Handle, OnValueChanged,
                          Set),
                         (), ())
};

}  // namespace engine
