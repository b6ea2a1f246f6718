#pragma once
#include <string>
#include <string_view>

namespace engine {

// Reference pixels per CSS "px" and "pt". If a "px" were a screen pixel, pages would be too small to read on
// high-resolution screens. The default font size, 16 px or 12 pt, is 24 reference pixels; the screen is 750
// reference pixels high. In the converted style sheets, litehtml's "pt" stands for a reference pixel.
inline constexpr float unitsPerPx = 1.5f, unitsPerPt = 2;

// Converts the lengths in a style sheet to reference pixels. `pageWidth` is in screen pixels.
std::string ConvertCssLengths(std::string_view style, int pageWidth);

}  // namespace engine
