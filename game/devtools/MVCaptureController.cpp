/*
 * Cuts a camera's picture free of its background and saves it as a PNG. Capture draws the view
 * over white and over green through TakeOver, which crops and shrinks each drawing to the icon's
 * size, and WithoutGround compares the two pixel by pixel. Both drawings must show the same pose,
 * since a difference in red counts as transparency.
 */
#include "game/devtools/MVCaptureController.h"

#include <algorithm>
#include <filesystem>

#include "engine/core/Screen.h"
#include "engine/draw/Renderer.h"
#include "engine/resources/Resources.h"

namespace game {
namespace {

// The middle of the screen, as high as it is, in the icon's shape.
engine::Picture TakeOver(engine::Camera& camera, engine::Color ground) {
    camera.Background = ground;
    engine::Renderer::DrawFrame();
    engine::Picture screen = engine::Renderer::TakePicture();
    // On a screen of 1920 by 1080 this gives a width of 1285, and the cut starts 317 pixels from
    // the left.
    const int width = screen.height * MVCaptureController::OutputWidth / MVCaptureController::OutputHeight;
    engine::Picture cut{width, screen.height, {}};
    const int left = (screen.width - width) / 2;
    for (int y = 0; y < screen.height; ++y) {
        auto row = screen.pixels.begin() + (static_cast<std::ptrdiff_t>(y) * screen.width + left) * 4;
        cut.pixels.insert(cut.pixels.end(), row, row + width * 4);
    }
    cut.Shrink(MVCaptureController::OutputWidth, MVCaptureController::OutputHeight);
    return cut;
}

}  // namespace

bool MVCaptureController::Capture(engine::Camera& camera, const std::string& fileName) {
    const engine::Color before = camera.Background;
    const engine::Picture white = TakeOver(camera, {1, 1, 1}), green = TakeOver(camera, {0, 1, 0});
    camera.Background = before;
    auto mask = engine::Resources::Texture("Tools/icon-mask");
    if (mask) mask->Await();
    // WithoutGround reads the mask at the icon's own index, so a mask of another size is left out.
    const bool fits = mask && mask->picture.width == OutputWidth && mask->picture.height == OutputHeight;
    std::error_code error;
    std::filesystem::create_directories(std::filesystem::path(fileName).parent_path(), error);
    return WithoutGround(white, green, fits ? &mask->picture : nullptr).SavePng(fileName);
}

engine::Picture MVCaptureController::WithoutGround(const engine::Picture& white, const engine::Picture& green,
                                                   const engine::Picture* mask) {
    engine::Picture icon{white.width, white.height, std::vector<std::uint8_t>(white.pixels.size())};
    for (std::size_t i = 0; i < icon.pixels.size(); i += 4) {
        // A grey of 100 at opacity 0.6 has red 162 over white and 60 over green: 1 - 102 / 255 =
        // 0.6. Its green part over green is 162, of which the ground gave 102, and (162 - 102) /
        // 0.6 is 100 again.
        const float opacity = std::clamp(1 - (white.pixels[i] - green.pixels[i]) / 255.0f, 0.0f, 1.0f);
        // Leaves the pixel at its initial zeros, and keeps the division below from dividing by 0.
        if (opacity <= 0) continue;
        const float ground[] = {0, (1 - opacity) * 255, 0};
        for (std::size_t part = 0; part < 3; ++part)
            icon.pixels[i + part] = static_cast<std::uint8_t>(
                std::clamp((green.pixels[i + part] - ground[part]) / opacity, 0.0f, 255.0f) + 0.5f);
        const float visible = mask ? opacity * mask->pixels[i + 3] / 255 : opacity;
        icon.pixels[i + 3] = static_cast<std::uint8_t>(visible * 255 + 0.5f);
    }
    return icon;
}

}  // namespace game
