#include "engine/ui/CameraImage.h"

#include <glm/common.hpp>

#include "engine/core/Register.h"
#include "engine/ui/Canvas.h"

namespace engine {

glm::ivec2 CameraImage::SizeOnScreen() const {
    Ptr<Canvas> canvas = Canvas::Of(Object());
    glm::ivec2 size = glm::ceil(transform().Size() * (canvas ? canvas->ScaleFactor() : 1.0f));
    return glm::clamp(size, 1, 4096);
}

void CameraImage::ShowTarget() {
    if (!Camera->Target) {
        const glm::ivec2 size = SizeOnScreen();
        Camera->Target = std::make_shared<RenderTexture>("", size.x, size.y);
        isTargetOurs = true;
    }
    Camera->Target->maxCachedFrames = MaxCachedFrames;
    SetTexture(Camera->Target);
}

void CameraImage::OnEnabled() {
    RawImage::OnEnabled();
    if (Camera) ShowTarget();
}

void CameraImage::OnFrame() {
    if (!isTargetOurs || !Camera || glm::ivec2(Camera->PixelSize()) == SizeOnScreen()) return;
    Camera->Target = nullptr;
    ShowTarget();
}

REGISTER_COMPONENT(CameraImage)

}  // namespace engine
