#pragma once
#include <string>
#include <string_view>

namespace engine {

// A "px" of a page isn't a pixel of the screen, or it would be too small to read on a fine one. On devices
// the usual letters have 16 px, or 12 pt; here these take 24 of the screen's 750 lines. To the library a line
// is a "pt".
inline constexpr float linesOfPixel = 1.5f, linesOfPoint = 2;

// The same style, its lengths in lines. The page's width is in pixels of the screen.
std::string InLines(std::string_view style, int pageWidth);

}  // namespace engine
