#include "tests/tour/runner/FilmStrip.h"

#include <algorithm>
#include <cstdlib>

#include "engine/draw/Renderer.h"
#include "tests/tour/runner/ScreenshotFolder.h"

namespace {

const int width = std::getenv("WIDTH") ? std::atoi(std::getenv("WIDTH")) : 320;
constexpr int columns = 5, gap = 3;  // number of frames in a row, and the space between them in pixels

}  // namespace

void FilmStrip::Add() {
    engine::Renderer::DrawFrame();
    frames.push_back(engine::Renderer::ReadPixels());
    frames.back().Shrink(width, width * frames.back().height / frames.back().width);
}

void FilmStrip::Save(const std::string& name) {
    if (frames.empty()) return;
    int columnCount = std::min(static_cast<int>(frames.size()), columns);
    int rowCount = (static_cast<int>(frames.size()) + columns - 1) / columns;
    int height = frames[0].height;
    engine::Bitmap strip{columnCount * (width + gap) - gap, rowCount * (height + gap) - gap, {}};
    strip.pixels.assign(static_cast<std::size_t>(strip.width) * strip.height * 4, 0);
    for (std::size_t i = 0; i < frames.size(); ++i) {
        int x = static_cast<int>(i) % columns * (width + gap),
            y = static_cast<int>(i) / columns * (height + gap);
        for (int row = 0; row < height; ++row)
            std::copy_n(&frames[i].pixels[static_cast<std::size_t>(row) * width * 4], width * 4,
                        &strip.pixels[(static_cast<std::size_t>(y + row) * strip.width + x) * 4]);
    }
    strip.SavePng(screenshotFolder + "/" + name + ".png");
}
