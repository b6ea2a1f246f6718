#pragma once
#include <string>
#include <string_view>

namespace engine {

// Reference pixels (see Canvas.h) per CSS "px" and "pt". They keep text readable on high-resolution screens.
inline constexpr float unitsPerPx = 1.5f, unitsPerPt = 2;

// Converts the lengths in a style sheet to units that litehtml supports. In the result, 1 "pt" is one
// reference pixel. `pageWidth` is in screen pixels.
std::string ConvertCssLengths(std::string_view style, int pageWidth);

}  // namespace engine
