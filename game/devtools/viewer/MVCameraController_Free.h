#pragma once
#include "engine/draw/Camera.h"

namespace game {

// Moves the camera beside it by hand, as long as that one is on: a finger held away from where it went down
// turns it around the world's middle, the mouse's second button shifts it, wheel and two fingers bring it
// nearer, a double click brings it back.
class MVCameraController_Free : public engine::Component {
public:
    engine::Ptr<engine::SceneObject> Stage;  // what is touched where no control lies

    void OnCreated() override;
    void OnFrame() override;

private:
    void Click();
    void Zoom(float steps);
    void Pinch(float distance);
    void Turn(float degrees, glm::vec3 axis);

    glm::vec3 OriginalPosition{0};
    glm::quat OriginalRotation{1, 0, 0, 0};
    double lastClick = -1;
    bool IsRotating = false, IsPanning = false;
    bool wasSecondButtonHeld = false;
    glm::vec2 m_MouseOrigin{0};  // where the button or finger went down
    float ZoomInterval = 0;      // between two fingers, when they came down

    BOOST_DESCRIBE_CLASS(MVCameraController_Free, (engine::Component), (Stage), (), ())
};

}  // namespace game
