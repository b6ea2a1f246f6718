#pragma once
#include "engine/ui/ScrollView.h"

namespace game {

// A scroll view for lists with rows that can be tapped. A gesture counts as a tap if the finger has moved
// only slightly, even if the scroll view has already treated it as a drag. If the rows support long presses,
// the list doesn't scroll after one.
class CustomScroll : public engine::ScrollView {
public:
    enum class NotifyEventType { Click, DragOut };

    static inline glm::vec2 TouchStartPos{0};        // start of the current gesture; zero after a drag
    static constexpr float CheckDistance = 20;       // maximum movement of a tap per axis, in screen pixels
    static constexpr float CheckTime = 0.5f;         // minimum duration of a long press, in seconds
    static bool IsWithinTap(glm::vec2 screenPoint);  // true if within CheckDistance of TouchStartPos

    bool IsLongTouchExternl = false;  // true if the rows support long presses

    void OnPressForDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnDragEnd(engine::PointerEvent& event) override;
    void OnFrame() override;

private:
    void NotifyEvent(const engine::PointerEvent& source, NotifyEventType type);

    engine::Ptr<engine::SceneObject> FirstRaycastResult;  // the control on which the gesture started
    bool IsCheckLongTouchPrivate = false;
    bool IsLongTouch = false;
    double StartTime = 0;

    BOOST_DESCRIBE_CLASS(CustomScroll, (engine::ScrollView), (IsLongTouchExternl), (), (FirstRaycastResult))
};

}  // namespace game
