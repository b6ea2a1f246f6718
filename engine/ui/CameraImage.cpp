#include "engine/ui/CameraImage.h"

#include <glm/common.hpp>

#include "engine/core/Register.h"
#include "engine/ui/Canvas.h"

namespace engine {

void CameraImage::OnEnabled() {
    RawImage::OnEnabled();
    if (!Camera) return;
    if (!Camera->Target) {
        Ptr<Canvas> canvas = Canvas::Of(Object());
        glm::ivec2 size = glm::ceil(transform().Size() * (canvas ? canvas->ScaleFactor() : 1.0f));
        size = glm::clamp(size, 1, 4096);
        Camera->Target = std::make_shared<RenderTexture>("", size.x, size.y);
    }
    Camera->Target->keptPictures = KeptPictures;
    SetTexture(Camera->Target);
}

REGISTER_COMPONENT(CameraImage)

}  // namespace engine
