#pragma once
#include "engine/draw/Camera.h"
#include "engine/ui/RawImage.h"

namespace engine {

// Shows what a camera sees, for 3D things among the UI. A camera without a target of its own gets one of the
// image's size on the screen, also when that changes with the window.
class CameraImage : public RawImage {
public:
    Ptr<engine::Camera> Camera;
    int KeptPictures = 0;  // see RenderTexture

    void OnEnabled() override;
    void OnFrame() override;

private:
    glm::ivec2 SizeOnScreen() const;
    void ShowTarget();

    bool isTargetOurs = false;

    BOOST_DESCRIBE_CLASS(CameraImage, (RawImage), (Camera, KeptPictures), (), ())
};

}  // namespace engine
