#include "game/devtools/viewer/MVCaptureController.h"

#include <algorithm>
#include <filesystem>

#include "engine/core/Register.h"
#include "engine/draw/Renderer.h"
#include "engine/resources/Resources.h"

namespace game {
namespace {

// Renders the camera's view on a background of the given colour. Uses a higher resolution and downscales the
// result to smooth the edges.
engine::Bitmap RenderCamToTexture(engine::Camera& camera, engine::Color color) {
    constexpr int oversampling = 4;
    const auto clear = std::exchange(camera.Clear, engine::Camera::Clearing::Colour);
    const auto background = std::exchange(camera.Background, color);
    camera.Target =
        std::make_shared<engine::RenderTexture>("", MVCaptureController::OutputWidth * oversampling,
                                                MVCaptureController::OutputHeight * oversampling);
    engine::Renderer::DrawNow({&camera});
    engine::Bitmap bitmap = engine::Renderer::ReadPixels(*camera.Target);
    camera.Target = nullptr;
    camera.Background = background;
    camera.Clear = clear;
    bitmap.Shrink(MVCaptureController::OutputWidth, MVCaptureController::OutputHeight);
    return bitmap;
}

}  // namespace

bool MVCaptureController::Capture(engine::Camera& camera, const std::string& fileName) {
    auto mask = engine::Bitmap::Decode(engine::Resources::Bytes(MaskTexture, {".picture"}).value());
    mask->Shrink(OutputWidth, OutputHeight);
    const engine::Bitmap icon =
        RemoveBackground(RenderCamToTexture(camera, {1, 1, 1}), RenderCamToTexture(camera, {0, 1, 0}), *mask);
    OutputTexture->SetTexture(std::make_shared<engine::Texture>("icon", icon));
    std::error_code error;
    std::filesystem::create_directories(std::filesystem::path(fileName).parent_path(), error);
    return icon.SavePng(fileName);
}

void MVCaptureController::ShowOutputImage() { FrameUI->SetActive(!FrameUI->ActiveSelf()); }

engine::Bitmap MVCaptureController::RemoveBackground(const engine::Bitmap& white, const engine::Bitmap& green,
                                                     const engine::Bitmap& mask) {
    engine::Bitmap icon{white.width, white.height, std::vector<std::uint8_t>(white.pixels.size())};
    for (std::size_t i = 0; i < icon.pixels.size(); i += 4) {
        const float opacity = std::clamp(1 - (white.pixels[i] - green.pixels[i]) / 255.0f, 0.0f, 1.0f);
        if (opacity <= 0) continue;
        const float background[] = {0, (1 - opacity) * 255, 0};
        for (std::size_t channel = 0; channel < 3; ++channel)
            icon.pixels[i + channel] = static_cast<std::uint8_t>(
                std::clamp((green.pixels[i + channel] - background[channel]) / opacity, 0.0f, 255.0f) + 0.5f);
        icon.pixels[i + 3] = static_cast<std::uint8_t>(opacity * mask.pixels[i + 3] + 0.5f);
    }
    return icon;
}

REGISTER_COMPONENT(MVCaptureController)

}  // namespace game
