#pragma once
#include "engine/draw/Camera.h"
#include "engine/ui/Pointer.h"

namespace game {

// Turns and moves a camera by the finger that drags over its object: around the world's middle, and with the
// wheel nearer and further. A double tap brings it back.
class MVCameraController_Free : public engine::Component,
                                public engine::PressForDragHandler,
                                public engine::DragHandler,
                                public engine::PointerClickHandler,
                                public engine::WheelHandler {
public:
    void OnPressForDrag(engine::PointerEvent&) override {}
    void OnDrag(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnWheel(engine::PointerEvent& event) override;
    void OnFirstFrame() override;

private:
    engine::Ptr<engine::Camera> SelfCamera;
    glm::vec3 OriginalPosition{0}, OriginalRotation{0};
    double lastClick = -1;

    BOOST_DESCRIBE_CLASS(MVCameraController_Free, (engine::Component), (), (), (SelfCamera))
};

}  // namespace game
