#include "tests/tour/runner/FilmStrip.h"

#include <algorithm>
#include <cstdlib>

#include "engine/draw/Renderer.h"
#include "tests/tour/runner/ScreenshotFolder.h"

namespace {

const int width = std::getenv("WIDTH") ? std::atoi(std::getenv("WIDTH")) : 320;
constexpr int columns = 5, gap = 3;

}  // namespace

void FilmStrip::Add() {
    engine::Renderer::DrawFrame();
    moments.push_back(engine::Renderer::ReadPixels());
    moments.back().Shrink(width, width * moments.back().height / moments.back().width);
}

void FilmStrip::Save(const std::string& name) {
    if (moments.empty()) return;
    int across = std::min(static_cast<int>(moments.size()), columns);
    int down = (static_cast<int>(moments.size()) + columns - 1) / columns;
    int height = moments[0].height;
    engine::Bitmap strip{across * (width + gap) - gap, down * (height + gap) - gap, {}};
    strip.pixels.assign(static_cast<std::size_t>(strip.width) * strip.height * 4, 0);
    for (std::size_t i = 0; i < moments.size(); ++i) {
        int x = static_cast<int>(i) % columns * (width + gap),
            y = static_cast<int>(i) / columns * (height + gap);
        for (int row = 0; row < height; ++row)
            std::copy_n(&moments[i].pixels[static_cast<std::size_t>(row) * width * 4], width * 4,
                        &strip.pixels[(static_cast<std::size_t>(y + row) * strip.width + x) * 4]);
    }
    strip.SavePng(screenshotFolder + "/" + name + ".png");
}
