/*
 * Cuts a model out of its background by comparing two renders of it. Capture takes both renders in
 * the same call, with no frame between them, so that the background is what differs and not the
 * pose. RemoveBackground turns the pair into colour and opacity, and the result goes both to the
 * image on the screen and to a file.
 */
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
    // Renders 800 x 672 pixels for an icon of 200 x 168, which makes 16 for each pixel of the
    // icon.
    constexpr int oversampling = 4;
    // The caller's camera stays in use after the capture, so its settings are put back below.
    const auto previousClear = camera.Clear;
    const auto previousBackground = camera.Background;
    camera.Clear = engine::Camera::Clearing::Colour;
    camera.Background = color;
    camera.Target =
        std::make_shared<engine::RenderTexture>("", MVCaptureController::OutputWidth * oversampling,
                                                MVCaptureController::OutputHeight * oversampling);
    engine::Renderer::DrawNow({&camera});
    engine::Bitmap bitmap = engine::Renderer::ReadPixels(*camera.Target);

    // The texture is detached only after its pixels have been read.
    camera.Target = nullptr;
    camera.Background = previousBackground;
    camera.Clear = previousClear;

    bitmap.Shrink(MVCaptureController::OutputWidth, MVCaptureController::OutputHeight);
    return bitmap;
}

}  // namespace

bool MVCaptureController::Capture(engine::Camera& camera, const std::string& fileName) {
    auto mask = engine::Bitmap::Decode(engine::Resources::Bytes(MaskTexture, {".picture"}).value());
    // RemoveBackground uses the same byte offset in all three images, so the mask needs the size
    // of the renders.
    mask->Shrink(OutputWidth, OutputHeight);
    const engine::Bitmap onWhite = RenderCamToTexture(camera, {1, 1, 1});
    const engine::Bitmap onGreen = RenderCamToTexture(camera, {0, 1, 0});
    const engine::Bitmap icon = RemoveBackground(onWhite, onGreen, *mask);
    OutputTexture->SetTexture(std::make_shared<engine::Texture>("icon", icon));

    std::error_code error;
    // With an error code, a failure doesn't throw. The caller learns about it from the result of
    // SavePng.
    std::filesystem::create_directories(std::filesystem::path(fileName).parent_path(), error);
    return icon.SavePng(fileName);
}

// Shows or hides the most recently rendered icon.
void MVCaptureController::ShowOutputImage() { FrameUI->SetActive(!FrameUI->ActiveSelf()); }

engine::Bitmap MVCaptureController::RemoveBackground(const engine::Bitmap& onWhite,
                                                     const engine::Bitmap& onGreen,
                                                     const engine::Bitmap& mask) {
    engine::Bitmap icon{onWhite.width, onWhite.height, std::vector<std::uint8_t>(onWhite.pixels.size())};
    constexpr std::size_t alpha = 3, channelCount = 4;  // red, green, blue, alpha
    for (std::size_t pixel = 0; pixel < icon.pixels.size(); pixel += channelCount) {
        // White has a red value of 255 and green has 0, so red differs by as much as the
        // background shows through. Values of 151 and 100 differ by 51, which gives an opacity of
        // 0.8.
        const int redDifference = onWhite.pixels[pixel] - onGreen.pixels[pixel];
        const float opacity = std::clamp(1 - redDifference / 255.0f, 0.0f, 1.0f);
        // The icon starts out filled with zeros, so skipped pixels stay transparent. This also
        // prevents a division by zero below.
        if (opacity <= 0) continue;

        const float greenBackground[] = {0, (1 - opacity) * 255, 0};
        for (std::size_t channel = 0; channel < alpha; ++channel) {
            // Removes the green that shines through and undoes the blending. At an opacity of 0.8,
            // the background adds 51 to the green channel, and a red value of 100 becomes 125.
            const float color = (onGreen.pixels[pixel + channel] - greenBackground[channel]) / opacity;
            icon.pixels[pixel + channel] = static_cast<std::uint8_t>(std::clamp(color, 0.0f, 255.0f) + 0.5f);
        }
        // The mask can only lower the opacity: an alpha of 255 keeps it, and 0 hides the pixel.
        icon.pixels[pixel + alpha] = static_cast<std::uint8_t>(opacity * mask.pixels[pixel + alpha] + 0.5f);
    }
    return icon;
}

REGISTER_COMPONENT(MVCaptureController)

}  // namespace game
