/*
 * Collects shrunken frames in memory and lays them out, row by row, in one PNG. Save writes no
 * file if Add was never called before it, and it keeps the frames, so later calls to Add extend
 * the same strip.
 */
#include "tests/tour/runner/FilmStrip.h"

#include <algorithm>
#include <cstdlib>

#include "engine/draw/Renderer.h"
#include "tests/tour/runner/ScreenshotFolder.h"

namespace {

const int width = std::getenv("WIDTH") ? std::atoi(std::getenv("WIDTH")) : 320;
constexpr int columns = 5, gap = 3;  // number of frames in a row, and the space between them in pixels

void CopyInto(engine::Bitmap& strip, const engine::Bitmap& frame, int x, int y) {
    constexpr std::size_t bytesPerPixel = 4;
    auto offsetOf = [](const engine::Bitmap& bitmap, int x, int y) {
        return (static_cast<std::size_t>(y) * bitmap.width + x) * bytesPerPixel;
    };
    for (int row = 0; row < frame.height; ++row)
        std::copy_n(&frame.pixels[offsetOf(frame, 0, row)], frame.width * bytesPerPixel,
                    &strip.pixels[offsetOf(strip, x, y + row)]);
}

}  // namespace

void FilmStrip::Add() {
    engine::Renderer::DrawFrame();
    frames.push_back(engine::Renderer::ReadPixels());
    // The height keeps the frame's proportions: at width 320, 1280x720 becomes 320x180.
    frames.back().Shrink(width, width * frames.back().height / frames.back().width);
}

void FilmStrip::Save(const std::string& name) {
    if (frames.empty()) return;

    const int frameCount = static_cast<int>(frames.size());
    const int columnCount = std::min(frameCount, columns);
    const int rowCount = (frameCount + columns - 1) / columns;
    const int height = frames[0].height;
    // No gap follows the last column or row: 7 frames of 320x180 take 5 columns and 2 rows, so
    // 1612x363 pixels. The first frame sets the height of the rows, so the frames must have the
    // same size.
    engine::Bitmap strip{columnCount * (width + gap) - gap, rowCount * (height + gap) - gap, {}};
    strip.pixels.assign(static_cast<std::size_t>(strip.width) * strip.height * 4, 0);
    for (int i = 0; i < frameCount; ++i)
        CopyInto(strip, frames[i], i % columns * (width + gap), i / columns * (height + gap));
    strip.SavePng(screenshotFolder + "/" + name + ".png");
}
