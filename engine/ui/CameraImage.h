#pragma once
#include "engine/draw/Camera.h"
#include "engine/ui/RawImage.h"

namespace engine {

// Displays the output of a camera, for 3D models in the UI. If the camera has no target, it gets a render
// texture that matches the image's size on the screen. The texture is replaced when that size changes.
class CameraImage : public RawImage {
public:
    Ptr<engine::Camera> Camera;
    int MaxCachedFrames = 0;  // see RenderTexture

    void OnEnabled() override;
    void OnFrame() override;

private:
    glm::ivec2 SizeOnScreen() const;
    void ShowTarget();

    bool isTargetOurs = false;

    BOOST_DESCRIBE_CLASS(CameraImage, (RawImage), (Camera, MaxCachedFrames), (), ())
};

}  // namespace engine
