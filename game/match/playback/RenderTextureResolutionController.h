#pragma once
#include "engine/draw/Camera.h"

namespace game {

// Lets the camera beside it draw into a texture of the screen's size, or half of it, which another camera
// shows on the screen, each of its pixels sharp.
class RenderTextureResolutionController : public engine::Component {
public:
    int ResolutionDivisionSize = 2;
    float CameraDepth = -2;
    bool IsAwakeSetUp = false;

    void Initialize(int divisionSize);
    void SetUp();
    void DebugToggle();
    int DivisionSize() const { return ResolutionDivisionSize; }

    void OnCreated() override;
    void OnFrame() override;

private:
    glm::vec2 screen{};  // that the texture was made for
    engine::Ptr<engine::SceneObject> CameraObject;

    BOOST_DESCRIBE_CLASS(RenderTextureResolutionController, (engine::Component),
                         (ResolutionDivisionSize, CameraDepth, IsAwakeSetUp), (), ())
};

}  // namespace game
