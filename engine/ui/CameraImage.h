#pragma once
#include "engine/draw/Camera.h"
#include "engine/ui/RawImage.h"

namespace engine {

// Displays the output of a camera in the UI, for example a 3D model. If the camera has no target, it gets a
// render texture that matches the image's size on the screen. The texture is replaced when that size changes.
class CameraImage : public RawImage {
public:
    Ptr<engine::Camera> Camera;
    // Number of previous frames to cache, so looped animations don't have to be drawn again (see
    // RenderTexture::maxCachedFrames).
    int MaxCachedFrames = 0;

    void OnEnabled() override;
    void OnFrame() override;

private:
    glm::ivec2 SizeOnScreen() const;  // in pixels
    void DisplayTarget();             // creates the camera's render texture if it has none

    bool ownsTarget = false;  // true if this component created the camera's render texture

    BOOST_DESCRIBE_CLASS(CameraImage, (RawImage), (Camera, MaxCachedFrames), (), ())
};

}  // namespace engine
