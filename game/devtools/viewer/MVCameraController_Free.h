#pragma once
#include "engine/draw/Camera.h"

namespace game {

// Controls the camera on the same object by mouse or touch. Dragging rotates the camera around the world
// origin, and dragging with the secondary mouse button pans it. The mouse wheel and pinching zoom in and out.
// A double click resets the camera.
class MVCameraController_Free : public engine::Component {
public:
    // The UI element behind all controls. Only touches on this element move the camera.
    engine::Ptr<engine::SceneObject> Stage;

    void OnCreated() override;
    void OnFrame() override;

private:
    void UpdateDragState(glm::vec2 pointer, bool isOnStage);
    void MoveByDragging(glm::vec2 pointer);
    void ResetOnDoubleClick();
    void Zoom(float steps);  // positive: in, negative: out
    void ZoomByPinching(float fingerDistance);
    void Rotate(float degrees, glm::vec3 axis);

    glm::vec3 OriginalPosition{0};
    glm::quat OriginalRotation{1, 0, 0, 0};
    double lastClickTime = -1;
    bool IsRotating = false, IsPanning = false;
    bool wasSecondButtonHeld = false;
    glm::vec2 m_MouseOrigin{0};  // pointer position where the drag started
    float ZoomInterval = 0;  // distance between the fingers at the start of a pinch gesture; 0: no gesture

    BOOST_DESCRIBE_CLASS(MVCameraController_Free, (engine::Component), (Stage), (), ())
};

}  // namespace game
