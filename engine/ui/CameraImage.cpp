/*
 * Gives a camera without a target a texture as large as the image on the screen, then displays it.
 * OnFrame replaces the texture when the sizes differ, but only if it was created here.
 */
#include "engine/ui/CameraImage.h"

#include <glm/common.hpp>

#include "engine/core/Register.h"
#include "engine/ui/Canvas.h"

namespace engine {

glm::ivec2 CameraImage::SizeOnScreen() const {
    constexpr int maxSize = 4096;
    Ptr<Canvas> canvas = Canvas::Of(Object());
    glm::ivec2 size = glm::ceil(transform().Size() * (canvas ? canvas->ScaleFactor() : 1.0f));
    // An empty rectangle still gets a texture of 1 x 1 pixels, and a huge one is limited to
    // maxSize per side.
    return glm::clamp(size, 1, maxSize);
}

void CameraImage::DisplayTarget() {
    if (!Camera->Target) {
        const glm::ivec2 size = SizeOnScreen();
        Camera->Target = std::make_shared<RenderTexture>("", size.x, size.y);
        ownsTarget = true;
    }
    Camera->Target->maxCachedFrames = MaxCachedFrames;
    SetTexture(Camera->Target);
}

void CameraImage::OnEnabled() {
    RawImage::OnEnabled();
    if (Camera) DisplayTarget();
}

void CameraImage::OnFrame() {
    if (!ownsTarget || !Camera || glm::ivec2(Camera->PixelSize()) == SizeOnScreen()) return;
    Camera->Target = nullptr;  // DisplayTarget then creates a texture of the new size
    DisplayTarget();
}

REGISTER_COMPONENT(CameraImage)

}  // namespace engine
