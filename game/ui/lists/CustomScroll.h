#pragma once
#include "engine/ui/ScrollView.h"

namespace game {

// A scroll view for lists whose rows can be tapped. A gesture counts as a tap if the finger moves only
// slightly. If the rows support long presses, the list doesn't scroll during a long press.
class CustomScroll : public engine::ScrollView {
public:
    enum class NotifyEventType { Click, DragOut };

    static inline glm::vec2 TouchStartPos{0};   // start position of the current gesture; zero after a drag
    static constexpr float CheckDistance = 20;  // maximum movement of a tap per axis, in screen pixels
    static constexpr float CheckTime = 0.5f;    // minimum duration of a long press, in seconds
    // Returns true if the gesture is still a tap when the finger is at this point.
    static bool IsWithinTap(glm::vec2 screenPoint);

    bool IsLongTouchExternl = false;  // true if the rows support long presses

    void OnPressForDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnDragEnd(engine::PointerEvent& event) override;
    void OnFrame() override;

private:
    // Sends a click or the end of the press to the control where the gesture started.
    void NotifyEvent(const engine::PointerEvent& source, NotifyEventType type);

    engine::Ptr<engine::SceneObject> FirstRaycastResult;  // the control where the gesture started, if any
    bool IsCheckLongTouchPrivate = false;  // true while the gesture may still become a long press
    bool IsLongTouch = false;              // true once the gesture is a long press
    double StartTime = 0;

    BOOST_DESCRIBE_CLASS(CustomScroll, (engine::ScrollView), (IsLongTouchExternl), (), (FirstRaycastResult))
};

}  // namespace game
