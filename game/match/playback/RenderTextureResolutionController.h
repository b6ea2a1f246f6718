#pragma once
#include "engine/draw/Camera.h"

namespace game {

// Makes the camera of this object render into a texture at full or reduced screen resolution. A second camera
// draws the texture on the whole screen, without filtering.
class RenderTextureResolutionController : public engine::Component {
public:
    int ResolutionDivisionSize = 2;  // the screen resolution is divided by this number
    float CameraDepth = -2;
    bool IsAwakeSetUp = false;

    void Initialize(int divisionSize);
    void SetUp();
    void DebugToggle();
    int DivisionSize() const { return ResolutionDivisionSize; }

    void OnCreated() override;
    void OnFrame() override;

private:
    void CreateScreenCamera();

    glm::vec2 screenSize{};  // screen size for which the texture was created
    engine::Ptr<engine::SceneObject> CameraObject;

    BOOST_DESCRIBE_CLASS(RenderTextureResolutionController, (engine::Component),
                         (ResolutionDivisionSize, CameraDepth, IsAwakeSetUp), (), ())
};

}  // namespace game
