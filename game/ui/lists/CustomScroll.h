#pragma once
#include "engine/ui/ScrollView.h"

namespace game {

// The scroll view of lists whose rows are buttons. A finger that hardly moved still taps the row on which it
// went down, though the view had taken the gesture for a drag; and where rows know a long press, holding one
// doesn't scroll.
class CustomScroll : public engine::ScrollView {
public:
    enum class NotifyEventType { Click, DragOut };

    static inline glm::vec2 TouchStartPos{0};        // of the present gesture; zero after a drag
    static constexpr float CheckDistance = 20;       // screen pixels, each way
    static constexpr float CheckTime = 0.5f;         // seconds that make a long press
    static bool IsWithinTap(glm::vec2 screenPoint);  // not further than that from the start

    bool IsLongTouchExternl = false;  // its rows know a long press

    void OnPressForDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnDragEnd(engine::PointerEvent& event) override;
    void OnFrame() override;

private:
    void NotifyEvent(const engine::PointerEvent& source, NotifyEventType type);

    engine::Ptr<engine::SceneObject> FirstRaycastResult;  // what lay under the finger when it went down
    bool IsCheckLongTouchPrivate = false;
    bool IsLongTouch = false;
    double StartTime = 0;

    BOOST_DESCRIBE_CLASS(CustomScroll, (engine::ScrollView), (IsLongTouchExternl), (), (FirstRaycastResult))
};

}  // namespace game
