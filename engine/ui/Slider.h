#pragma once
#include "engine/ui/Selectable.h"

namespace engine {

// A control for selecting a value from a range by dragging. Fill and Handle show the value; their parents
// must have the size of the slider's track.
class Slider : public Selectable, public DragHandler, public PressForDragHandler {
public:
    enum class FillDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

    float MinValue = 0;
    float MaxValue = 1;
    float Value = 0;  // use Set to change it
    bool WholeNumbers = false;
    FillDirection Direction = FillDirection::LeftToRight;
    Ptr<SceneObject> Fill;
    Ptr<SceneObject> Handle;
    Event<float> OnValueChanged;

    void Set(float value);
    void SetSilently(float value);
    void SetRange(float min, float max);  // clamps the current value to the range
    float NormalizedValue() const;        // 0 to 1; 0 if the range is empty

    void OnEnabled() override;
    void OnFieldsChanged() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPressForDrag(PointerEvent& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEvent& event) override;

private:
    int Axis() const;         // 0: horizontal, 1: vertical
    bool IsReversed() const;  // true if the value increases to the left or downwards
    float NearestAllowed(float value) const;
    void ShowValue();
    void SetFromPointer(glm::vec2 screenPoint);

    BOOST_DESCRIBE_NESTED_ENUM(FillDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)
    BOOST_DESCRIBE_CLASS(Slider, (Selectable),
                         (MinValue, MaxValue, Value, WholeNumbers, Direction, Fill, Handle, OnValueChanged,
                          Set),
                         (), ())
};

}  // namespace engine
